#include "features/shop/packs/pack_card.h"

#include "data/tables.h"
#include "player/player_manager.h"

void PackCard::set(Rows rows, std::size_t namedBy) {
    show(!rows.empty());
    if (rows.empty()) return;
    storeIndex_ = static_cast<std::int32_t>(rows[0]->StoreIndex);
    MemPackTitle->text(rows[namedBy < rows.size() ? namedBy : 0]->ItemName.localized());
    MemBuyTxt->text(rows[0]->CostText);
    for (int i = 0; i < slots; ++i) setSlot(i, i < std::ssize(rows) ? rows[i] : nullptr);
    cover(false, false);
}

void PackCard::setSlot(int slot, const CPremiumData* row) {
    auto& item = items_[slot];
    item.show(row);
    if (!row) return;
    item.MemIcon->name(row->ImageName);
    item.MemText->text(row->Iteminfo.localized());
}

void PackCard::cover(bool covered, bool bought) {
    cover_->show(covered);
    end_->show(bought);
    MemBuyTxt->show(!bought);
}

void PackCard::onBuy(std::function<void(std::int32_t)> buy) {
    MemBuyBt->onClick([this, buy = std::move(buy)] {
        if (cover_->shown()) return Click::Ignored;
        buy(storeIndex_);
        return Click::Done;
    });
}

std::uint32_t nextPremiumPack() {
    const auto last = tables().GetPremiumIdxData(player().NowPremiumCode);
    if (!last.empty()) return last[0]->NextIndex;
    std::uint32_t first = 0;
    for (auto& row : tables().MemShopPremiumData)
        if (!first || row.StoreIndex < first) first = row.StoreIndex;
    return first;
}
