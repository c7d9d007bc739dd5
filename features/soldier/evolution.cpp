#include "data/tables.h"
#include "features/soldier/requests.h"
#include "features/soldier/soldier_upgrade.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/navi_popup_manager.h"

namespace {
int stoneCount(std::uint32_t stone) { return ownItems().GetStoneItemCount(stone); }
void showStoneSources() { navi().NaviPopupOpen(Common::eNaviWinType::eSoldierGrow); }

constexpr Colour enough{255, 245, 230}, tooFew{255, 67, 24};
}

void CGUIEvolution::Init() {
    MemTarget.onClick([this] {
        ClearIcon();
        window.sortList();
    });
    MemIcons[0].onClick([this] {
        if (!SelectPK) return Click::Ignored;
        showStoneSources();
        return Click::Done;
    });
    MemIcons[1].onClick([this] {
        SelectMatPK = 0;
        refresh();
    });
    MemButton->onClick([this] { ButtonDelegate(); });
}

// Most stars first, then the highest enchant level.
std::optional<std::int64_t> CGUIEvolution::sortKey(const CSoldierDataBase& soldier) const {
    if (!Growth::mayEvolve(growthOf(soldier))) return {};
    return -std::int64_t{soldier.MemMercenaryBase->MemRank} * 100 - soldier.MemLevel;
}

bool CGUIEvolution::Active(const CSoldierDataBase& soldier) const {
    return SelectPK || soldier.MemMercenaryBase->MemNextCode;
}

void CGUIEvolution::mark(SoldierCard& row, const CSoldierDataBase& soldier) const {
    row.chosen->show(soldier.MemServerId == SelectPK);
    row.check->show(soldier.MemServerId == SelectMatPK);
}

void CGUIEvolution::ClearIcon() {
    SelectPK = SelectMatPK = 0;
    UpdateInfo();
}

void CGUIEvolution::preselect(const CSoldierDataBase& soldier) {
    SelectPK = soldier.MemServerId;
    SelectMatPK = 0;
    UpdateInfo();
}

void CGUIEvolution::ScrollBarBtn(const CSoldierDataBase& soldier) {
    const auto pk = soldier.MemServerId;
    if (pk == SelectPK) return ClearIcon();
    if (pk == SelectMatPK) {
        SelectMatPK = 0;
        return UpdateInfo();
    }
    if (SelectPK && refuseDefender(pk)) return;
    if (!Active(soldier)) return void(notice(925, 930));  // can't be chosen
    preselect(soldier);
}

void CGUIEvolution::UpdateInfo() {
    const auto target = fill(MemTarget, SelectPK);
    for (auto& slot : MemIcons) slot.setEmpty("place_stone");
    for (auto& slot : MemMatItem) slot.setEmpty("place_stone");
    MemHelpText->showText(target ? 385 : 389);
    MemStars->text("");
    MemSumMoney = 0;
    if (target) {
        const auto& kind = *target->MemMercenaryBase;
        const auto reached = kind.MemRank + 1;
        MemStars->text("[FFD34E]", starsOf(reached), "[4A5288]", starsOf(std::max(kind.MemMaxRank, reached) - reached));
        showStones(kind);
        MemSumMoney = Growth::evolveGold(kind.MemRank);
    }
    showGold(MemSumMoney);
    const bool lacksTwin = target && target->MemMercenaryBase->MemRank == Growth::awakenRank && !SelectMatPK;
    showReady(*MemButton, target && MemCheckMat && !lacksTwin);
}

void CGUIEvolution::showStones(const MercenaryBase& kind) {
    MemCheckMat = true;
    for (int i = 0; const auto& stones : Growth::evolveStones(kind)) {
        auto& slot = MemIcons[i++];
        if (!stones.code) continue;
        const bool has = stoneCount(stones.code) >= stones.count;
        if (const auto* item = tables().GetItemData(stones.code)) slot.set(*item);
        slot.icon->cell(stones.icon);
        slot.amount->text("x", stones.count);
        slot.amount->tint(has ? enough : tooFew);
        MemCheckMat &= has;
    }

    const auto byGrade = tables().GetMatrialItem(kind.MemType);
    for (int grade = MemMatItem.size(); auto& slot : MemMatItem)
        if (const auto* stone = byGrade[--grade]) {
            slot.set(*stone);
            slot.amount->text("x", stoneCount(stone->Code));
        }
}

void CGUIEvolution::ButtonDelegate() {
    UpdateInfo();
    if (refuseWithoutGold(MemSumMoney)) return;
    const auto target = findSoldier(SelectPK);
    if (!target) return void(notice(925, 932));  // choose a soldier
    const bool awakens = target->MemMercenaryBase->MemRank == Growth::awakenRank;
    if (awakens && !SelectMatPK) return void(notice(925, 931));  // awakening takes a second soldier of this kind
    if (awakens && refuseProtected(SelectMatPK)) return;
    if (!MemCheckMat) return showStoneSources();

    window.SetBluckPanel(true);
    awakens ? SendSoldierWakeup(SelectPK, SelectMatPK) : SendSoldierEvolution(SelectPK);
}
