#include "features/special/hell_part_map.h"

#include "data/tables.h"
#include "engine/log.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "net/notice.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
// The text that says that this stage must be cleared first. It begins like "Easy: The Great Pot".
std::string requiredStageText(std::uint32_t stage) {
    constexpr int difficulties[] = {1678, 1679, 1680};
    std::string text;
    if (const int level = DungeonDataMgr::GetDungoenLevel(stage); level >= 0 && level < std::ssize(difficulties))
        text = GetString(difficulties[level]);
    if (const auto* row = tables().GetDungeonBaseData(stage))
        text += row->DungeonName.localized();
    else
        Log::error("the hell stage {} is not in the table of stages", stage);
    return text + "\n" + GetString(1681);
}
}

void CGUIHellPartMap::ObjectInit() {
    for (auto& stage : stages) stage.onClick([&stage] { HellStageClick(stage.id); });
}

void CGUIHellPartMap::SelectStageData(int map, std::uint32_t naviStage) {
    StageBtAllHide();
    const auto key = static_cast<std::uint32_t>(1100 + map);
    const auto* row = tables().MemHellPartMapData.find(key);
    if (!row) return Log::error("the hell map {} is not in its table, so no stages are shown", key);
    for (int i = 0; i < std::min<int>(std::ssize(row->PartMapInDungeonID), stages.size()); ++i) {
        const auto id = row->PartMapInDungeonID[i];
        const auto* base = tables().GetDungeonBaseData(id);
        if (!base) continue;
        if (base->Type != Common::eMapType::Hell) {
            Log::error("the hell map {} contains stage {}, which is no hell stage", key, id);
            continue;
        }
        auto& stage = stages[i];
        stage.id = id;
        stage.show();
        stage.object().place(base->StagePos);
        HellIconSelect(stage, fmt::format("{}-{}", map, i + 1));
        if (id == naviStage) navi().SetQuestNaviOn(stage.object());
    }
}

void CGUIHellPartMap::StageBtAllHide() {
    for (auto& stage : stages) stage.show(false);
}

void CGUIHellPartMap::HellIconSelect(HellIconPack& stage, std::string_view name) {
    const bool open = DungeonDataMgr::IsHellStageOpen(stage.id);
    const auto tries = DungeonDataMgr::HellTriesLeft(stage.id);
    stage.HellIcon->sellectIconNum(open);
    for (int i = 0; auto& star : stage.HellStarIcon) {
        star->show(i++ <= DungeonDataMgr::GetDungoenLevel(stage.id));
        star->sellectIconNum(open);
    }
    stage.StarGrid->arrange();
    stage.HellName->text(open ? "[FFE9B9]" : "[9A9A9A]", name);
    stage.HellClear->show(open && tries && *tries <= 0);
    stage.MemHellDungeonEffect->show(open && tries && *tries > 0);
}

void CGUIHellPartMap::HellStageClick(std::uint32_t stage) {
    navi().QuestNaviClear();
    if (!DungeonDataMgr::IsHellStageOpen(stage)) {
        CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                            .MemTitle = GetString(847),
                                            .MemBody = requiredStageText(stage - 1)});
        return;
    }
    const auto tries = DungeonDataMgr::HellTriesLeft(stage);
    if (!tries) return;
    if (*tries > 0)
        windows().OpenWindow("CUIHellPartMapPopup", stage);
    else
        notice(847, 1677);  // today's tries are used up
}
