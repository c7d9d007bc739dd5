#include "engine/literal.h"
#include "features/guild/guild_manager.h"
#include "features/guild/guild_pieces.h"
#include "features/guild/requests.h"
#include "net/notice.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
constexpr int introductionText = 1, noticeText = 2;  // the types of a guild's texts

// Shows the player's guild with its texts and members. On a second tab, the master and sub-masters answer applicants,
// and other members search for guilds.
class CNGUITownGuildInfoWin : public GuildWindow {
    enum eTabState { Info, Request, Find };
    struct CNGUIGuildFriendBar : Row {
        SeenCard MemMember = at("Member");
        Ref<Label> MemName = at("Member/Name_Text");
    };
    struct CNGUIGuildRequestBar : Row {
        MemberCard MemMember = at("Member");
        Ref<Object> MemAccept = at("01_Icon"), MemVisit = at("02_Icon"), MemRefuse = at("03_Icon");
    };

    TabRow MemTabs = at("Taps");
    Ref<Object> MemFlagObj = at("GuildFlag");
    Ref<Picture> MemFlag_Icon = at("GuildFlag/Icon"), MemFlag_ExpBar = at("GuildFlag/EXP_BG01/Bar");
    Ref<Label> MemFlag_LevelText = at("GuildFlag/Label_Lv"), MemFlag_NameText = at("GuildFlag/Label_Name");
    Ref<Label> MemFlag_ExpText = at("GuildFlag/Text_Value");

    Ref<Object> MemGuildInfoObj = at("GuildInfo");
    TabRow MemJoinType = at("GuildInfo/Guild_Format");
    Ref<TextInput> MemGuildText = at("GuildInfo/Guild_Greeting/Input");
    Ref<TextInput> MemGuildNotice = at("GuildInfo/Guild_Notice/Input");
    Ref<Label> MemMemberCount = at("GuildInfo/Guild_FriendList/Label_Number");
    Rows<CNGUIGuildFriendBar> MemGuildMember_Scroll = at("GuildInfo/Guild_FriendList/Scroll");
    Ref<Object> MemGuildMasterMandateBtn = at("GuildInfo/Button_Turn");
    Ref<Label> MemPartText = at("GuildInfo/Button_Cancel/Label");

    Ref<Object> MemGuildRequestObj = at("Guild_Waiting");
    Ref<Label> MemRequestCount = at("Guild_Waiting/Label_Number");
    Rows<CNGUIGuildRequestBar> MemRequestScroll = at("Guild_Waiting/Scroll");

    Ref<Object> MemGuildFindObj = at("Guild_Search");
    GuildSearch MemSearch = at("Guild_Search/Search");
    GridRows<GuildBar> MemGuildFindScroll = at("Guild_Search/Scroll");

