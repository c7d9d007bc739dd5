#include "features/siege/siege_upgrade.h"

#include "battle/engine/char_mngr.h"
#include "data/help_tables.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/siege/requests.h"
#include "features/siege/siege_upgrade_popup.h"
#include "features/soldier/upgrade_scene.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/navi_steps.h"
#include "ui/window_manager.h"

namespace {
constexpr auto growthPopup = "CNGUISiegeUpgradePopup";
constexpr const char* nextColour = "[7FBF55]";
const WindowClass<CGUISiegeUpgradeWin> known{"CGUISiegeUpgradeWin"};

int enginesOpen(SiegeRules::Side side) { return SiegeRules::kindsOpen(side, static_cast<int>(player().Level)); }

bool enoughCogs(const CSiegeUnitRacipe& cogs, int kind) {
    return ownItems().GetStoneItemCount(cogs.MaterialCode[kind]) >= cogs.MaterialValue[kind];
}
}

void CGUISiegeUpgradeWin::Init() {
    closeOn(at("TopBar/Btn_Close"));
    at("Help_Btn")->onClick(opens("CGUIHelp", Common::eHelpTextType::eSiegeUpgrade));
    MemButton->onClick([this] { upgrade(); });
    MemTaps.Init({96620, 96621}, [this](int) { select(1); });
    MemScroll.Init(0, [this](CGUISiegeUpgradeBar& row, int index) { fill(row, index + 1); });
}

void CGUISiegeUpgradeWin::Open(const Value& tab) {
    MemTaps.choose(tab.get(0) ? 1 : 0);
    select(1);
}

// The player may have bought gold in the shop.
void CGUISiegeUpgradeWin::HideWindow(bool hidden) {
    if (!hidden) UpdateData();
}

void CGUISiegeUpgradeWin::Close() {
    if (MemSelectModel) MemSelectModel->destroy();
}

// The list

void CGUISiegeUpgradeWin::fill(CGUISiegeUpgradeBar& row, int kind) {
    const auto unit = CTownUnitManager::GetInst().unit(side(), kind);
    const auto growth = SiegeRules::nextGrowth(unit.UnitID, unit.Enchant);
    const bool locked = kind > enginesOpen(side());
    row.set(unit);
    row.icon.dim(locked);
    row.lock->show(locked);
    row.ready->show(!locked && growth && growth->cogs);
    row.chosen->show(kind == number);
    row.onClick([=, this] { rowTapped(kind); });
}

void CGUISiegeUpgradeWin::rowTapped(int kind) {
    if (kind <= enginesOpen(side())) return select(kind);
    CPopupManager::GetInst().OpenPopup(
        {.MemBtnType = Common::ePopupBtnType::Type_Ok,
         .MemTitle = GetString(1570),
         .MemBody = GetString(1571) + std::to_string(SiegeRules::unlockLevel(side(), kind)) + GetString(1572),
         .MemOktext = GetString(1448)});
}

void CGUISiegeUpgradeWin::select(int kind) {
    number = kind;
    UpdateData();
}

void CGUISiegeUpgradeWin::UpdateData() {
    MemScroll.ReSelectDataSavePos(std::ssize(SiegeRules::kinds(side())));
    if (MemSelectModel) MemSelectModel->destroy();
    MemSelectModel = CCharMngr::GetInst().LobbyCharCreate(selected().UnitID, 0, true);
    if (MemSelectModel) {
        MemSelectModel->moveTo(*MemChrPos);
        MemSelectModel->layer(MemChrPos->layer());
        MemSelectModel->place(vec3(0));
        MemSelectModel->scale(CCharMngr::modelUnit);
    }
    showGrowth();
}

// The chosen engine

void CGUISiegeUpgradeWin::Stat::set(int now, int next) {
    value->text(numberOrEmpty(now));
    after->text(nextColour, next ? numberOrEmpty(next) : "Max");
}

void CGUISiegeUpgradeWin::showGrowth() {
    const auto unit = selected();
    const auto growth = SiegeRules::nextGrowth(unit.UnitID, unit.Enchant);
    const auto& kind = *tables().GetMercenaryData(unit.UnitID);
    const bool isLevelUp = growth && !growth->cogs;
    MemName->text(kind.MemName.localized());
    skill.setPassive(kind.MemPassiveSkill);

    MemLevel.show(isLevelUp);
    hint->show(isLevelUp && kind.MemRank < kind.MemMaxRank);
    if (isLevelUp) {
        MemLevel.value->text(unit.Enchant);
        MemLevel.after->text(nextColour, growth->enchant);
        hint->text(filled(GetString(96628), "<v>", kind.MemEnchantMax));
    }
    MemRank.show(!isLevelUp);
    MemRank.caption->showText(growth ? 96626 : 5);
    MemRank.stars.set(growth ? *tables().GetMercenaryData(growth->code) : kind);

    showStats(unit, growth);
    showPrice(growth);
    showCogs();
}

