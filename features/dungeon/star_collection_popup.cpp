#include "data/tables.h"
#include "features/dungeon/star_collection.h"
#include "ui/window.h"

namespace {
using Common::eStarType;

// Lists all goals for one kind of stars, and their rewards. It is opened with a Common::eStarType.
class CGUIStarCollectionPopup : public INGUIWin {
    Ref<Label> MemTitleText = at("Body/Title/Name_Text");
    Ref<Label> MemHelpText = at("Body/Label");
    Rows<CGUIStarCollectionBar> MemScroll = at("Body/List/ScrollView");

    std::vector<CStarData*> MemScrollList;

    void Init() override {
        closeOn(at("Body/Btn_Close"));
        MemScroll.Init(0, [this](CGUIStarCollectionBar& row, int i) { row.SetData(*MemScrollList[i]); });
    }

    void Open() override {
        const auto type = MemParamData.get(eStarType::Dungeon);
        ScrollDataSetting(type);

        constexpr int byMail = 95850;
        constexpr struct {
            eStarType type;
            int title, help;
        } texts[] = {{eStarType::Dungeon, 1488, 95849},   {eStarType::Arena, 1489, 1491},
                     {eStarType::Warfare, 1490, 1492},    {eStarType::Collection, 1612, byMail},
                     {eStarType::EventDun, 2104, byMail}, {eStarType::Vevuve, 97550, byMail}};
        for (auto& kind : texts)
            if (kind.type == type) {
                MemTitleText->showText(kind.title);
                MemHelpText->showText(kind.help);
            }
    }

    void ScrollDataSetting(eStarType type) {
        MemScrollList = tables().GetStarDataList(type);
        std::ranges::sort(MemScrollList, Common::CStarDataSort_PopupSort);
        MemScroll.ReSelectData(static_cast<int>(MemScrollList.size()));
    }
};

const WindowClass<CGUIStarCollectionPopup> ofStory{"CGUIStarCollectionPopup"}, ofOthers{"CGUIStarCollectionPopup2"},
    ofVevuve{"CGUIVevuveStarCollectionPopup"};
}
