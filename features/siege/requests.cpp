#include "features/siege/requests.h"

#include "engine/prefs.h"
#include "features/siege/match_data.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "protocol/records.h"
#include "ui/window_manager.h"

using Common::eFormationSlot::TownAtt, Common::eFormationSlot::TownDef1Wave;

namespace {
// Stores the last line-up on the device, to tell the server whether the new one differs. Removing soldiers or engines
// doesn't count as a difference.
class LastLineUp {
public:
    void remember(const std::string& what, int value) {
        const auto key = player().Nick + "_Siege" + what;
        changed |= Prefs::get(key, 0) != value;
        Prefs::set(key, value);
    }
    static void forget(const std::string& what) { Prefs::set(player().Nick + "_Siege" + what, 0); }
    bool changed = false;
};

PlacedEngines storeEngines(SiegeRules::Side side, const std::string& name, LastLineUp& last) {
    auto engines = placedEngines(side);
    for (std::size_t i = 0; i < engines.numbers.size(); ++i)
        last.remember(name + std::to_string(engines.places[i]), engines.numbers[i]);
    return engines;
}
}

PlacedEngines placedEngines(SiegeRules::Side side) {
    PlacedEngines engines;
    for (std::int8_t place = 0; const auto number : CTownUnitManager::GetInst().slots(side)) {
        if (number) {
            engines.numbers.push_back(static_cast<std::int8_t>(number));
            engines.places.push_back(place);
        }
        ++place;
    }
    return engines;
}

void LoadMyMatchData() { server().Ask(C2G_SIEGE_MYDATA_REQ{.Check = 1}); }
void SendMatchingRecord() { server().Ask(C2G_SIEGE_BATTLERECORD_REQ{.Check = 1}); }
void SendSiegeKeyReset() { server().Ask(C2G_SIEGEKEY_RESET_REQ{.Check = 1}); }

void MatchRankingUserInfo(std::int64_t user) {
    server().Ask(C2G_SIEGE_SEARCH_DETAIL_REQ{.Search_User_PK = user, .Check = 1});
}

void MatchRankingView(int tab, int page) {
    sieges().rankings.MemTapNum = tab;
    sieges().rankings.MemPageNum = page;
    server().Ask(C2G_SIEGE_RANKING_REQ{.TapNum = tab, .PageNum = page, .Check = 1});
}

void MatchStart(int spendCarat) {
    LastLineUp last;
    const auto& team = roster().GetFormation(TownAtt);
    for (int place = 0; const auto key : team) {
        const auto name = "F" + std::to_string(place++);
        key ? last.remember(name, static_cast<std::int32_t>(key)) : LastLineUp::forget(name);
    }
    const auto board = static_cast<std::int8_t>(roster().GetFormationTap(TownAtt));
    last.remember("Board", board);
    const auto own = ownSoldiers(team);
    const auto attack = storeEngines(SiegeRules::Side::Siege, "ATK", last);
    const auto defence = storeEngines(SiegeRules::Side::Garrison, "DEF", last);
    server().Ask(C2G_SIEGE_STARTBATTLE_REQ{.BoardType = board,
                                           .Soldier_PK_List = own.keys,
                                           .Soldier_Place_List = own.places,
                                           .DefWeapon_CodeList = defence.numbers,
                                           .DefWeapon_PlaceList = defence.places,
                                           .AtkWeapon_CodeList = attack.numbers,
                                           .AtkWeapon_PlaceList = attack.places,
                                           .ChangeBoard = last.changed,
                                           .SpendCarat = static_cast<std::uint8_t>(spendCarat)});
}

void SendWarfareRewardReq(bool victory, int runAway) {
    server().Ask(C2G_SIEGE_ENDBATTLE_REQ{.OtherUserPK = sieges().GetDefensePlayerData().DuelUserData.PlayerPK,
                                         .BattleReward = static_cast<std::int8_t>(victory ? 0 : 1),
                                         .RunAway = static_cast<std::int8_t>(runAway),
                                         .Check = 1});
}

void enchantEngine(SiegeRules::Side side, int number) {
    const auto code = static_cast<std::int8_t>(number);
    if (!code) return;
    if (side == SiegeRules::Side::Siege)
        server().Ask(C2G_SIEGE_ATTACK_ENCHANT_REQ{.SiegeAtkCode = code, .Check = 1});
    else
        server().Ask(C2G_SIEGE_DEFENCE_ENCHANT_REQ{.SiegeDefCode = code, .Check = 1});
}

void promoteEngine(SiegeRules::Side side, int number, int recipe) {
    const auto code = static_cast<std::int8_t>(number);
    if (!code) return;
    if (side == SiegeRules::Side::Siege)
        server().Ask(C2G_SIEGE_ATTACK_ADVANCE_REQ{.SiegeAtkCode = code, .RacipeType = recipe, .Check = 1});
    else
        server().Ask(C2G_SIEGE_DEFENCE_ADVANCE_REQ{.SiegeDefCode = code, .RacipeType = recipe, .Check = 1});
}

// The town's sieges have no messages to the server.

void setTownDefence() {
    roster().SetFormation(TownDef1Wave, roster().GetFormation(TownAtt));
    roster().SetFormationTap(TownDef1Wave, roster().GetFormationTap(TownAtt));
}
void TownFirstDefFormaiton() {
    setTownDefence();
    CMatchData::SaveTownDefFormationServer();
}
void openTownSieges() {
    roster().GetFormationCount(TownDef1Wave) ? windows().OpenWindow("CGUIMatchMain") : TownFirstDefFormaiton();
}
void SerchMatching() { notice(854, 96443); }  // the opponent is chosen when the siege starts
void MatchingTimeInit() { notice(854, 96443); }
