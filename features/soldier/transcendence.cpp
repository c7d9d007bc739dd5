#include "features/soldier/requests.h"
#include "features/soldier/soldier_upgrade.h"
#include "net/notice.h"
#include "player/in_formation.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"

namespace {
constexpr std::uint32_t awakened = Growth::awakenRank + 1;

bool isAdventurer(const MercenaryBase& kind) { return kind.MemSoldierType == eMercenaryBattleType::eAdventurer; }

// The list only offers materials that have as many stars as the target and have never transcended (see
// Growth::isTranscendingMaterial). So the checks for other materials in this file have no effect.

// Whether the target has awakened, which counts as seven stars, and the material has six.
bool oneBelowAwakened(const MercenaryBase& material, const MercenaryBase& target) {
    return target.MemRank == awakened && material.MemRank == Growth::awakenRank;
}

bool isTwin(const MercenaryBase& material, const MercenaryBase& target) {
    if (material.MemEName != target.MemEName) return false;
    if (isAdventurer(material) && target.MemRank >= 6)
        return material.MemRank > 3 && material.MemRank <= target.MemRank;
    return material.MemRank == target.MemRank || oneBelowAwakened(material, target);
}
}

void CGUITranscendence2::Init() {
    MemIcons[0].onClick([this] {
        ClearIcon();
        window.SetUpdateScroll();
    });
    MemIcons[1].onClick([this] {
        SelectMatPK = 0;
        refresh();
    });
    MemButton->onClick([this] { ButtonDelegate(); });
}

// Lists the soldiers at their enchant cap. Once a soldier is chosen, lists this soldier and its possible materials. All
// keys are equal, so the list has the roster's order.
std::optional<std::int64_t> CGUITranscendence2::sortKey(const CSoldierDataBase& soldier) const {
    const auto target = findSoldier(SelectPK);
    const bool listed = !target ? Growth::mayTranscend(growthOf(soldier))
                        : soldier.MemServerId == SelectPK
                            ? soldier.MemTranscend < Growth::maxTranscends
                            : Growth::isTranscendingMaterial(growthOf(soldier), growthOf(*target));
    return listed ? std::optional<std::int64_t>(0) : std::nullopt;
}

bool CGUITranscendence2::Active(const CSoldierDataBase& soldier) const {
    const auto pk = soldier.MemServerId;
    const auto& kind = *soldier.MemMercenaryBase;
    const bool isLantern = roster().CheckTransSoldier(pk);
    const auto target = findSoldier(SelectPK);
    if (!target) return !isLantern && soldier.MemTranscend < Growth::maxTranscends;

    if (pk == SelectPK) return !isLeader(pk);  // the leader can transcend, but its row is dimmed
    const auto& targetKind = *target->MemMercenaryBase;
    if (isLantern && kind.MemRank != targetKind.MemRank) return oneBelowAwakened(kind, targetKind);
    if (SelectMatPK) return pk == SelectMatPK;
    return isLantern || (!isLeader(pk) && isTwin(kind, targetKind));
}

void CGUITranscendence2::mark(SoldierCard& row, const CSoldierDataBase& soldier) const {
    row.chosen->show(soldier.MemServerId == SelectPK);
    row.check->show(soldier.MemServerId == SelectMatPK);
}

void CGUITranscendence2::ClearIcon() {
    SelectPK = 0;
    UpdateInfo();
}

void CGUITranscendence2::preselect(const CSoldierDataBase& soldier) {
    SelectPK = soldier.MemServerId;
    SelectMatPK = 0;
    UpdateInfo();
}

void CGUITranscendence2::ScrollBarBtn(const CSoldierDataBase& soldier) {
    if (soldier.MemServerId == SelectPK) return ClearIcon();
    if (soldier.MemServerId == SelectMatPK) {
        SelectMatPK = 0;
        return UpdateInfo();
    }
    if (const auto target = findSoldier(SelectPK)) return chooseMaterial(soldier, *target);
    if (!Active(soldier)) return void(notice(925, 930));  // can't be chosen
    preselect(soldier);
}

void CGUITranscendence2::chooseMaterial(const CSoldierDataBase& soldier, const CSoldierDataBase& target) {
    const auto pk = soldier.MemServerId;
    if (refuseProtected(pk)) return;
    if (!SelectMatPK && isInAnyFormation(pk)) return ask(2106, [=, this] { add(pk); });
    if (roster().CheckSoldierEquipItem(pk)) return ask(2305, [=, this] { add(pk); });
    if (soldier.MemTranscend > 0 && Active(soldier)) return ask(2529, [=, this] { add(pk); });
    if (SelectMatPK) return void(notice(925, 928));  // no room for more
    if (Active(soldier)) return add(pk);

    const auto &kind = *soldier.MemMercenaryBase, &targetKind = *target.MemMercenaryBase;
    if (roster().CheckTransSoldier(pk) && kind.MemRank != targetKind.MemRank)
        return void(notice(937, 2304));  // the stars differ
    if (refuseDefender(pk)) return;
    kind.MemCode != targetKind.MemCode ? notice(937, 938) : notice(925, 930);  // not the same soldier; can't be chosen
}

void CGUITranscendence2::add(std::int64_t pk) {
    if (!SelectMatPK) SelectMatPK = pk;
    UpdateInfo();
}

void CGUITranscendence2::UpdateInfo() {
    // On these cards, "+n" is the number of transcendences, and the level is the enchant level.
    const auto fillSlot = [](SoldierCard& slot, std::int64_t& pk) {
        const auto soldier = fill(slot, pk);
        if (soldier) slot.set(*soldier->MemMercenaryBase, soldier->MemTranscend, soldier->MemLevel);
        return soldier;
    };
    const auto target = fillSlot(MemIcons[0], SelectPK);
    if (!target) SelectMatPK = 0;
    const auto material = fillSlot(MemIcons[1], SelectMatPK);

    MemHelpText->showText(target && isAdventurer(*target->MemMercenaryBase) ? 96017 : 391);  // it can't use lanterns
    MemLevelText->text(target ? Growth::enchantCap(target->MemTranscend) : 0);
    MemUpLevelText->text("[79BF55]", target ? Growth::enchantCap(target->MemTranscend + 1) : 0);
    MemSumMoney = material ? Growth::transcendGold(target->MemMercenaryBase->MemRank) : 0;
    showGold(MemSumMoney);
    showReady(*MemButton, material != nullptr);
}

void CGUITranscendence2::ButtonDelegate() {
    UpdateInfo();
    if (refuseWithoutGold(MemSumMoney)) return;
    if (!SelectMatPK) return void(notice(925, 926));  // choose two
    if (refuseProtected(SelectMatPK)) return;
    const auto &targetKind = *findSoldier(SelectPK)->MemMercenaryBase,
               &materialKind = *findSoldier(SelectMatPK)->MemMercenaryBase;
    if (isAdventurer(targetKind) && targetKind.MemRank != awakened && materialKind.MemRank != targetKind.MemRank)
        return navi().NaviPopupOpen(Common::eNaviWinType::eSoldierGrow);

    window.SetBluckPanel(true);
    SendSoldierTranscend(SelectPK, SelectMatPK);
}
