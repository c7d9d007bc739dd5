#include "data/text_marks.h"
#include "features/guild/guild_pieces.h"
#include "features/guild/requests.h"
#include "features/town/buildings.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/price.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
// Sorts the members by donated gold, highest first.
void sortByGold(std::vector<SGuildMember>& members) {
    CGuildManager::sort(members);
    std::ranges::stable_sort(members, std::greater(), &SGuildMember::donategold);
}

// The guild's castle. Shows how many members the guild has room for, the gold for raising buildings, and who has
// donated it.
class CNGUITownGuildCastle : public GuildWindow {
    struct CNGUITownGuildCastleBar : Row {
        Ref<Picture> MemMedal = at("Label_Rank");
        Ref<Label> MemRank = at("Label_Rank"), MemGold = at("Gold/Label");
        MemberCard MemMember = at("Member");
        Ref<Object> MemVisit = at("02_Icon");
    };

    BuildingHead MemHead{at("Body"), eBuildingType::Castle};
    Ref<Label> MemPeople = at("Body/Info_2/Label_People"), MemNextPeople = at("Body/Info_2/Label_NextPeople");
    Price MemFund = at("Body/Info_3/Img_gold");
    Rows<CNGUITownGuildCastleBar> MemScroll = at("Body/Scroll");
    std::vector<SGuildMember> MemMembers;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemHead.Init();
        at("Body/Btn_Donation")->onClick(opens("CNGUITownGuildCastleGivePopup"));
        MemScroll.Init(0, [this](auto& row, int i) {
            static constexpr std::pair<const char*, const char*> medals[] = {
                {"coin", "1st"}, {"coin_silver", "2nd"}, {"coin_bronze", "3rd"}};
            const auto& member = MemMembers[i];
            const bool hasMedal = i < std::ssize(medals);
            row.MemMedal->name(hasMedal ? medals[i].first : "nothing");
            row.MemRank->text(hasMedal ? medals[i].second : std::to_string(i + 1));
            row.MemMember.set(member);
            row.MemGold->text(grouped(member.donategold));
            row.MemVisit->onClick([member] { visitMember(member); });
        });
    }

    void Open() override {
        UpdateInfo();
        MemScroll.ReSelectData(static_cast<int>(MemMembers.size()));
    }

    // When only other members' data has changed, the list keeps its position.
    void changed(PACKET packet) override {
        if (packet != PACKET::C2G_GUILD_INFO_ACK) return Open();
        UpdateInfo();
        MemScroll.ReSelectDataSavePos2(static_cast<int>(MemMembers.size()));
    }

    void UpdateInfo() {
        constexpr int lastGrowth = 13;  // above this castle level, the window shows "Max"
        const int level = MemHead.building.level();
        MemHead.show();
        MemPeople->text(guild().MemGuildInfo.max_member_count, GetString(1940));
        if (level > lastGrowth)
            MemNextPeople->text("Max");
        else
            MemNextPeople->text(GuildRules::memberLimit(level + 1), GetString(1941));
        MemFund.set(Price::gold, guild().MemGuildInfo.donategold);
        MemMembers = guild().MemGuildMemberList;
        sortByGold(MemMembers);
    }
};

// Asks how much gold to donate to the guild.
class CNGUITownGuildCastleGivePopup : public GuildWindow {
    Ref<TextInput> MemInput = at("Body/Money/BG");
    Price MemOwn = at("Body/Money/Label_Money");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_OK")->onClick([this] { donate(); });
        MemInput->onSubmit([this] { donate(); });
    }

    void Open() override {
        MemInput->value("");
        MemOwn.set(Price::gold, player().Gold);
    }

    void Update() override { keepDigits(); }

    void keepDigits() {
        auto digits = plainDigits(MemInput->value());
        std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
        if (digits != MemInput->value()) MemInput->value(digits);
    }

    void donate() {
        keepDigits();
        if (MemInput->value().empty()) return;
        const auto gold = std::stoll(MemInput->value());  // the layout limits the number of digits
        if (gold < GuildRules::minDonation) return void(notice(1843, 2035));
        if (gold > player().Gold) return void(notice(1843, 2036));
        SendGuildGiveGold(static_cast<int>(gold));
        MemInput->value("");
    }

    void changed(PACKET packet) override {
        if (packet == PACKET::C2G_GUILD_GOLD_DONATE_ACK) windows().ClouseWindow(MemClassName);
    }
};

const WindowClass<CNGUITownGuildCastle> castle{"CNGUITownGuildCastle"};
const WindowClass<CNGUITownGuildCastleGivePopup> donation{"CNGUITownGuildCastleGivePopup"};
}
