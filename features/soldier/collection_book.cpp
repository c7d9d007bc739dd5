#include "data/tables.h"
#include "features/quest/star_data_manager.h"
#include "features/soldier/collection_manager.h"
#include "features/soldier/look_at.h"
#include "ui/cards.h"
#include "ui/images_icon.h"

namespace {

bool collected(const CollectionSoilderData* entry) {
    return CCollectionManager::GetInst().GetSoldierCollection(entry->SoilderCode);
}

struct CGUICollection_n_Bar_Name : Row {
    Ref<UIImagesIcon> MemBtnIcon = at("");
    Ref<Label> MemBtnName = at("Text");
};

struct CGUICollection_n__Bar_Character : SoldierCard {
    Ref<Object> MemBtnObj = at("Missing");
};

struct CGUICollection_n__Bar_Equip : Row {
    ItemCard card = at("Card");
};

// The collection book: all soldiers (opened with 0) or all equipment (1), group by group.
class CGUICollection_N : public INGUIWin {
    enum Catalogue { soldiers, equipment };

    Ref<Label> MemTitleTxt = at("TopBar/NameTex/Text");
    Ref<Label> heading = at("=label0");
    Ref<Object> starButton = at("=button0"), toEquipment = at("=button1"), toSoldiers = at("=button2");
    Ref<Object> rewardMark = at("=sprite4");
    Rows<CGUICollection_n_Bar_Name> names = at("List_Name/Scrollview");
    GridRows<CGUICollection_n__Bar_Character> soldierGrid = at("List_Character/Scrollview");
    GridRows<CGUICollection_n__Bar_Equip> itemGrid = at("List_Equip/Scrollview");

    Catalogue MemCollectionType = soldiers;
    int MemTapNum = 0;
    std::vector<std::string> MemTitleName;
    std::span<CollectionSoilderData* const> MemSclSoldierList;
    std::span<CItemCollectionData* const> MemSclItemList;

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        starButton->onClick(opens("CGUICollection_N_Reward_Popup"));
        toEquipment->onClick([this] { ChangeType(equipment); });
        toSoldiers->onClick([this] { ChangeType(soldiers); });

        names.Init(0, [this](CGUICollection_n_Bar_Name& row, int i) {
            row.MemBtnIcon->sellectIconNum(i == MemTapNum ? 0 : 1);
            row.MemBtnName->text(MemTitleName[i]);
            row.onClick([=, this] { NameScrollBtn(i); });
        });
        soldierGrid.Init(0, [this](auto& row, int i) { fill(row, *MemSclSoldierList[i]); });
        itemGrid.Init(0, [this](auto& row, int i) { fill(row.card, MemSclItemList[i]->ItemCode); });
    }

    void Open() override { ChangeType(MemParamData.get(0) == equipment ? equipment : soldiers); }

    void Update() override {
        if (MemOpen) rewardMark->show(stars().rewardIsDue(Common::eStarType::Collection));
    }

    void ChangeType(Catalogue type) {
        MemCollectionType = type;
        const bool ofSoldiers = type == soldiers;
        MemTitleTxt->showText(ofSoldiers ? 374 : 375);
        for (auto& part : {starButton, toEquipment, at("List_Character")}) part->show(ofSoldiers);
        for (auto& part : {toSoldiers, at("List_Equip")}) part->show(!ofSoldiers);

        MemTitleName.clear();
        for (auto& group : ofSoldiers ? tables().MemCollectionSoldierTitleData : tables().MemCollectionItemTitleData)
            MemTitleName.push_back(GetString(group.NameString));
        ChangeTap(0);
        names.ReSelectData(static_cast<int>(MemTitleName.size()));
    }

    void NameScrollBtn(int group) {
        ChangeTap(group);
        names.ReSelectDataSavePos2(names.count());
    }

    // The tables count their groups from 1.
    void ChangeTap(int group) {
        MemTapNum = group;
        const auto name = group < std::ssize(MemTitleName) ? MemTitleName[group] : "";
        if (MemCollectionType == soldiers) {
            MemSclSoldierList = tables().MemCollectionSoilderData2.group(group + 1);
            soldierGrid.ReSelectData(static_cast<int>(MemSclSoldierList.size()));
            heading->text(name, " (", std::ranges::count_if(MemSclSoldierList, collected), "/", soldierGrid.count(),
                          ")");
        } else {
            MemSclItemList = tables().MemCollectionItemData.group(group + 1);
            itemGrid.ReSelectData(static_cast<int>(MemSclItemList.size()));
            heading->text(name);
        }
    }

    static void fill(CGUICollection_n__Bar_Character& card, const CollectionSoilderData& entry) {
        const auto* kind = tables().GetMercenaryData(entry.SoilderCode);
        kind ? card.set(*kind) : card.setEmpty();
        card.MemBtnObj->show(!collected(&entry));
        card.onClick([kind] {
            if (kind) LookAt::soldierKind(kind->MemCode);
        });
    }

    static void fill(ItemCard& card, std::uint32_t code) {
        const auto* kind = tables().GetItemData(code);
        kind ? card.set(*kind) : card.setEmpty();
        card.onClick([kind] {
            if (kind) LookAt::itemKind(kind->Code);
        });
    }
};

const WindowClass<CGUICollection_N> known{"CGUICollection_N"};
}
