#include "features/arena/panther_hall.h"

#include "app/scene_loading_manager.h"
#include "app/sound_manager.h"
#include "data/limits.h"
#include "data/text_marks.h"
#include "features/arena/panther_manager.h"
#include "features/arena/requests.h"
#include "features/soldier/look_at.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/exit_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/open_window.h"
#include "ui/other_converter.h"
#include "ui/reward.h"

using Common::eNaviPopUpType;
using Common::eNaviWinType;
using Phase = PantherManager::Phase;

namespace {
constexpr int m_RefreshCost = Limits::cardPrice;  // crystals for another card
constexpr Colour m_ItemNameGrayColor{161, 155, 151};
constexpr auto fade = Common::eSceneEffectType::FideInOut;
enum Payment { nothing, crystals, honor };

int honorPrice() { return static_cast<int>(NumberText(71)()); }

// The reward isn't known yet, so there must be room for both a soldier and an item. If not, the player is told.
bool checkRoom() {
    if (roster().CheckMaxCount()) {
        navi().NaviPopupOpen(eNaviWinType::eSoldierInven);
        return false;
    }
    if (std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount)) {
        navi().PopupOpen(eNaviPopUpType::itemfull);
        return false;
    }
    return true;
}

until progressReaches(Ref<Animator> clips, float progress) {
    return {[=] { return !clips || clips->progress() >= progress; }};
}
}

NGUIPanther* NGUIPanther::opened() { return findOpenWindow<NGUIPanther>("NGUIPanther"); }

void NGUIPanther::Init() {
    closeOn(at("TopBar/Btn_Close"));
    at("TopBar/Key")->show(false);  // replaced by the honor
    for (int i = 0; i < slots.size(); ++i)
        for (auto& icon : {slots[i].equipIcon, slots[i].chrIcon}) icon->onClick([this, i] { IconBtn(i); });
    takeButton->onClick([this] { MainBtn(false); });
    at("ReSelet/Btn_Re")->onClick([this] { MainBtn(true); });
    at("ReSelet/Btn_Ok")->onClick([this] { ReBuyOkBtnDelegate(); });
    at("instantlySelet/Btn_instantly")->onClick([this] { return InstantlyDelegate(); });
    at("Btn_Help")->onClick([this] {
        if (mayTap()) windows().OpenWindow("CGUIHelp", Common::eHelpTextType::ePanther);
    });
    lobbyButton->onClick([this] {
        if (mayTap()) windows().ALLCloseWindow();
    });
}

void NGUIPanther::Open() {
    release();
    DataSetting();
}

// Called when another window opens or closes above this one. Ends a running effect.
void NGUIPanther::HideWindow(bool) { Open(); }

void NGUIPanther::Close() {
    release();
    navi().QuestNaviClear();
}

void NGUIPanther::Update() {
    const auto left = std::chrono::duration_cast<std::chrono::seconds>(hall().m_ReceiptTime - serverNow()).count();
    const auto shown = static_cast<std::int32_t>(std::max<std::int64_t>(left, 0) % (24 * 3600));
    timeLeft->text(COtherConverter::GetInst().TimeSelectSecString(shown));
    instant->show(hall().m_NowPhase == Phase::eStanByGet && left >= 60 && !playing);
    instantPrice.set(Price::honor, honorPrice(), player().Honor >= honorPrice());
}

// The board

void NGUIPanther::Slot::faceDown() {
    back->show();
    front->show(false);
    for (auto& icon : {equipIcon, chrIcon, itemIcon}) icon->show(false);
}

std::string NGUIPanther::Slot::faceUp(const PantherReward& reward) {
    constexpr int goldIcon = 177, aurelLightIcon = 21, materialIcons = 20;
    const auto showIcon = [this](const Ref<Picture>& picture, int icon) {
        back->show(false);
        front->show();
        picture->cell(icon);
        picture->show();
    };
    const auto showGraded = [&](const Ref<Picture>& picture, const Reward& what) {
        if (!what) return std::string();
        showIcon(picture, what.icon);
        return fmt::format("★{} {}", what.grade, what.name);
    };
    const auto showAmount = [&](int icon, int unit) {
        showIcon(itemIcon, icon);
        return reward.RewardValue ? withUnit(reward.RewardValue, GetString(unit)) : "";
    };

    faceDown();
    switch (reward.RewardType) {
        case PantherReward::soldier: return showGraded(chrIcon, Reward::soldier(reward.RewardCode));
        case PantherReward::equipment:
        case PantherReward::skillBook: return showGraded(equipIcon, Reward::item(reward.RewardCode));
        case PantherReward::material: {
            const auto stone = Reward::item(reward.RewardCode);
            if (stone) showIcon(itemIcon, stone.icon + materialIcons);
            return stone.name;
        }
        case PantherReward::gold: return showAmount(goldIcon, 77);
        case PantherReward::aurelLight: return showAmount(aurelLightIcon, 3992);
        default: return "";
    }
}

