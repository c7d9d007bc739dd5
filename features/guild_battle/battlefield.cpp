#include "data/tables.h"
#include "engine/literal.h"
#include "features/guild/guild_pieces.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/cards.h"
#include "ui/images_icon.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
// The map with the ten zones. Shows who holds each zone, both guilds' scores and the time left.
class CNGUIGuildBattleEnterUI : public INGUIWin {
    struct Zone : Piece {
        Ref<UIImagesIcon> MemZoneIcon = at("Flag_01/Pennant"), land = at("Land");
        Ref<Object> MemChageEfc = at("Flag_01/jfx-battleEnter@flag");
        Ref<Object> MemAtkEfc = at("Flag_01/jfx-ui@battlefieldgogo");
        Ref<Object> MemMyFlagEfc = at("Flag_01/cfx-flag-cp");
        Ref<Label> MemZoneIconTime = at("Label_CoolTime"), MemName = at("Name");
        std::int64_t holder = 0;

        void fill(const SGuildOccupyInfo& info) {
            using enum CGuildBattleManager::ZoneStatus;
            const auto now = serverNow();
            const auto status = guildBattle().statusOf(info);
            const int wait = info.user_pk ? 0 : GuildBattle::reservedSeconds(info, now);
            for (auto* colour : {&MemZoneIcon, &land})
                (*colour)->sellectIconNum(status == ours ? 0 : status == theirs ? 1 : 2);
            MemAtkEfc->show(now < info.occupy_time);  // in the future while the zone is under attack
            MemMyFlagEfc->show(info.user_pk && info.user_pk == player().userpk);
            MemZoneIconTime->text(wait ? std::to_string(wait) : "");
        }

        // Plays the effect of one flag replacing another.
        void ChageEfc() {
            MemChageEfc->show(false);
            MemChageEfc->show();
        }
    };
    struct Side : Piece {
        Ref<Picture> MemIconGuild = at("Icon_Guild");
        Ref<Label> MemName = at("Name"), MemLabelScore = at("Icon_Guild/Label_Score"), MemFlagNum = at("Flag/Label");
    };

    std::array<Zone, GuildBattle::zones> MemZone;
    std::array<Side, 2> MemSide;
    Ref<Label> MemLabelCoolTime = at("Guild/Guild_Ally/Icon_Guild/Label_CoolTime");
    Ref<Label> MemLabelTimeTxt = at("Time/Label_Time");

public:
    CNGUIGuildBattleEnterUI() {
        MemSide[0].put(at("Guild/Guild_Ally"));
        MemSide[1].put(at("Guild/Guild_Enemy"));
        for (int i = 0; auto& zone : MemZone) zone.put(at(fmt::format("BattleZone/Zone_{:02}", ++i)));
    }

private:
    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        for (int i = 0; auto& zone : MemZone) zone.object().onClick([i = i++] { EnterDelegate(i); });
    }

    static void EnterDelegate(int zone) {
        if (guildBattle().MemDelayTime > 0)
            notice(1446, 2626, 1448);  // the team has to rest
        else
            SendGuildBattlePccupyDetailInfo(zone);
    }

    void Open() override {
        for (int i = 0; auto& zone : MemZone) {
            const auto* stage = CGuildBattleManager::stageOf(i);
            zone.MemName->text(stage ? stage->DungeonName.localized() : "");
            zone.holder = guildBattle().MemOccupyInfo[i++].user_pk;
            zone.MemChageEfc->show(false);
        }
        for (int i = 0; auto& side : MemSide) {
            const auto& guild = guildBattle().MemGuildInfo[i++];
            showEmblem(side.MemIconGuild, guild.emblem);
            side.MemName->text(literal(guild.name.value_or("")));
        }
        Update();
    }

    void Update() override {
        const float wait = guildBattle().MemDelayTime;
        for (int i = 0; auto& zone : MemZone) {
            const auto& info = guildBattle().MemOccupyInfo[i++];
            if (std::exchange(zone.holder, info.user_pk) != info.user_pk) zone.ChageEfc();
            zone.fill(info);
        }
        for (int i = 0; auto& side : MemSide) {
            side.MemLabelScore->text(guildBattle().score(i));
            side.MemFlagNum->text(guildBattle().zonesHeld(i));
            ++i;
        }
        MemLabelCoolTime->text(wait > 0 ? std::to_string(static_cast<int>(wait)) : "");
        MemLabelTimeTxt->text(COtherConverter::ProtectTimetoString(guildBattle().BattleEndTime));
    }
};
const WindowClass<CNGUIGuildBattleEnterUI> battlefield{"CNGUIGuildBattleEnterUI"};

