#pragma once
#include "app/frame_manager.h"
#include "features/town/guild_building_base.h"
#include "features/town/guild_camera.h"
#include "features/town/town_guild_chat.h"
#include "features/town/town_status.h"
#include "ui/navi_popup_manager.h"

// The town of the player's guild. A touch on a building opens its window.
class CFrameTown : public IFrameBase {
public:
    void Initialize() override;
    bool AfterLoad() override;
    void FadeInEnd() override;
    void Update() override;
    void Release() override;
    void LanguageSetting() override;
    bool resumed(bool connected) override;

    // Opens the window for which the player comes to the town, such as that of the guild battle after a fight. Returns
    // false while a response is pending that may still open one.
    static bool ChackTownOpen(Common::eReturnTown ReturnID);

    CGuildBuildingBase& GetBuildBase() { return BuildingObjClass; }
    static CFrameTown* current();  // null: the player is elsewhere

private:
    static void watchGuildBattle();

    bool MemAsked = false;  // missing data of the guild has been requested
    CGuildCamera MemObjCamera;
    CNGUITownStatus MemMainTopMenu;
    CGuildBuildingBase BuildingObjClass;
    CNGUITownGuildChat MemChatObj;
};