    eTabState MemTabState = Info;
    std::optional<std::vector<SGuildRequest>> MemGuildFindList;  // result of the last search in this scene

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        MemJoinType.Init({2032, 2033}, [this](int type) { setJoinType(type + 1); });
        MemGuildMasterMandateBtn->onClick(opens("CNGUITownGuildInfoPopup"));
        at("GuildInfo/Button_Cancel")->onClick([] { askToLeave(); });
        MemGuildMember_Scroll.Init(0, [](auto& row, int i) {
            const auto& member = guild().MemGuildMemberList[i];
            row.MemMember.set(member);
            row.MemName->text(literal(member.nickname.value_or("")));  // without the level, which the popup shows
            row.onClick([member] { windows().OpenWindow("CNGUITownGuildInfoMemberPopup", member); });
        });
        MemRequestScroll.Init(0, [](auto& row, int i) {
            const auto& one = guild().applicants[i];
            row.MemMember.setStranger(one.leadersoldier_code, one.level, one.nickname);
            row.MemAccept->onClick([pk = one.user_pk] { accept(pk); });
            row.MemVisit->onClick([pk = one.user_pk, name = one.nickname] { visitStranger(pk, name); });
            row.MemRefuse->onClick([pk = one.user_pk] { SendGuildJoinApecct(pk, 2); });
        });
        MemSearch.Init();
        MemGuildFindScroll.Init(0, [this](auto& row, int i) { row.set((*MemGuildFindList)[i], 1912, {}); });
    }

    // The responses to these requests fill the window later.
    void Open() override {
        TabPosSetting();
        showTexts();
        SendGuildRequestUser(guild().MemGuildInfo.guild_pk);
        if (!MemGuildFindList) SendFindGuild("");
    }

    void Close() override {
        guild().applicants.clear();
        if (!guild().isMaster()) return;
        saveText(introductionText, MemGuildText->value(), guild().MemGuildInfo.text);
        saveText(noticeText, MemGuildNotice->value(), guild().MemGuildInfo.notice);
    }

    void HideWindow(bool) override { TabSetting(); }

    void Update() override {
        MemSearch.Update();
        limitLength(MemGuildText, GuildRules::maxTextLength);
        limitLength(MemGuildNotice, GuildRules::maxTextLength);
        for (auto* row : MemGuildMember_Scroll.shown()) row->MemMember.showTime();
    }

    // Refreshes only the part that has changed.
    void changed(PACKET packet) override {
        if (!guild().exists()) return windows().ClouseWindow(MemClassName);
        switch (packet) {
            case PACKET::C2G_GUILD_JOIN_TYPE_ACK: return showJoinType();
            case PACKET::C2G_GUILD_TEXT_UPDATE_ACK: return showTexts();
            case PACKET::C2G_GUILD_MASTER_ACK: return TabPosSetting();
            case PACKET::C2G_GUILD_REQUEST_LIST_ACK:
                if (MemTabState == Request) RequestSetting();
                return;
            case PACKET::C2G_GUILD_FIND_ACK:
                MemGuildFindList = guild().foundGuilds;
                if (MemTabState == Find) FindSetting();
                return;
            default:
                if (MemTabState != Find) TabSetting();
        }
    }

    // The second tab depends on the player's rank.
    void TabPosSetting() {
        MemTabs.Init({1931, guild().isOfficer() ? 2732 : 1932}, [this](int tab) { MoveTab(tab); });
        MoveTab(MemTabState == Info ? 0 : 1);
    }

    void MoveTab(int tab) {
        MemTabs.choose(tab);
        MemTabState = !tab ? Info : guild().isOfficer() ? Request : Find;
        MemSearch.clear();
        TabSetting();
    }

    void TabSetting() {
        MemFlagObj->show(MemTabState != Find);
        MemGuildInfoObj->show(MemTabState == Info);
        MemGuildRequestObj->show(MemTabState == Request);
        MemGuildFindObj->show(MemTabState == Find);
        FlagSetting();
        switch (MemTabState) {
            case Info: return InfoSetting();
            case Request: return RequestSetting();
            case Find: return FindSetting();
        }
    }

    void FlagSetting() {
        const auto& own = guild().MemGuildInfo;
        const auto needed = GuildRules::expToNextLevel(own.level);
        showEmblem(MemFlag_Icon, own.emblem);
        MemFlag_LevelText->text("Lv.", own.level);
        MemFlag_NameText->text(literal(own.name.value_or("")));
        if (needed)
            MemFlag_ExpText->text(own.exp, "/", needed);
        else
            MemFlag_ExpText->text("Max");
        MemFlag_ExpBar->fill(needed ? static_cast<float>(own.exp) / static_cast<float>(needed) : 1);
    }

    static std::string memberCount() {
        return fmt::format("{}/{}", guild().MemGuildMemberList.size(), guild().MemGuildInfo.max_member_count);
    }

    void InfoSetting() {
        const bool leads = guild().isMaster();
        MemJoinType.show(leads);
        showJoinType();
        MemGuildMasterMandateBtn->show(leads);
        MemPartText->showText(leads ? 1928 : 1927);
        if (!leads) showTexts();  // also discards what a former master has typed
        for (auto* text : {&MemGuildText, &MemGuildNotice})
            (*text)->object().onClick(leads ? OnClick([text] { (*text)->focus(); }) : OnClick());
        MemMemberCount->text(GetString(1926), " [FFD34E]", memberCount());
        MemGuildMember_Scroll.ReSelectData(static_cast<int>(guild().MemGuildMemberList.size()));
    }

    void RequestSetting() {
        MemRequestCount->text(GetString(2734), " [FFD34E]", memberCount());
        MemRequestScroll.ReSelectData(static_cast<int>(guild().applicants.size()));
    }

    void FindSetting() {
        const auto count = MemGuildFindList ? MemGuildFindList->size() : 0;
        MemGuildFindScroll.ReSelectData(static_cast<int>(count));
    }

    void showJoinType() { MemJoinType.choose(guild().MemGuildInfo.type == 1 ? 0 : 1); }

    void showTexts() {
        MemGuildText->value(guild().MemGuildInfo.text.value_or(""));
        MemGuildNotice->value(guild().MemGuildInfo.notice.value_or(""));
    }

    static void saveText(int type, const std::string& typed, const String& saved) {
        if (typed == saved.value_or("")) return;
        if (typed.empty()) return void(notice(1976, 1996));  // a text can't be empty, so the old one stays
        const auto letters = std::ranges::count_if(typed, [](char byte) { return (byte & 0xC0) != 0x80; });
        if (letters <= std::int64_t{GuildRules::maxTextLength}) SendGuildTextChange(type, typed);
    }

    // The switch only moves once the server has accepted the change.
    void setJoinType(int type) {
        showJoinType();
        if (type != MemJoinType.chosen() + 1) SendSetGuildJoinType(type, guild().MemGuildInfo.guild_pk);
    }

    static void askToLeave() {
        if (guild().isMaster())
            question(1981, GetString(2001), 836, [] { SendGuildDestory(); });
        else
            question(1843, GetString(2005), 836, [] { SendGuildWithdrawal(guild().MemGuildInfo.guild_pk); });
    }

    static void accept(std::int64_t user) {
        if (std::ssize(guild().MemGuildMemberList) < guild().MemGuildInfo.max_member_count)
            SendGuildJoinApecct(user, 1);
        else
            notice(1843, 1992, 1844);  // the guild is full
    }
};
const WindowClass<CNGUITownGuildInfoWin> ownGuild{"CNGUITownGuildInfoWin"};
}
