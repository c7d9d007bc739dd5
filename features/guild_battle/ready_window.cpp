#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/animator.h"
#include "engine/prefs.h"
#include "features/guild/guild_pieces.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/guild_panel.h"
#include "features/guild_battle/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
using Phase = CGuildBattleManager::Phase;

// A member of the player's guild who takes part in the battle.
struct CNGUIGuildBattleReadyUI_UserBar : Row {
    ItemCard MemIcon = at("Char_Icon");
    Ref<Label> MemName = at("Name_Text");
    Ref<Object> MemVisitBtn = at("Icon_Home");

    void SetData(const SGuildBattleJoinMember& member) {
        const auto* leader = tables().GetMercenaryData(member.leadersoldier_code);
        MemIcon.set(Reward{.icon = leader ? leader->MemTexture : -1});
        MemName->text(playerTitle(member.level, member.nickname.value_or("")));
        MemVisitBtn->onClick([=] { visitStranger(member.user_pk, member.nickname); });
    }
};

// The guild battle's lobby: shows both guilds and the participants, and leads to the defence and the battlefield.
class CNGUIGuildBattleReadyUI : public INGUIWin {
    Rows<CNGUIGuildBattleReadyUI_UserBar> MemScroll = at("LeftView/JoinUser/Scroll");
    Ref<Label> MemJoinNumbertxt = at("LeftView/JoinUser/LabelInfo/Label_Number");
    Ref<Object> MemNotJoin = at("LeftView/JoinUser/NotJoinTxt");
    Pieces<GuildPanel, 2> MemInfoUI{at("RightView/GuildInfo/Guild/Guild_{}"), 1};
    Ref<Object> MemBatch = at("RightView/Btn_Enter/Batch"), MemEnter = at("RightView/Btn_Enter/Enter");
    Ref<Object> MemEnterLabel_1 = at("RightView/Btn_Enter/Enter/Label_1"),
                MemEnterLabel_2 = at("RightView/Btn_Enter/Enter/Label_2");
    Ref<Label> MemLabel_Time = at("RightView/Btn_Enter/Enter/Label_1/Label_Time");

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("LeftView/JoinUser/DeTitle/Button")->onClick(opens("CGUIHelp", 40));
        at("RightView/GuildInfo/Btn_Info/Btn_Rank")->onClick([] { SendGuildBattleRank(); });
        at("RightView/GuildInfo/Btn_Info/Btn_BattleReward")->onClick(opens("CGUIGuildBattleBattleRewardPopupUI"));
        at("RightView/GuildInfo/Btn_Info/Btn_SeasonReward")->onClick(opens("CGUIGuildBattleSeasonRewardPopupUI"));
        MemBatch->onClick([] {
            if (requirePhase(Phase::scheduled)) windows().OpenWindow("CGUIGuildBattleFormationDefence");
        });
        MemEnter->onClick([] {
            if (!requirePhase(Phase::running)) return Click::Done;
            if (!guildBattle().hasJoined()) {
                notice(1446, 2619, 1448);  // players who join a guild during the battle can't take part today
                return Click::Ignored;
            }
            SendGuildBattleOccupyInfo();
            return Click::Done;
        });
        MemScroll.Init(
            0, [](CNGUIGuildBattleReadyUI_UserBar& row, int i) { row.SetData(guildBattle().MemJoinMember[i]); });
    }

    // Returns whether the guild battle is in this phase. If not, a notice tells the player.
    static bool requirePhase(Phase wanted) {
        constexpr int texts[] = {2617, 97010, 2623, 2624};  // by Phase
        const auto phase = guildBattle().phase();
        if (phase != wanted) notice(1446, texts[static_cast<int>(phase)], 1448);
        return phase == wanted;
    }

    void Open() override {
        constexpr GuildPanel::TextIds texts{2218, 2230, 2231, 2232, 2233, {2269, 2267, 2629}, 2268};
        const auto &own = guildBattle().GetMYGuildBattleInfo(), &enemy = guildBattle().GetEnemyGuildBattleInfo();
        MemInfoUI[0].set(own, texts, own.score);
        MemInfoUI[1].set(enemy, texts, enemy.score);
        const auto joined = static_cast<int>(guildBattle().MemJoinMember.size());
        MemJoinNumbertxt->text("[FFDCA5]", joined, "[FF7D42]/", GuildBattle::maxFighters, GetString(2217));
        MemNotJoin->show(joined == 0);
        MemScroll.ReSelectData(joined);
        Update();
    }

    void Update() override {
        const auto phase = guildBattle().phase();
        showReady(*MemBatch, phase == Phase::scheduled);
        showReady(*MemEnter, phase == Phase::running);
        MemEnterLabel_1->show(phase == Phase::scheduled);
        MemEnterLabel_2->show(phase != Phase::scheduled);
        MemLabel_Time->text(COtherConverter::ProtectTimetoString(guildBattle().BattleTime));
        for (int side = 0; auto& panel : MemInfoUI)
            panel.showResult(phase == Phase::over && guildBattle().MemGuildInfo[side++].battle_result >= 1);
        if (phase == Phase::over) showResultOnce();
    }

    // Shows the result once for each battle on this device. Before endWasAnnounced() the results are still those of the
    // day before.
    static void showResultOnce() {
        if (!guildBattle().endWasAnnounced()) return;
        const auto key = std::to_string(player().accountpk) + "BattleEndTime";
        const auto end = std::to_string(guildBattle().BattleEndTime.ticks);
        if (Prefs::get(key, std::string("0")) == end) return;
        Prefs::set(key, end);
        if (guildBattle().GetMYGuildBattleInfo().battle_result)
            windows().OpenWindow("CGUIGuildBattleReady_DirectionUI");
    }
};
const WindowClass<CNGUIGuildBattleReadyUI> readyWindow{"CNGUIGuildBattleReadyUI"};

// Shows how today's battle has ended for both guilds. Closes by itself after half a minute.
class CGUIGuildBattleReady_DirectionUI : public INGUIWin {
    Ref<Animator> MemGuildAni = at("Guild");
    Pieces<GuildPanel, 2> MemGuild{at("Guild/Guild_{}"), 1};
    float MemTimer = 0;

    void Init() override { closeOn(at("BG")); }

    void Open() override {
        constexpr GuildPanel::TextIds texts{2638, 2645, 2646, 2647, 2649, {2640, 2639, 2641}, 2642};
        MemGuild[0].set(guildBattle().GetMYGuildBattleInfo(), texts, guildBattle().zonesHeld(0));
        MemGuild[1].set(guildBattle().GetEnemyGuildBattleInfo(), texts, guildBattle().zonesHeld(1));
        constexpr int states[] = {0, 2, 1, 3};
        MemGuildAni->set("State", states[std::min<int>(guildBattle().GetMYGuildBattleInfo().battle_result, 3)]);
        MemTimer = 30;
    }

    void Update() override {
        if (MemTimer <= 0) windows().ClouseWindow(MemClassName);
        MemTimer -= Clock::realDt();
    }
};
const WindowClass<CGUIGuildBattleReady_DirectionUI> endOfDay{"CGUIGuildBattleReady_DirectionUI"};
}