void NGUIPanther::IconSetting() {
    for (int i = 0; i < slots.size(); ++i) {
        const auto& reward = hall().m_Reward[i];
        const auto name = slots[i].faceUp(reward);
        plates[i].show(!name.empty());
        plates[i].name->text(reward.AlreadyReceipt ? "[B5FF61]" : "", name);
        plates[i].name->tint(reward.AlreadyReceipt ? Colour{} : m_ItemNameGrayColor);
    }
}

// Shows the current phase, without effects.
void NGUIPanther::DataSetting() {
    const auto phase = hall().m_NowPhase;
    const bool isWaiting = phase == Phase::eStanByGet, isReady = phase == Phase::eCanGetIt,
               isRevealed = phase == Phase::eAfterGet;
    if (!isRevealed) m_ReBuyBtnCilck = false;
    hint->show(isReady);
    takeButton->show(isReady);
    time->show(isWaiting || isRevealed);
    timeName->showText(isRevealed ? 1476 : 1475);
    afterTake->show(isRevealed && hall().m_Getting == 1 && !m_ReBuyBtnCilck);
    retakePrice.set(Price::crystals, m_RefreshCost);
    pillar->show(isReady || isRevealed);
    rolling->show(false);
    board->play("rest");

    for (int i = 0; i < slots.size(); ++i) {
        auto& slot = slots[i];
        const bool taken = isRevealed && hall().m_Reward[i].AlreadyReceipt;
        slot.faceDown();
        slot.card->play(taken ? "raised" : "bob");
        slot.received->show(taken);
        slot.waiting->show(isWaiting);
        slot.ready->show(isReady || (isRevealed && !taken));
        plates[i].show(false);
    }
    if (isRevealed) IconSetting();
    Update();
}

void NGUIPanther::RefreshData() {
    if (!playing) DataSetting();
}

// Taps

bool NGUIPanther::mayTap() {
    if (!playing) navi().QuestNaviClear();
    return !playing;
}

void NGUIPanther::MainBtn(bool paid) {
    if (!mayTap()) return;
    if (!paid) {
        if (checkRoom()) {
            blockBackKey();
            PantherBuy(nothing);
        }
    } else if (player().Cash() < m_RefreshCost) {
        navi().PopupOpen(eNaviPopUpType::Cash);
    } else if (hall().m_Getting == 0) {
        question(42, GetString(1534), 836, [this] { SendBuy(); });
    } else {
        afterTake->show(false);
        m_ReBuyBtnCilck = true;
        blockBackKey();
        SendBuy();
    }
}

void NGUIPanther::SendBuy() { PantherBuy(crystals); }

Click NGUIPanther::InstantlyDelegate() {
    if (!checkRoom()) return Click::Ignored;
    if (player().Honor < honorPrice()) {
        navi().NaviPopupOpen(eNaviWinType::eHonor);
        return Click::Ignored;
    }
    PantherBuy(honor);
    FModManager::GetInst().PlaySoundUI(6045);
    return Click::Ignored;
}

void NGUIPanther::IconBtn(int slot) {
    if (!mayTap()) return;
    const auto& reward = hall().m_Reward[slot];
    if (reward.RewardType == PantherReward::soldier) LookAt::soldierKind(reward.RewardCode);
    if (reward.RewardType == PantherReward::equipment || reward.RewardType == PantherReward::skillBook)
        windows().OpenWindow("NGUIItemUpgradePopup", reward, 1);
}

void NGUIPanther::ReBuyOkBtnDelegate() {
    afterTake->show(false);
    m_ReBuyBtnCilck = true;
    hall().m_NextChangeTime = serverNow();
}

