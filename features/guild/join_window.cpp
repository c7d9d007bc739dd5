#include "engine/literal.h"
#include "features/guild/guild_manager.h"
#include "features/guild/guild_pieces.h"
#include "features/guild/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/price.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
constexpr int joinHelp = 26;

// For a player without a guild: finds guilds to join, lists the applications, and creates a new guild.
class CNGUIGuildWin : public GuildWindow {
    enum eTabState { Find, Join, Create };
    struct Emblem : Row {
        Ref<Picture> MemIcon = at("Icon");
        Ref<Object> MemChosen = at("Cover");
    };

    TabRow MemTabs = at("Tabs");
    Ref<Label> MemHeading = at("Heading");
    Ref<Object> MemPages[3] = {at("Find"), at("Join"), at("GuildMake")};
    GuildSearch MemSearch = at("Find/Search");
    GridRows<GuildBar> MemFindScroll = at("Find/List/Scroll"), MemRequestScroll = at("Join/List/Scroll");

    Ref<Picture> MemFlag = at("GuildMake/GuildFlag/Icon");
    Ref<Label> MemFlagName = at("GuildMake/GuildFlag/Label_Name");
    Ref<TextInput> MemName = at("GuildMake/Guild_Name/Input"), MemText = at("GuildMake/Guild_Greeting/Input");
    GridRows<Emblem> MemEmblemScroll = at("GuildMake/Guild_Emblem/Scroll");
    Price MemCost = at("GuildMake/Price");
    Ref<Object> MemMake = at("GuildMake/Btn_Make");

    int MemTabState = Find;
    int SelectEmblem = 0;

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("HelpBtn")->onClick(opens("CGUIHelp", joinHelp));
        MemTabs.Init({1901, 1902, 1903}, [this](int tab) { MoveTab(tab); });
        MemSearch.Init();
        MemFindScroll.Init(0, [this](auto& row, int i) {
            const auto& one = guild().foundGuilds[i];
            row.set(one, 1912, [pk = one.guild_pk] { askToJoin(pk); });
        });
        MemRequestScroll.Init(0, [](auto& row, int i) {
            const auto& one = guild().MemRequestGuildList[i];
            row.set(one, 1913, [pk = one.guild_pk] { SendGuildRequestCancel(pk); });
        });
        MemEmblemScroll.Init(0, [this](auto& row, int i) {
            showEmblem(row.MemIcon, i + 1);
            row.MemChosen->show(i == SelectEmblem);
            row.onClick([this, i] { choose(i); });
        });
        MemMake->onClick([this] { askToCreate(); });
    }

    // Searches only if no search has been answered yet, since the results are kept for the whole session.
    void Open() override {
        MoveTab(MemTabState);
        if (!guild().MemSetFindGuild) SendFindGuild("");
    }

    void Close() override { MemTabState = Find; }
    void HideWindow(bool hide) override { hide ? MoveTab(MemTabState) : TabSetting(); }

    void Update() override {
        MemSearch.Update();
        limitLength(MemName, GuildRules::maxNameLength);
        limitLength(MemText, GuildRules::maxTextLength);
        MemFlagName->text(literal(MemName->value()));
    }

    void changed(PACKET) override { TabSetting(); }

    void MoveTab(int state) {
        MemTabState = state;
        MemTabs.choose(state);
        TabSetting();
        CreateReset();
    }

    void TabSetting() {
        constexpr int headings[] = {0, 1904, 1905};
        MemHeading->show(MemTabState != Find);
        if (MemTabState != Find) MemHeading->showText(headings[MemTabState]);
        for (int tab = 0; auto& page : MemPages) page->show(tab++ == MemTabState);
        MemFindScroll.ReSelectData(static_cast<int>(guild().foundGuilds.size()));
        MemRequestScroll.ReSelectData(static_cast<int>(guild().MemRequestGuildList.size()));
        MemCost.set(Price::gold, GuildRules::foundingPrice, hasGold());
        showReady(*MemMake, hasGold());
    }

    static void askToJoin(std::int64_t pk) {
        if (guild().MemRequestGuildList.size() >= GuildRules::maxApplications) {
            notice(1969, 1986);  // too many applications
            return;
        }
        question(1973, GetString(1991), 836, [pk] {
            if (guild().CheckRequestGuild(pk))
                notice(1843, 2098, 1844);  // already applied
            else
                SendRequestGuild(pk);
        });
    }

    // Creating a guild

    static bool hasGold() { return player().Gold >= GuildRules::foundingPrice; }

    void CreateReset() {
        MemName->value("");
        MemText->value("");
        MemEmblemScroll.ReSelectData(GuildRules::emblems);
        choose(0);
    }

    void choose(int emblem) {
        SelectEmblem = emblem;
        showEmblem(MemFlag, emblem + 1);
        MemEmblemScroll.ReSelectDataSavePos(GuildRules::emblems);
    }

    void askToCreate() {
        const auto isValid = [](const std::string& text) {
            return !text.empty() && COtherConverter::CheckBannedWord(text);
        };
        if (!CPlayerManager::GetInst().unlocked(eContent::Guild))
            notice(1975, 1684);  // the player's level is too low
        else if (!isValid(MemName->value()) || !isValid(MemText->value()))
            notice(1976, 1996);  // the name or the text isn't allowed
        else if (!hasGold())
            navi().PopupOpen(eNaviPopUpType::Glod);
        else
            question(1975, GetString(1993), 836,
                     [this] { SendCreateGuild(MemName->value(), MemText->value(), SelectEmblem + 1); });
    }
};
const WindowClass<CNGUIGuildWin> joining{"CNGUIGuildWin"};
}