void CGUISiegeUpgradeWin::showStats(const Engine& unit, const std::optional<SiegeRules::Growth>& growth) {
    const auto now = tables().GetTownUnitState(unit.UnitID, unit.Enchant);
    const auto next = growth ? tables().GetTownUnitState(growth->code, growth->enchant) : Common::sTownUnitStatus{};
    MemAttack.set(now.UnitAtt, next.UnitAtt);
    MemDefence.set(now.UnitDef, next.UnitDef);
    MemHp.set(now.UnitHP, next.UnitHP);
}

void CGUISiegeUpgradeWin::showPrice(const std::optional<SiegeRules::Growth>& growth) {
    const auto* cogs = growth ? growth->cogs : nullptr;
    MemMaterial->show(cogs);
    for (int i = 0; cogs && i < MemNeeded.size(); ++i) {
        MemNeeded[i].set(Reward::item(cogs->MaterialCode[i]));
        MemNeeded[i].count->text(enoughCogs(*cogs, i) ? "" : "[FF2F35]", cogs->MaterialValue[i]);
    }
    showReady(*MemButton, growth.has_value());
    MemBtnText->showText(!growth ? 5 : cogs ? 1565 : 1559);
    const int price = growth ? growth->gold : 0;
    MemPrice.set(Price::gold, price, player().Gold >= price);
}

// Shows how many cogs of each kind the player has.
void CGUISiegeUpgradeWin::showCogs() {
    const auto stones = tables().GetTypeItemList(Common::eItemType::eSiegestone);
    for (int i = 0; i < MemStones.size(); ++i) {
        MemStones[i].show(i < std::ssize(stones));
        if (!MemStones[i].shown()) continue;
        MemStones[i].set(Reward::item(stones[i]));
        MemStones[i].amount->text("x", grouped(ownItems().GetStoneItemCount(stones[i])));
    }
}

void CGUISiegeUpgradeWin::upgrade() {
    const auto unit = selected();
    const auto growth = SiegeRules::nextGrowth(unit.UnitID, unit.Enchant);
    if (!unit.PkNum)
        notice(1335, 1600);  // the server hasn't sent this engine
    else if (!growth)
        return;  // it can't be upgraded any further
    else if (growth->cogs && !(enoughCogs(*growth->cogs, 0) && enoughCogs(*growth->cogs, 1)))
        question(1574, GetString(1005), 643, [this] { goToSiege(); });  // sieges bring the missing cogs
    else if (player().Gold < growth->gold)
        navi().PopupOpen(Common::eNaviPopUpType::Glod);
    else if (growth->cogs)
        promoteEngine(side(), number, tables().GetTownUnitRacipeID(unit.UnitID));
    else
        enchantEngine(side(), number);
}

void CGUISiegeUpgradeWin::goToSiege() {
    if (!Navi::unlocked(Common::eContent::Siege, Navi::forSiege)) return;
    LoadMyMatchData();
    windows().ClouseWindow(MemClassName);
}

// The animation of an upgrade. It covers the window until its popup closes.

void CGUISiegeUpgradeWin::StartEffect(const Engine& before, const Engine& now) {
    const bool promoted = before.UnitID != now.UnitID;
    auto* popup = windows().find<CNGUISiegeUpgradePopup>(growthPopup);
    if (popup)
        MemEffectObj = UpgradeScene::create(promoted ? UpgradeKind::siegeRankUp : UpgradeKind::enchant, before.UnitID,
                                            0, enginesStair);
    if (!popup || !MemEffectObj) return UpdateData();
    popup->SetData(before, now);
    popup->play(*MemEffectObj, promoted ? now.UnitID : 0, 1);
}

void CGUISiegeUpgradeWin::StartSucEffect() {
    auto* popup = windows().find<CNGUISiegeUpgradePopup>(growthPopup);
    UpdateData();  // covered by now, so the result isn't seen too early
    if (!MemEffectObj || !popup) return;
    MemEffectObj->celebrate(popup->rank());
    popup->StartTween();
}
