#include "app/define.h"
#include "features/dungeon/entry.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/notice.h"
#include "ui/price.h"
#include "ui/window_manager.h"

namespace {
using Common::eWeekDunLimit;

std::string GetLimitString(std::optional<eWeekDunLimit> limit) {
    constexpr int kinds[] = {541, 542, 543, 544, 545, 546, 547, 548, 549, 550, 551, 97101, 97102};
    return limit ? GetString(kinds[static_cast<int>(*limit)]) + "\n" + GetString(540) : "";
}

// Shows the four levels of one of the first two weekly dungeons, and which roles may enter each. A level without a
// stage is locked. It is opened with the dungeon's number, 0 or 1. No button opens it.
class CGUIWeekDungeonPopup : public INGUIWin {
    struct Level : Piece {
        Ref<Object> dunBtn = at("Btn"), dunlvLock = at("Lock"), dunlvCover = at("Cover");
        Ref<Label> dunlvTxt = at("Level"), dunInfoTxt = at("Info");
        Price dunKeyValue = at("Key");
    };
    Pieces<Level, Define::WEEK_DUN_LV_MAX> MemLevels = at("Body/Grid/{}_Level");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        using namespace Define;
        constexpr std::optional<eWeekDunLimit> limits[2][WEEK_DUN_LV_MAX] = {
            {{}, WEEK_DUN_LIMIT_1_LV2, WEEK_DUN_LIMIT_1_LV3, WEEK_DUN_LIMIT_1_LV4},
            {{}, WEEK_DUN_LIMIT_2_LV2, WEEK_DUN_LIMIT_2_LV3, WEEK_DUN_LIMIT_2_LV4}};
        const int dungeon = MemParamData.get(0) == 1;
        for (int level = 0; level < MemLevels.size(); ++level) {
            const auto stage = static_cast<std::uint32_t>(CWeekDungeonMngr::rowOf(dungeon, level).MapID);
            const auto* row = tables().GetDungeonBaseData(stage);
            auto& line = MemLevels[level];
            line.dunlvTxt->text("Lv.", level + 1);
            line.dunInfoTxt->text(GetLimitString(limits[dungeon][level]));
            line.dunlvLock->show(!row);
            line.dunlvCover->show(!row);
            line.dunKeyValue.show(row);
            line.dunKeyValue.set(Price::keys, Entry::keyCost(stage));
            line.dunBtn->onClick([row] {
                if (row) return windows().OpenWindow("CGUIWeekDungeonRewardInfoPopup", row);
                notice(939, 961);
            });
        }
    }
};
const WindowClass<CGUIWeekDungeonPopup> known{"CGUIWeekDungeonPopup"};
}
