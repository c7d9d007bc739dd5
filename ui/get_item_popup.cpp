#include "ui/get_item_popup.h"

#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/reward.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
constexpr const char *className = "CNGUIGetItemPopup", *mailBox = "CNGUIMailBoxWin";
const WindowClass<CNGUIGetItemPopup> known{className};
constexpr int fanfare = 6012;

OnClick jumpTo(eNaviPosType to) {
    return [to] { navi().NaviState(to); };
}

OnClick openMailBox(const char* windowToClose) {
    return [windowToClose] {
        windows().OpenWindow(mailBox);
        windows().ClouseWindow(windowToClose);
    };
}

// The text of one id in the font size of another. 0 means no text, or an unchanged size.
struct SizedText {
    int text = 0, size = 0;
    void showIn(Label& label) const {
        label.text(text ? GetString(text) : "");
        if (size) label.fontSize(CStringManager::GetInst().GetStringSize(size));
    }
};
}

void CNGUIGetItemPopup::show(Kind kind, std::uint32_t code) {
    if (auto* popup = windows().find<CNGUIGetItemPopup>(className)) popup->SetData(kind, code);
    windows().OpenWindow(className);
}

void CNGUIGetItemPopup::show(GoMailRewardData gift) { windows().OpenWindow(className, std::move(gift)); }

void CNGUIGetItemPopup::showGift(const Reward& gift) { show({GetString(1826), gift.icon, gift.name, GetString(1828)}); }

void CNGUIGetItemPopup::Init() {
    for (auto& button : {MemCloseBtn, MemOkBtn, MemOneOkBtn}) closeOn(button);
}

void CNGUIGetItemPopup::Open() {
    if (MemType >= Soldier && MemType <= Mail) setContent();
    if (MemType != DungeonFind && MemType != HellFind) FModManager::GetInst().PlaySoundUI(fanfare);
    if (windows().isOpen(mailBox)) attachTo(0);
}

void CNGUIGetItemPopup::setContent() {
    const auto toSoldiers = jumpTo(eNaviPosType::eInventory_Window),
               toItems = jumpTo(eNaviPosType::eInventory_Window_EquipTap);
    const auto toMail = openMailBox(className);
    const auto item = [](std::uint32_t code) { return Reward::item(code); };
    const auto dungeonReward = [](std::uint32_t index) { return Reward::dungeon(static_cast<std::int32_t>(index)); };
    constexpr auto orange = "[FF7D42]";
    const struct {
        Reward (*reward)(std::uint32_t);
        const char* colour;
        SizedText title, info;
        int moveText = 0;
        OnClick onMove = {};
    } kinds[] = {
        // by Kind
        {Reward::soldier, orange, {538, 538}, {}, 1034, toSoldiers},
        {item, orange, {537, 537}, {}, 1034, toItems},
        {Reward::soldier, orange, {538, 538}, {536, 536}, 1034, toSoldiers},
        {item, orange, {537, 537}, {536, 536}, 1034, toItems},
        {item, orange, {1062, 537}, {891, 536}, 1034, toItems},
        {item, orange, {1065, 537}, {891, 536}},
        {Reward::star, orange, {1594}, {1595}, 383, toMail},
        {dungeonReward, "", {1594}, {}},
        {dungeonReward, "", {1594}, {2118, 2118}},
        {Reward::mail, "", {1449}, {1595}, 383, toMail},
    };
    const auto& kind = kinds[MemType];
    setReward(kind.reward(MemValue), kind.colour);
    kind.title.showIn(*MemTitleText);
    kind.info.showIn(*MemGetInfoText);
    setMoveButton(kind.moveText, kind.onMove);
    MemEffectObj->show(MemType != DungeonFind && MemType != HellFind);
}

void CNGUIGetItemPopup::Open(const Value& data) {
    const auto* gift = data.as<GoMailRewardData>();
    if (!gift) return Open();
    FModManager::GetInst().PlaySoundUI(fanfare);
    setReward({gift->IconNumber, gift->ItemName}, GetString(1379));
    MemTitleText->text(gift->TitleTxt);
    MemGetInfoText->text(gift->InfoTxt);
    setMoveButton(383, openMailBox("PopupAllClose"));
    MemEffectObj->show();
}

void CNGUIGetItemPopup::setReward(Reward reward, const std::string& beforeName) {
    reward.amount = 0;  // the name already includes it
    MemCard.set(reward);
    MemItemNameText->text(reward.name.empty() ? "" : beforeName + reward.name);
}

// Without `onMove`, there is only an OK button.
void CNGUIGetItemPopup::setMoveButton(int text, OnClick onMove) {
    MemOneOkBtn->show(!onMove);
    MemOkBtn->show(bool(onMove));
    MemMoveBtn->show(bool(onMove));
    if (onMove) MemMoveBtnText->showText(text);
    MemMoveBtn->onClick(std::move(onMove));
}

void CNGUIGetItemPopup::attachTo(int camera) {
    if (auto* anchor = INGUIWinMgr::anchor(camera)) MemWin->moveTo(*anchor);
}

void CNGUIGetItemPopup::Close() { attachTo(1); }
