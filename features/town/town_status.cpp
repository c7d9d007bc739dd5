#include "features/town/town_status.h"

#include "app/time_manager.h"
#include "data/pauses.h"
#include "features/guild/requests.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "features/social/mail_manager.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/exit_manager.h"
#include "ui/frame_load.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

void CNGUITownStatus::Init(Object* obj_) {
    put(obj_);
    MemBuff.Start(at("Anchor-TopLeft/PlayerInfo/BuffInfo"));
    MemPlayerInfo.Init();

    at("Anchor-TopLeft/PlayerInfo/PlayerTex")->onClick(opens("CGUIGameSettingWin", 1));
    at("Anchor-TopRight/MailBox")->onClick(opens("CNGUIMailBoxWin"));
    at("Anchor-TopRight/Chat")->onClick(opens("CGUIChatting"));
    at("Anchor-TopLeft/Btn_Attendancecheck")->onClick([] { SendGuildAttendance(); });
    at("Anchor-TopLeft/Btn_GuildInfo")->onClick(opens("CNGUITownGuildInfoWin"));
    at("Anchor-BottomLeft/Btn_LobbyEnter")->onClick([] {
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
    });
    MemBattleBtn->onClick([] { LobbyEnterDelegate(); });
    MemBattleBtn->show(CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::GuildBattle));
}

void CNGUITownStatus::StatusUpdate() {
    MemBuff.Chack();
    MemPlayerInfo.Update();
    MemGold->text(grouped(player().Gold));
    MemCash->text(grouped(player().Cash()));
    MemHonor->text(grouped(player().Honor));
    MemGallon->text(grouped(player().Gallon));
    MemMailNew->show(CMailManager::GetInst().GetMailCnt() > 0);
}

void CNGUITownStatus::Update() {
    const auto& battle = CGuildBattleManager::GetInst();
    const auto now = serverNow();
    MemBattleTime->show(Pauses::isDailyPause(now));
    MemBattleTime->text(COtherConverter::ProtectTimetoString(Pauses::endOfDailyPause(now)));
    MemBattleEffect->show(!Pauses::isDailyPause(now) && battle.BattleTime <= now && now <= battle.BattleEndTime);
}

void CNGUITownStatus::LobbyEnterDelegate() {
    if (Pauses::isDailyPause(serverNow()))
        notice(1446, 2617, 1448);  // the guild battle is closed for its daily break
    else
        SendGuildBattleInfo();
}

// Not called by the game

bool CNGUITownStatus::QuestNaviChack() {
    constexpr int lastGuidedLevel = 10;
    return player().Level > lastGuidedLevel || windows().waiting() || !windows().MemOpenList.empty() ||
           !CExitManager::GetInst().CheckTutorial() || CPlayerManager::GetInst().UIHideState;
}
