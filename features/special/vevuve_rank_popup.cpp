#include "data/string_manager.h"
#include "features/special/vevuve_data_manager.h"
#include "ui/rows.h"
#include "ui/window.h"

namespace {
struct CVevuveRankBar : Row {
    Ref<Label> MemName = at("Name_Text");
    Ref<Label> MemStar = at("Star_Text");

    void SetData(const Vevuve_Rank_1& one) {
        // The server sends no names, so the player's key is shown.
        MemName->text(GetString(2899), one.user_level, " ", std::to_string(one.user_pk));  // "Lv."
        MemStar->text(GetString(2900), std::to_string(one.starcnt), GetString(2901));      // "Stars: "
    }
};

// The ranking of Vevuve's tower, by stars.
class CGUIVevuveRankPopup : public INGUIWin {
    Rows<CVevuveRankBar> MemScroll = at("Body/RankingList/ScrollView");

    void Init() override { closeOn(at("Body/Btn_Close")); }

    void Open() override {
        const auto& list = vevuve().MemVevuveRankList;
        MemScroll.Init(static_cast<int>(list.size()),
                       [](CVevuveRankBar& row, int i) { row.SetData(vevuve().MemVevuveRankList[i]); });
    }
};
const WindowClass<CGUIVevuveRankPopup> known{"CGUIVevuveRankPopup"};
}
