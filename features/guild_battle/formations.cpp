// The two teams of a guild battle: one that holds a zone, and one that fights for it.
#include "features/formation/formation_base.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "player/soldier_data_manager.h"

namespace {
using Common::eFormationSlot;
constexpr auto twoLabels = FormationKind::Lines::twoLabels;

class CGUIGuildBattleFormationAttack : public CGUIFormationBase {
public:
    CGUIGuildBattleFormationAttack()
        : CGUIFormationBase({.slot = eFormationSlot::GuildBattleAtt,
                             .order = {eFormationSlot::ArenaAtt},
                             .lines = twoLabels,
                             .marksByAlpha = true,
                             .title = 2299,
                             .button = 2278}) {}

private:
    void start() override {
        if (manned()) SendGuildBattleStart(guildBattle().MemMapIdx);
    }
    void marched() override { CGuildBattleManager::loadBattle(); }
};
const WindowClass<CGUIGuildBattleFormationAttack> attackers{"CGUIGuildBattleFormationAttack"};

// It stays at home. The window begins with the team that defends; what the player changes counts once it is saved.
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
        if (manned()) SendGuildBattleDefFormationSave();
    }
    void marched() override {}
};
const WindowClass<CGUIGuildBattleFormationDefence> defenders{"CGUIGuildBattleFormationDefence"};
}
