#include "features/soldier/requests.h"
#include "features/soldier/soldier_upgrade.h"
#include "net/notice.h"
#include "player/in_formation.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

namespace {
bool hasAurelLight(std::uint32_t cost) { return std::cmp_greater_equal(player().AurelLight, cost); }

// Offers the inventory, since Aurel light comes from selling soldiers.
void offerInventory() {
    question(3921, GetString(3897), 836, [] {
        windows().ALLCloseWindow();
        windows().OpenWindow("CGUIInventoryWin");
    });
}

constexpr int title = 920, notTheLeader = 921;
}

void CGUICombine::Init() {
    for (int i = 0; i < MemIcons.size(); ++i)
        MemIcons[i].onClick([=, this] {
            SelectPK[i] = 0;
            refresh();
        });
    MemButton->onClick([this] { ButtonDelegate(); });
}

// Sorts the least valuable soldiers first.
std::optional<std::int64_t> CGUICombine::sortKey(const CSoldierDataBase& soldier) const {
    const auto& kind = *soldier.MemMercenaryBase;
    if (!Growth::mayCombine(kind)) return {};
    const std::int64_t rarity = kind.MemSoldierType == eMercenaryBattleType::eAdventurer     ? 100'000'000
                                : kind.MemSoldierType == eMercenaryBattleType::eApAdventurer ? 50'000'000
                                                                                             : 10'000'000;
    return rarity + 200'000 * soldier.MemLevel + 4'000 * soldier.MemLevel2 + kind.MemCode;
}

bool CGUICombine::Active(const CSoldierDataBase& soldier) const {
    if (isLeader(soldier.MemServerId)) return false;
    if (full()) return chosen(soldier.MemServerId);
    const auto other = findSoldier(SelectPK[0] ? SelectPK[0] : SelectPK[1]);
    return !other || other->MemMercenaryBase->MemRank == soldier.MemMercenaryBase->MemRank;
}

void CGUICombine::mark(SoldierCard& row, const CSoldierDataBase& soldier) const {
    row.chosen->show(chosen(soldier.MemServerId));
}

void CGUICombine::ClearIcon() {
    SelectPK = {};
    UpdateInfo();
}

// The soldier will be used up, so the same checks and questions apply as after a tap on its row.
void CGUICombine::preselect(const CSoldierDataBase& soldier) {
    if (sortKey(soldier)) ScrollBarBtn(soldier);
}

void CGUICombine::ScrollBarBtn(const CSoldierDataBase& soldier) {
    const auto pk = soldier.MemServerId;
    if (pk == SelectPK[0]) return ClearIcon();
    if (pk == SelectPK[1]) {
        SelectPK[1] = 0;
        return UpdateInfo();
    }
    if (refuseProtected(pk, title, notTheLeader)) return;
    if (!Active(soldier)) return void(notice(title, full() ? 922 : 923));  // two are chosen, or the stars differ
    if (isInAnyFormation(pk)) return ask(2107, [=, this] { add(pk); });
    if (roster().CheckSoldierEquipItem(pk) ||
        soldier.MemMercenaryBase->MemSoldierType == eMercenaryBattleType::eAdventurer)
        return ask(2306, [=, this] { add(pk); });
    add(pk);
}

void CGUICombine::add(std::int64_t pk) {
    if (!full() && !chosen(pk)) SelectPK[SelectPK[0] ? 1 : 0] = pk;
    UpdateInfo();
}

void CGUICombine::UpdateInfo() {
    for (int i = 0; i < MemIcons.size(); ++i) fill(MemIcons[i], SelectPK[i]);
    MemSumMoney = full() ? Growth::combineLight() : 0;
    MemCost.set(Price::aurelLight, MemSumMoney, hasAurelLight(MemSumMoney));
    showReady(*MemButton, full());
}

void CGUICombine::ButtonDelegate() {
    UpdateInfo();
    if (!full()) return void(notice(925, 926));  // choose two
    if (refuseProtected(SelectPK[0], title, notTheLeader) || refuseProtected(SelectPK[1], title, notTheLeader)) return;
    if (!hasAurelLight(MemSumMoney)) return offerInventory();
    window.SetBluckPanel(true);
    SendSoldierCompose(SelectPK[0], SelectPK[1]);
}
