// Summoned equipment: one piece, or eleven in boxes.
#include <algorithm>

#include "data/tables.h"
#include "features/shop/summon/summon_result.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/cards.h"
#include "ui/window_manager.h"

namespace {
bool isRare(const CItemData& kind) { return kind.Grade >= 4; }

void showDetails(std::int64_t key) {
    if (const auto item = ownItems().GetAllItem(key)) windows().OpenWindow("NGUIItemUpgradePopup", item);
}

// Shows one item that was summoned.
class CUISummonEquip1UI : public SummonResult {
    Ref<Label> MemName = at("Label_Name");
    ItemCard MemIcon = at("Icon_Equip");
    Ref<Object> MemRare = at("cfx-ui-equip1/cfx-ui@equip1_r"), MemNorl = at("cfx-ui-equip1/cfx-ui@equip1_n");
    std::int64_t MemSerPK = 0;

    void Init() override {
        MemBackground->onClick([this] { closeWindow(); });
        MemIcon.onClick([this] { showDetails(MemSerPK); });
    }

    void Open(const Value& value) override {
        const auto* item = value.as<SItemData>();
        if (!item) return;
        playMovie("Item.mp4");
        addToInventory(*item);
        MemSerPK = item->item_pk;
        const auto* kind = tables().GetItemData(item->item_code);
        MemName->text(kind ? kind->Name.localized() : "");
        kind ? MemIcon.set(*kind) : MemIcon.setEmpty();
        MemRare->show(kind && isRare(*kind));
        MemNorl->show(!MemRare->shown());
    }
};

// A box that hides a summoned item until it is tapped.
struct Box : Piece {
    Ref<Animator> clips = at("");
    Ref<Object> MemIconRare = at("rare_box"), MemIconNorl = at("normal_box");
    Ref<Object> MemIconBtn[2] = {at("rare_box/box"), at("normal_box/box")};
    Ref<Object> effects[2] = {at("rare_box/cfx-ui@equip11_r"), at("normal_box/cfx-ui@equip11_n")};
    ItemCard MemIconTex = at("icon");
    std::int64_t MemSerPK = 0;

    bool revealed() const { return !shown() || MemIconTex.shown(); }

    void pack(const SItemData* item) {
        const auto* kind = item ? tables().GetItemData(item->item_code) : nullptr;
        show(kind);
        if (!kind) return;
        MemSerPK = item->item_pk;
        MemIconTex.set(*kind);
        MemIconTex.show(false);
        MemIconRare->show(isRare(*kind));
        MemIconNorl->show(!isRare(*kind));
        for (auto& box : MemIconBtn) box->show();
        for (auto& effect : effects) effect->show(false);
    }

    void burst(float pace = 1) {
        if (revealed() || clips->clip() == "equip_boom_fix") return;
        clips->speed(pace);
        clips->play("equip_boom_fix");
    }

    void rattle() {
        if (revealed() || clips->clip() != "rest") return;
        clips->speed(1);
        clips->play("wait");
    }
};

// Shows eleven items that were summoned, each in a box.
class CUISummonEquip11UI : public SummonResult {
    std::array<Box, 11> boxes;
    Ref<Object> MemSkip = at("Label_Skip");

    void Init() override {
        MemBackground->onClick([this] {
            if (allRevealed()) closeWindow();
        });
        MemSkip->onClick([this] {
            for (float pace = 1.4f; auto& box : boxes) box.burst(pace *= 0.93f);  // each a little slower than the last
        });
        for (int i = 0; auto& box : boxes) {
            box.put(at(fmt::format("Icon_Equip_{:02}", ++i)));
            for (auto& lid : box.MemIconBtn) lid->onClick([&box] { box.burst(); });
            box.MemIconTex.onClick([&box] { showDetails(box.MemSerPK); });
        }
    }

    void Open(const Value& value) override {
        const auto items = value.get<std::vector<SItemData>>();
        playMovie("Item.mp4");
        for (auto& item : items) addToInventory(item);
        noteNewSoldiers();
        for (std::size_t i = 0; i < boxes.size(); ++i) boxes[i].pack(i < items.size() ? &items[i] : nullptr);
    }

    void updateVisible() override {
        if (ended(*MemAni)) std::ranges::for_each(boxes, &Box::rattle);
        MemSkip->show(!allRevealed());
        MemInfo->show(allRevealed());
    }

    bool allRevealed() const { return std::ranges::all_of(boxes, &Box::revealed); }
};

const WindowClass<CUISummonEquip1UI> one{"CUISummonEquip1UI"};
const WindowClass<CUISummonEquip11UI> eleven{"CUISummonEquip11UI"};
}