// Describes one zone and its defenders, and leads into the fight for it.
class CGUIGuildBattleEnterUI_Popup : public INGUIWin {
    using ZoneStatus = CGuildBattleManager::ZoneStatus;

    Ref<Label> MemTitle = at("PopupBg/Title/Title_text"), MemExplain = at("PopupBg/Label");
    Ref<Object> MemNotGuild = at("PopupBg/NotGuild");
    Ref<Picture> MemIconGuild = at("PopupBg/Icon_Guild");
    Ref<Label> MemHolder = at("PopupBg/Holder");
    Pieces<SoldierCard, 5> MemChar{at("PopupBg/Grid/Char_0{}"), 1};
    Ref<Object> MemBattle = at("PopupBg/Btn_Battle");
    Ref<Label> MemBattleText = at("PopupBg/Btn_Battle/Label");

    static const SGuildOccupyInfo& zone() { return guildBattle().GetSelectGuildBattleInfo(); }
    static ZoneStatus zoneStatus() { return guildBattle().statusOf(zone()); }

    void Init() override {
        closeOn(at("PopupBg/Btn_X"));
        closeOn(at("PopupBg/Btn_Cancel"));
        MemBattle->onClick([this] { BattleBtn(); });
    }

    void Open() override {
        const auto* stage = CGuildBattleManager::stageOf(guildBattle().MemMapIdx);
        const auto& defence = guildBattle().MemDefenceInfo;
        MemTitle->text(stage ? stage->DungeonName.localized() : "");
        MemExplain->text(stage ? stage->Story.localized() : "");
        MemNotGuild->show(!defence.userPk);
        MemIconGuild->show(defence.userPk != 0);
        if (const auto* guild = guildBattle().GetGuildBattleInfo(zone().guild_pk))
            showEmblem(MemIconGuild, guild->emblem);
        MemHolder->text(literal(defence.nickname));

        int shown = 0;
        for (auto& soldier : defence.Soldier)
            if (soldier.SoldierPK > 0 && shown < MemChar.size()) show(MemChar[shown++], soldier);
        for (int i = 0; i < MemChar.size(); ++i) MemChar[i].show(i < shown);
        Ref<Grid>(at("PopupBg/Grid"))->arrange();

        constexpr int takeText = 97011, attackText = 97012;
        const bool theirs = zoneStatus() == ZoneStatus::theirs;
        MemBattleText->showText(theirs ? attackText : takeText);
        showReady(*MemBattle, theirs || (zoneStatus() != ZoneStatus::ours && !guildBattle().IsMyOccupyInfo()));
    }

    static void show(SoldierCard& card, const CServerMatchSoldierData& soldier) {
        card.set(*tables().GetMercenaryData(soldier.SoldierCode), 0, soldier.Level2);
        card.hitPoints(soldier.share);
    }

    void BattleBtn() {
        if (zoneStatus() == ZoneStatus::ours || zoneStatus() == ZoneStatus::reserved)
            notice(1446, zoneStatus() == ZoneStatus::ours ? 97017 : 97018, 1448);
        else if (zoneStatus() == ZoneStatus::theirs && !guildBattle().MemDefenceInfo.hasSoldiers())
            notice(1446, 2653, 1448, [this] {  // the zone's data is out of date
                CPopupManager::GetInst().ClosePopup();
                windows().ClouseWindow(MemClassName);
            });
        else if (guildBattle().IsMyOccupyInfo())
            notice(1446, 2883, 1448);  // the player already holds a zone
        else if (zoneStatus() == ZoneStatus::open)
            SendGuildBattleOccupy(guildBattle().MemMapIdx, Occupy::take);
        else {
            windows().ClouseWindow(MemClassName);
            windows().OpenWindow("CGUIGuildBattleFormationAttack");
        }
    }
};
const WindowClass<CGUIGuildBattleEnterUI_Popup> zonePopup{"CGUIGuildBattleEnterUI_Popup"};
}
