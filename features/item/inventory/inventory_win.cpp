#include "features/item/inventory/inventory_win.h"

#include "battle/engine/char_mngr.h"
#include "data/tables.h"
#include "engine/animator.h"
#include "engine/clock.h"
#include "engine/literal.h"
#include "features/item/inventory/inven_equip_ui.h"
#include "features/item/inventory/inven_slotplus.h"
#include "features/item/inventory/sell_each_popup.h"
#include "features/item/inventory_mngr.h"
#include "features/item/requests.h"
#include "features/social/friend_manager.h"
#include "features/soldier/look_at.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/cards.h"

namespace {
constexpr const char* panels[] = {"CGUIInvenCharScrollUI", "CGUIInvenEquipUI"};
constexpr float MemGap = -0.6f;  // degrees that the figure turns for each unit dragged
constexpr float slidesPerSecond = 6;

void setTransform(Object& object, vec3 place, vec3 degrees, vec3 scale) {
    object.place(place);
    object.turn(glm::quat(glm::radians(degrees)));
    object.scale(scale);
}

void updateSlotPopup() {
    if (auto* popup = findOpenWindow<CGUIInven_Slotplus>("CGUIInven_Slotplus")) popup->DataUpdate();
}

const WindowClass<CGUIInventoryWin> known{"CGUIInventoryWin"};
}

void CGUIInventoryWin::Init() {
    at("TopBar/Key")->show(false);  // Aurel light is shown in its place
    closeOn(at("TopBar/Btn_Close"));
    at("InvenBG/BtnInfo/00_Btn_Detail")->onClick([] {
        if (const auto soldier = inventory().selectedSoldier()) LookAt::soldierDetails(soldier->MemServerId);
    });
    MemBtLeader->onClick(LeaderBtn);
    MemBtnSlotPlusBtn->onClick(opens("CGUIInven_Slotplus"));
    MemBtnSell->onClick(SellBtn);
    MemBtnSellPlus->onClick(opens("CInvenSoldierSell_Popup"));

    auto& touch = *at("InvenBG/Char_Pos/ModelTouch");
    touch.onClick([this] {
        if (auto* animator = MemChrObj ? MemChrObj->get<Animator>() : nullptr) animator->play("Victory");
    });
    touch.onDoubleClick([this] { faceFront(); });
    touch.onDrag([this](vec2 by) {
        rotation += by.x * MemGap;
        turnFlat(*MemModelStart, rotation);
    });
}

// The list of soldiers selects a soldier when it opens, so this isn't done here.
void CGUIInventoryWin::begin(bool visit) {
    inventory().MemFriend = visit;
    MemStMoveModel = Slide::idle;
    moveFigure(0);
    for (auto* own :
         {&MemBtLeader, &MemBtnSlotPlusBtn, &MemBtnSell, &MemBtnSellPlus, &MemGold, &MemCash, &MemAurelMoney})
        (*own)->show(!visit);
    TitleUpdate();
}

// The window that covered this one may have trained the selected soldier. Selecting the same soldier again redraws it.
// If the soldier has been used up, the leader is selected.
void CGUIInventoryWin::HideWindow(bool hide) {
    if (!hide && !inventory().MemFriend)
        inventory().MemSelectID(inventory().selectedSoldier() ? inventory().MemSelectID() : roster().MemLeaderServerID);
    for (auto* name : panels)
        if (auto* panel = findOpenWindow<INGUIWin>(name)) windows().HideWindow(*panel, hide);
}

void CGUIInventoryWin::LanguageSetting() {
    if (!MemChrObj) return;
    TitleUpdate();
    if (const auto soldier = inventory().selectedSoldier()) showStats(*soldier);
}

void CGUIInventoryWin::Close() {
    if (MemChrObj) MemChrObj->destroy();
    NewIconOff();
    for (auto* panel : panels) windows().ClouseWindow(panel);
}

void CGUIInventoryWin::NewIconOff() {
    for (auto& [pk, soldier] : roster().MemSoldierData) soldier->MemNew = false;
    for (auto& [pk, item] : ownItems().MemItemDataList) item->NewItem = false;
    roster().DeleteNewMark();
}

// Contents

void CGUIInventoryWin::TitleUpdate() {
    if (inventory().MemFriend)
        MemTitleName->text(literal(friends().GetFriendInfoData().NicName), GetString(273));
    else
        MemTitleName->text(GetString(106), inventory().MemSoldierDataList.size(), "/", roster().MemMaxSoldierCount);
}

void CGUIInventoryWin::SettingInfo() {
    const auto soldier = inventory().selectedSoldier();
    for (auto* part : {&*info, &*MemBlob, &MemChrTex->object()}) part->show(soldier != nullptr);
    if (!soldier) return;
    showStats(*soldier);
    showFigure(*soldier->MemMercenaryBase);
    showButtons();
}

