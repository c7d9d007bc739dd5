#include "app/time_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/raid/raid_data_manager.h"
#include "features/raid/requests.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/cards.h"
#include "ui/other_converter.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
// A player who fights the beast.
struct CGUIRaidFriend_Bar : Row {
    ItemCard MemLeaderIcon = at("Char_Icon");
    Ref<Label> MemFriendName = at("Label_Name"), MemDamageValue = at("Label_Damage"),
               MemEnterCount = at("Label_Number");
    Pieces<Ref<Object>, 3> MemRankObject = at("Rank/Rank_{}");

    void SetData(const RaidRankData& one, const RaidBossData& room) {
        constexpr int damage = 2211, afterDamage = 2212, attacksLeft = 2202, ofAttacks = 2213;
        const auto* leader = tables().GetMercenaryData(one.LeaderCode);
        MemLeaderIcon.set(Reward{.icon = leader ? leader->MemTexture : -1});
        MemFriendName->text(playerTitle(one.UserLv, one.UserName));
        MemDamageValue->text(GetString(damage), one.DamageValue, GetString(afterDamage));
        MemEnterCount->text(GetString(attacksLeft), " ", std::max(room.JoinMaxValue - one.AttCount, 0), " / ",
                            room.JoinMaxValue, GetString(ofAttacks));
        for (int rank = 0; auto& medal : MemRankObject) medal->show(one.Rank == ++rank);
    }
};

// Shows one raid: the beast's hit points, the players who fight it, and the player's own attacks and reward. Opened
// with the room's key.
class CGUIRaidBossBattleWin : public INGUIWin {
    Ref<Label> MemPlayerCountTxt = at("Body_Ready/Label_UserList/Label_UserNumber");
    Ref<Object> MemPlayerZeroTxt = at("Body_Ready/Label_BG");
    Rows<CGUIRaidFriend_Bar> MemScroll = at("Body_Ready/Scroll");

    Ref<Picture> MemBossIcon = at("RaidBossInfo/Icon"), MemProgressBar = at("RaidBossInfo/HPGauge/Bar");
    Ref<Label> MemBossName = at("RaidBossInfo/Label_Name"), MemFirstPlayer = at("RaidBossInfo/Label_User");
    Ref<Label> MemNowHPTxt = at("RaidBossInfo/HPGauge/Text_Value"), MemClearHP = at("RaidBossInfo/HPGauge/Text_Clear");
    Ref<Label> MemSkillInfoTxt = at("RaidBossInfo/Info/Skill");
    Ref<Label> MemBossOutInfo = at("RaidBossInfo/Info/Label_Name_02"),
               MemBossInfoTime = at("RaidBossInfo/Info/Label_Time");

    ItemCard MemMyIcon = at("UserInfo/Icon");
    Ref<Label> MemMyName = at("UserInfo/Label_Name"), MemMyEnterCount = at("UserInfo/Label_Number/Number"),
               MemMyDamageValue = at("UserInfo/Label_Damage/Damage");

    Ref<Object> MemRewardBt = at("Body_Ready/Btn_RewardList"), MemReadyBt = at("Body_Ready/Btn_Ready");
    Ref<Object> MemGetRewardBt = at("Body_Ready/Btn_Reward"), MemGetRewardEffect = at("Body_Ready/Btn_Reward/Effect");

    std::int64_t RoomPKNum = 0;
    bool ExitPopupOpen = false;

    // Null if the raid is no longer listed. The window then closes, but a tap may come first.
    const RaidBossData* room() const { return raids().GetRaidBossRoomData(RoomPKNum); }

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        MemScroll.Init(0, [this](CGUIRaidFriend_Bar& row, int i) {
            if (room()) row.SetData(raids().RaidRewardUserList[i], *room());
        });
        MemRewardBt->onClick([this] {
            if (room()) windows().OpenWindow("CGUIRaidRewardListPopup", room()->BossCode);
        });
        MemReadyBt->onClick([this] {
            if (!room()) return;
            if (raids().canJoin(*room()))
                windows().OpenWindow("CGUIRaidFormationAttack", RoomPKNum);
            else
                notice(1843, 2182, 1844);  // the raid is full
        });
        MemGetRewardBt->onClick([this] {
            if (!room() || room()->status() != RaidBossData::Status::toCollect) return Click::Ignored;
            SendRaidGetReward(RoomPKNum);
            return Click::Done;
        });
    }

    void Open(const Value& key) override {
        RoomPKNum = key.get<std::int64_t>(0);
        ExitPopupOpen = false;
        MemScroll.ReSelectData(0);
        Open();
    }

    void Open() override {
        if (room()) ServerDataSetting(*room());
        MemScroll.ReSelectDataSavePos2(static_cast<int>(std::ssize(raids().RaidRewardUserList)));
    }

    void ServerDataSetting(const RaidBossData& raid) {
        using enum RaidBossData::Status;
        constexpr int players = 2154, attacks = 2155;
        const auto joined = std::ssize(raids().RaidRewardUserList);
        MemPlayerCountTxt->text(joined, "/", raid.JoinMaxFriend, GetString(players));
        MemPlayerZeroTxt->show(joined == 0 && raid.BossHP != 0);

        MemBossIcon->cell(tables().GetMercenaryData(raid.BossCode)->MemTexture);
        MemBossName->text(raid.title());
        MemFirstPlayer->text(raid.finder(2156));
        MemSkillInfoTxt->text(tables().MemRaidBaseData.find(raid.BossCode)->BossInfo.localized());
        MemProgressBar->fill(raid.health());
        MemNowHPTxt->text(raid.BossHP, "/", raid.BossMaxHp);
        MemNowHPTxt->show(raid.BossHP != 0);
        MemClearHP->show(raid.BossHP == 0);

        const auto leader = roster().FindSoldierPKData(roster().MemLeaderServerID);
        MemMyIcon.set(Reward{.icon = leader ? leader->MemMercenaryBase->MemTexture : -1});
        MemMyName->text(playerTitle(static_cast<int>(player().Level), player().Nick));
        MemMyEnterCount->text(raids().attacksLeft(raid), "/", raid.JoinMaxValue, GetString(attacks));
        MemMyDamageValue->text(raids().GetMyRankData() ? raids().GetMyRankData()->DamageValue : 0);

        const auto status = raid.status();
        MemBossOutInfo->text(GetString(status == active ? 2157 : 2158));  // "Leaves in", "Closes in"
        for (auto* button : {&MemRewardBt, &MemReadyBt}) (*button)->show(status == active);
        MemGetRewardBt->show(status != active);
        MemGetRewardEffect->show(status == toCollect);
        showReady(*MemGetRewardBt, status == toCollect);
        Update();
    }

    void Update() override {
        if (!room()) return windows().ClouseWindow(MemClassName);
        const auto end = room()->BossEndTime;
        MemBossInfoTime->text(COtherConverter::ProtectTimetoString(end));
        const auto status = room()->status();
        if (ExitPopupOpen || end > serverNow() || status == RaidBossData::Status::collected) return;
        const bool isAlive = status == RaidBossData::Status::active;
        const auto leave = [] { server().AllCloseDelegate(); };
        // The time is up, either for attacks or for collecting the reward.
        ExitPopupOpen = isAlive ? notice(1843, 2164, 836, leave) : notice(1843, 2189, 1844, leave);
    }
};

const WindowClass<CGUIRaidBossBattleWin> known{"CGUIRaidBossBattleWin"};
}
