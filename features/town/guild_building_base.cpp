#include "features/town/guild_building_base.h"

#include "engine/world.h"
#include "features/guild/requests.h"
#include "ui/window_manager.h"

void CGuildBuildingBase::ObjectInit(const CGuildCamera& view) {
    auto* set = World::root().child("TownObjSet");
    MemTownSet = set;
    if (!set) return;
    set->onDrag([](vec2) {});  // a drag moves the view instead of opening a building
    for (auto& building : townBuildings()) {
        auto& object = MemBuildingObject[static_cast<std::size_t>(building.type) - 1];
        object.put(set->child(fmt::format("Object/{}", static_cast<int>(building.type))));
        for (auto& touched : {object.Touch, object.NameTouch})
            touched->onClick([&building, &view] {
                if (view.isZooming()) return Click::Ignored;
                windows().OpenWindow(building.window);
                SendGetGuildNews();
                return Click::Done;
            });
    }
    for (std::size_t i = 0; i < MemBGTexture.size(); ++i)
        MemBGTexture[i] = Ref<Object>(set->child(fmt::format("GuildBackGround/BG{}", i + 1)));
    ObjectDataSet();
}

void CGuildBuildingBase::ObjectDataSet() {
    for (auto& building : townBuildings()) {
        auto& object = MemBuildingObject[static_cast<std::size_t>(building.type) - 1];
        object.LevelTxt->show(building.level() != 0);
        object.LevelTxt->text("Lv.", building.level());
        object.NameTxt->text(GetString(building.plate));
        object.Icon->name(building.picture());
        object.show(building.isBuilt());
    }
    const int castle = guild().levelOf(Common::eBuildingType::Castle);
    const char land = castle <= 5 ? 'A' : castle <= 10 ? 'B' : 'C';
    for (std::size_t i = 0; i < MemBGTexture.size(); ++i)
        MemBGTexture[i]->name(fmt::format("Guild_{}0{}", land, i + 1));
}
