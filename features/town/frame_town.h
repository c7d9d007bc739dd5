#pragma once
#include "app/frame_manager.h"
#include "features/town/guild_building_base.h"
#include "features/town/guild_camera.h"
#include "features/town/town_guild_chat.h"
#include "features/town/town_status.h"
#include "ui/navi_popup_manager.h"

// The town of the player's guild: its buildings are touched to enter them.
class CFrameTown : public IFrameBase {
public:
    void Initialize() override;
    bool AfterLoad() override;
    void FadeInEnd() override;
    void Update() override;
    void Release() override;
    void LanguageSetting() override;
    bool cameBack(bool linked) override;

    // Whether all that the player is to find open stands. It waits only as long as an answer may still open it.
    static bool ChackTownOpen(Common::eReturnTown ReturnID);

    CGuildBuildingBase& GetBuildBase() { return BuildingObjClass; }
    static CFrameTown* now();  // null: the player is elsewhere

private:
    static void watchGuildBattle();

    bool MemAsked = false;  // what the town lacks
    CGuildCamera MemObjCamera;
    CNGUITownStatus MemMainTopMenu;
    CGuildBuildingBase BuildingObjClass;
    CNGUITownGuildChat MemChatObj;
};
