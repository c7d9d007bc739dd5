#include "features/guild/guild_pieces.h"

#include "app/time_manager.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/guild/guild_manager.h"
#include "features/guild/requests.h"
#include "features/social/friend_manager.h"
#include "features/social/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

using namespace Common;

void MemberCard::setStranger(int leader, int level, const String& name) {
    auto face = Reward::soldier(static_cast<std::uint32_t>(leader));
    face.amount = 0;
    MemIcon.set(face);
    MemName->text(playerTitle(level, name.value_or("")));
    MemMark->show(false);
}

void MemberCard::set(const SGuildMember& member) {
    setStranger(member.leadersoldier_code, member.level, member.nickname);
    MemMark->show(member.position != eNone);
    MemMark->name(member.position == eMaster ? "Guild_Icon_Master_01" : "Guild_Icon_Master_02");
}

void SeenCard::set(const SGuildMember& member) {
    MemberCard::set(member);
    MemLastTime = member.user_pk == player().userpk ? serverNow() : member.last_access_time;
    showTime();
}

void SeenCard::showTime() { MemTimeText->text(GetString(1930), COtherConverter::AttTimetoString(MemLastTime)); }

// Closes all popups, since they would cover the inventory window.
static void showSoldiersOf(std::int64_t user) {
    FriendInfoData(user);
    windows().ClouseWindow("PopupAllClose");
}

void visitMember(const SGuildMember& member) {
    friends().GuildMemeberDataSetting(member);
    showSoldiersOf(member.user_pk);
}

void visitStranger(std::int64_t user, const String& name) {
    friends().GuildOtherMemberSetting(name.value_or(""));
    showSoldiersOf(user);
}

void GuildBar::set(const SGuildRequest& guild, int text, const OnClick& tapped) {
    showEmblem(MemIcon, guild.emblem);
    MemLevel->text("Lv.", guild.level);
    MemName->text(literal(guild.name.value_or("")));
    MemJoinText->showText(text);
    MemJoin->name(tapped ? "button_blue" : "button_grey");
    MemJoin->onClick(tapped);
    MemInfo->onClick([guild] {
        ::guild().visitedGuild = guild;
        SendGuildMemberInfo(guild.guild_pk);
    });
}

void GuildSearch::Init() {
    at("Button")->onClick([this] { search(); });
    MemInput->onSubmit([this] { search(); });
}

void GuildSearch::Update() {
    limitLength(MemInput, GuildRules::maxNameLength);
    MemButtonText->showText(MemInput->value().empty() ? 1899 : 1900);
}

// Search results leave out guilds that the player has applied to, so a search for one of these shows a notice instead.
// Members of a guild can search for any.
void GuildSearch::search() {
    const auto name = MemInput->value();
    clear();
    if (!name.empty() && !guild().exists() && guild().CheckRequestGuild(name))
        notice(1843, 2098, 1844);  // already applied
    else
        SendFindGuild(name);
}

void showEmblem(const Ref<Picture>& picture, int emblem) {
    picture->name(emblem > 0 ? fmt::format("emblem_{}", emblem) : "");
}

std::string cutToSize(const std::string& text, int limit) {
    if (COtherConverter::GetStringByteSize(text) <= limit) return text;
    std::string kept;
    for (const char byte : text) {
        const bool startsLetter = (byte & 0xC0) != 0x80;
        if (startsLetter && COtherConverter::GetStringByteSize(kept) >= limit) break;
        kept += byte;
    }
    return kept;
}

void limitLength(const Ref<TextInput>& input, int limit) {
    const auto kept = cutToSize(input->value(), limit);
    if (kept != input->value()) input->value(kept);
}