void NGUIPanther::CashPlusBtn() {
    if (mayTap()) windows().OpenWindow("CGUIShopNormalUI", 1);
}

void NGUIPanther::TutorialGoLobbyOn() {
    FModManager::GetInst().PlaySoundUI(6022);
    navi().SetQuestNaviOn(*lobbyButton);
}

// The two effects: the cards are revealed, or turned face down

void NGUIPanther::blockBackKey() { CExitManager::GetInst().SetCloseFlag(blocksBackKey = true); }

// Starts an effect in place of the running one. Neither the back key nor the reconnect popup can interrupt it.
void NGUIPanther::play(Routine show) {
    release();
    server().holdScreen(blocksBackKey = playing = true);
    cover->show();
    for (auto& part : {takeButton, hint, time, instant, pillar}) part->show(false);
    for (auto& slot : slots) {
        slot.waiting->show(false);
        slot.ready->show(false);
    }
    effect = MemWin->start(std::move(show));
}

// Unblocks the back key and the screen after a take or an effect, however it ended.
void NGUIPanther::release() {
    effect.stop();
    if (cover) cover->show(false);
    if (std::exchange(blocksBackKey, false)) server().holdScreen(playing = false);
    if (std::exchange(whitened, false)) CSceneLoadingManager::GetInst().FadeInStart_W(fade, 0);
}

void NGUIPanther::takeFailed() {
    if (!playing) release();
}

void NGUIPanther::RandomItemPacket(int slot, const SPanterData& data) {
    if (MemWin->visible()) play(reveal(std::clamp(slot, 0, slots.size() - 1), data));
}

Routine NGUIPanther::reveal(int taken, SPanterData data) {
    const bool first = hall().m_Getting == 0;
    for (int i = 0; i < slots.size(); ++i)
        if (first || i == taken || !hall().m_Reward[i].AlreadyReceipt) slots[i].card->play("rest", 0.2f);
    if (first) {
        for (auto& slot : slots) {
            slot.faceDown();
            slot.received->show(false);
        }
        for (auto& plate : plates) plate.show(false);
        afterTake->show(false);
        co_await realSeconds(0.2f);
        rolling->show();
        board->play("item_selection_rolling");
        co_await progressReaches(board, 0.85f);
        whitened = true;
        CSceneLoadingManager::GetInst().FadeOutStart_W(fade, 0.5f);
        co_await realSeconds(0.6f);
    }
    IconSetting();
    board->play("rest");
    rolling->show(false);
    if (std::exchange(whitened, false)) {
        CSceneLoadingManager::GetInst().FadeInStart_W(fade, 1);
        co_await realSeconds(0.1f);
    }

    pillar->show();
    slots[taken].card->play("icons_up");
    co_await progressReaches(slots[taken].card, 0.5f);
    FModManager::GetInst().PlaySoundUI(6046);
    for (int i = 0; i < slots.size(); ++i) slots[i].ready->show(!hall().m_Reward[i].AlreadyReceipt);
    co_await progressReaches(slots[taken].card, 1);
    co_await realSeconds(0.8f);

    if (hall().m_Getting < 2) hall().SetPantherInfo(data, hall().m_Getting + 1);
    hall().m_PantherTutorial_EffectEnd = true;
    Open();
}

void NGUIPanther::RefreshItem() {
    if (!MemWin->visible()) return clearBoard();
    if (CPopupManager::GetInst().popup()) CPopupManager::GetInst().ClosePopup();
    play(turnFaceDown());
}

Routine NGUIPanther::turnFaceDown() {
    for (auto& plate : plates) plate.show(false);
    for (auto& slot : slots) {
        slot.received->show(false);
        slot.card->play("rest", 1);
    }
    co_await realSeconds(1);
    afterTake->show(false);
    co_await realSeconds(1);
    for (auto& slot : slots) {
        slot.faceDown();
        slot.card->play("change_rolling_stop");
    }
    for (int i = 0; i < slots.size(); ++i) co_await progressReaches(slots[i].card, 1);
    clearBoard();
}

void NGUIPanther::clearBoard() {
    for (auto& reward : hall().m_Reward) reward.RewardType = PantherReward::none;
    Open();
}

static const WindowClass<NGUIPanther> known{"NGUIPanther"};