void CGUIInventoryWin::showStats(const CSoldierDataBase& soldier) {
    using enum Common::eItemStat;
    const auto& kind = *soldier.MemMercenaryBase;
    const int enchant = soldier.MemLevel, level = soldier.MemLevel2;

    MemChrName->text(kind.MemType <= eMercenaryType::Balance ? GetString(791 + static_cast<int>(kind.MemType)) : "",
                     enchant > 0 ? fmt::format(" [+{}]", enchant) : "", "\n", fullName(kind));
    MemStar.set(kind);

    const double need = tables().GetMerCenaryLvData(level);
    const double has = double(soldier.MemExp2) - tables().GetTotalLowMerCenaryLvData(level - 1);
    const double percent = need > 0 ? std::clamp(100 * has / need, 0., 100.) : 100;
    MemInfoLvText->text("Lv. ", level);
    MemInfoExpBar->fill(static_cast<float>(percent / 100));
    MemInfoExpText->text(static_cast<int>(percent), "%");

    const auto sums = CItemInventoryDataMgr::sumsOf(inventory().selectedSoldierItems());
    const auto items = [&](Common::eItemStat stat) { return sums[static_cast<int>(stat)]; };
    const auto show = [&](Stat& line, auto valueOf, Common::eItemStat plus, Common::eItemStat percent) {
        const float own = valueOf(inventory().selectedSoldier(), enchant, level, kind.MemRank);
        line.set(own, items(plus) + own * items(percent) * 0.01f);
    };
    show(attack, CSoldierDataManager::attackOf, eAttack, eAttackPer);
    show(defence, CSoldierDataManager::defenceOf, eDefance, eDefancePer);
    show(hp, CSoldierDataManager::hpOf, eHeath, eHeathPer);
    speed.set(static_cast<float>(kind.MemAttackSpeed), items(eAttackSpeed));
}

void CGUIInventoryWin::Stat::set(float own, float ofItems) {
    value->text(numberOrEmpty(own));
    bonus->text(ofItems > 0 ? " +" + numberOrEmpty(ofItems) : "");
}

// The figure

void CGUIInventoryWin::showFigure(const MercenaryBase& kind) {
    static const CFriendGraphic defaults{.InvenSize = vec3(1), .ShadowSize = vec3(1), .TexSize = vec3(1)};
    const auto* row = tables().GetFriendGraphicData(static_cast<int>(kind.MemCode));
    const auto& graphic = row ? *row : defaults;

    if (!MemChrObj) MemChrObj = CCharMngr::GetInst().LobbyCharCreate(kind.MemCode, 0, true);
    if (MemChrObj) {
        MemChrObj->moveTo(*MemModelStart);
        MemChrObj->layer(MemModelStart->layer());
        setTransform(*MemChrObj, graphic.InvenPos, graphic.InvenRot, graphic.InvenSize);
    }
    setTransform(*MemBlob, graphic.ShadowPos, graphic.ShadowRot, graphic.ShadowSize);
    MemChrTex->name(kind.MemPortrait);
    setTransform(MemChrTex->object(), graphic.TexPos, {}, graphic.TexSize);
    faceFront();
}

void CGUIInventoryWin::faceFront() {
    MemModelStart->turn(glm::quat(glm::radians(vec3(5, 180, 0))));
    turnFlat(*MemModelStart, rotation = 0);
}

void CGUIInventoryWin::DeleteChr(std::int64_t next) {
    if (!MemChrObj) return;
    MemChrObj->destroy();
    if (const auto soldier = inventory().MemFriend ? friends().soldier(next) : roster().FindSoldierPKData(next))
        CCharMngr::GetInst().DeleteCharAsset(std::string(soldier->MemMercenaryBase->MemEName));
}

bool CGUIInventoryWin::MoveModelPos(bool) {
    if (MemStMoveModel != Slide::idle) return false;
    MemStMoveModel = Slide::moving;
    MemDeltaTime = 0;
    MemStartX = MemModelPos->place().x;
    MemEndX = MemStartX != 0 ? 0 : MemModelEnd->place().x;
    return true;
}

void CGUIInventoryWin::Update() {
    if (MemStMoveModel == Slide::arrived) {
        MemStMoveModel = Slide::idle;
        inventory().EndMoveModel();
    } else if (MemStMoveModel == Slide::moving) {
        MemDeltaTime = std::min(1.f, MemDeltaTime + Clock::dt() * slidesPerSecond);
        if (MemDeltaTime == 1) MemStMoveModel = Slide::arrived;
        moveFigure(std::lerp(MemStartX, MemEndX, MemDeltaTime));
    }
}

void CGUIInventoryWin::moveFigure(float x) {
    MemModelPos->place(x, 0);
    info->place(x, 0);
}

// Buttons

void CGUIInventoryWin::showButtons() {
    const auto pk = inventory().MemSelectID();
    const bool isLeader = roster().LeaderYtoN(pk);
    showReady(*MemBtLeader, !isLeader, "button_blue");
    showReady(*MemBtnSell, !isLeader && !inventory().MemLockList.contains(pk), "button_plain");
}

void CGUIInventoryWin::LeaderBtn() {
    const auto pk = inventory().MemSelectID();
    if (roster().LeaderYtoN(pk)) return void(notice(854, 875));  // it is the leader already
    question(854, GetString(876), 836, [pk] { ChangeLeaderReq(pk); });
}

void CGUIInventoryWin::SellBtn() {
    using Question = CGUIInvensoldiersell_each_popup;
    const auto soldier = inventory().selectedSoldier();
    if (!soldier) return;
    const auto pk = soldier->MemServerId;
    if (inventory().MemLockList.contains(pk)) return void(notice(854, 5479));  // it is locked
    if (roster().LeaderYtoN(pk)) return void(notice(854, 877));                // the leader can't be sold
    const auto& kind = *soldier->MemMercenaryBase;
    Question::ask(Question::Soldiers, kind.MemAurelLight, tables().GetSoldierSellGold(kind.MemRank, soldier->MemLevel),
                  [pk] {
                      SingleSoliderSale(pk);
                      Question::dismiss();
                  });
}

void CGUIInventoryWin::InvenUpgrade() {
    if (auto* panel = findOpenWindow<CGUIInvenEquipUI>("CGUIInvenEquipUI")) panel->EquipScrollUpdate();
    updateSlotPopup();
}

void CGUIInventoryWin::SoldierInvenUpgrade() {
    inventory().SoldiersUpdate();
    updateSlotPopup();
}
