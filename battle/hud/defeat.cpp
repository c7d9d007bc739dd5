#include "battle/hud/defeat.h"

#include "app/sound_manager.h"
#include "battle/engine/battle_manager.h"
#include "battle/hud/battle_hud.h"
#include "battle/result/battle_exit.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;
using Common::eMapType;

namespace {
constexpr std::pair<const char*, CBMBattleLose::Choice> buttons[] = {
    {"Ani/Battle_Grid/0Btn_Map", CBMBattleLose::DunMapClick},
    {"Ani/Battle_Grid/1Btn_Lobby", CBMBattleLose::LobbyClick},
    {"Ani/Battle_Grid/2Btn_Re", CBMBattleLose::RetryClick},
    {"Ani/Destiny_Grid/0Btn_Lobby", CBMBattleLose::LobbyClick},
    {"Ani/Destiny_Grid/1Btn_Destiny", CBMBattleLose::DestinyClick},
    {"Ani/Weekday_Grid/0Btn_Lobby", CBMBattleLose::LobbyClick},
    {"Ani/Weekday_Grid/1Btn_Weekday", CBMBattleLose::WeekdayClick},
    {"Navi/Grid/0_Navi", CBMBattleLose::SoldierClick},
    {"Navi/Grid/1_Navi", CBMBattleLose::WeaponClick},
    {"Navi/Grid/2_Navi", CBMBattleLose::FormationClick},
};

Common::eReturnLobby targetOf(CBMBattleLose::Choice choice) {
    const bool hell = battle().is(eMapType::Hell);
    switch (choice) {
        case CBMBattleLose::RetryClick: return hell ? HellNowStage : NowStageLose;
        case CBMBattleLose::LobbyClick: break;
        case CBMBattleLose::DunMapClick: return battle().is(eMapType::Dailly) ? GoWeek : StageSelectLose;
        case CBMBattleLose::DestinyClick: return BattleExit::towerOrGuild();
        case CBMBattleLose::WeekdayClick: return GoWeek;
        case CBMBattleLose::SoldierClick: return GoSoldierGrow;
        case CBMBattleLose::WeaponClick: return GoItemUpgrade;
        case CBMBattleLose::FormationClick: return hell ? GoShop : GoFormation;
        case CBMBattleLose::ShopClick: return GoShop;
        case CBMBattleLose::ArenaClick: return GoArena;
    }
    return GoLobbyLose;
}
}

void CBMBattleLose::choose(Choice choice) {
    const auto target = targetOf(choice);
    BattleExit{.target = target, .fetchesNews = target != GoGuild && target != GoRaid}.go();
}

// Anchor 4 is above the HUD and its banners, and below all popups.
void CBMBattleLose::CreateEffect() {
    MemAniObj.put(INGUIWinMgr::GetAnchorObject("bmlose", 4));
    if (!MemAniObj) return;
    const auto at = [this](const char* path) { return MemAniObj.at(path); };
    for (auto& button : buttons) at(button.first)->onClick([choice = button.second] { choose(choice); });

    if (const auto rule = stageRule(); !rule.empty()) Ref<Label>(at("Navi/Label"))->text(rule);

    const auto tower = BattleExit::towerOrGuild();
    if (tower != DestinyTower)
        Ref<Label>(at("Ani/Destiny_Grid/1Btn_Destiny/Label"))->showText(tower == GoGuild ? 1686 : 2119);  // guild, raid
    if (battle().is(eMapType::Hell)) {  // offers the shop instead of the formation
        Ref<Label>(at("Navi/Grid/2_Navi/Name_Text"))->showText(576);
        Ref<Label>(at("Navi/Grid/2_Navi/Info_Text"))->text(GetString(577));
        Ref<Picture>(at("Navi/Grid/2_Navi/Texture"))->cell(51);
    }
    at("Navi/Grid/2_Navi")->show(!battle().is(eMapType::Arena));
    at("Ani/Battle_Grid")->show(battle().MemBattleType <= eMapType::Hell || BattleExit::fromEvent());
    at("Ani/Battle_Grid/2Btn_Re")->show(!BattleExit::fromEvent());
    at("Ani/Destiny_Grid")->show(battle().is(eMapType::Tower));
    at("Ani/Weekday_Grid")->show(battle().is(eMapType::Dailly));
}

void CBMBattleLose::Play() {
    if (std::exchange(MemIsPlay, true)) return;
    battle().setSpeed(1);
    uncoverBattle();
    MemAniObj ? MemAniObj.show() : CreateEffect();
    FModManager::GetInst().PlaySoundEffect(51);
}

void CBMBattleLose::End() {
    MemIsPlay = false;
    MemAniObj.show(false);
}
