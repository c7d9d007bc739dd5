// The windows for the player's two teams in a guild battle: the attackers, and the defenders of a zone.
#include "features/formation/formation_base.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "player/soldier_data_manager.h"

namespace {
using Common::eFormationSlot;
constexpr auto twoLabels = FormationKind::Lines::twoLabels;

// Arranges the team that attacks a zone, and starts the fight.
class CGUIGuildBattleFormationAttack : public CGUIFormationBase {
public:
    CGUIGuildBattleFormationAttack()
        : CGUIFormationBase({.slot = eFormationSlot::GuildBattleAtt,
                             .order = {eFormationSlot::ArenaAtt},  // the list begins with the arena's team
                             .lines = twoLabels,
                             .marksByAlpha = true,
                             .title = 2299,
                             .button = 2278}) {}

private:
    void start() override {
        if (checkTeamSize()) SendGuildBattleStart(guildBattle().MemMapIdx);
    }
    void enterBattle() override { CGuildBattleManager::loadBattle(); }
};
const WindowClass<CGUIGuildBattleFormationAttack> attackers{"CGUIGuildBattleFormationAttack"};

// Saves the defenders' formation, and starts no battle. The window edits a copy, which replaces the formation once the
// server has saved it.
class CGUIGuildBattleFormationDefence : public CGUIFormationBase {
public:
    CGUIGuildBattleFormationDefence()
        : CGUIFormationBase({.slot = eFormationSlot::GuildBattlePlan,
                             .lines = twoLabels,
                             .marksByAlpha = true,
                             .title = 97013,
                             .button = 97014}) {}

private:
    void Open() override {
        formation() = roster().GetFormation(eFormationSlot::GuildBattleDef);
        roster().SetFormationTap(kind.slot, roster().GetFormationTap(eFormationSlot::GuildBattleDef));
        TapUpdate();
        CGUIFormationBase::Open();
    }
    void start() override {
        if (checkTeamSize()) SendGuildBattleDefFormationSave();
    }
    void enterBattle() override {}
};
const WindowClass<CGUIGuildBattleFormationDefence> defenders{"CGUIGuildBattleFormationDefence"};
}
