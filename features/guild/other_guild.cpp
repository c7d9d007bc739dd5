#include "engine/literal.h"
#include "features/guild/guild_manager.h"
#include "features/guild/guild_pieces.h"

namespace {
// Shows another guild with its introduction and members, whose soldiers can be visited.
class CNGUIGuildInfoPopup : public INGUIWin {
    struct CNGUIGuildInfoPopupBar : Row {
        MemberCard MemMember = at("Member");
        Ref<Object> MemMaster = at("GuildMaster_Text");
        Ref<Object> MemVisit = at("02_Icon");
    };

    Ref<Label> MemTitle = at("Body/Title/Label");
    Ref<Label> MemCount = at("Body/Info_Guild/Number_Text");
    Ref<Label> MemText = at("Body/Info_Guild/Info_Text");
    Rows<CNGUIGuildInfoPopupBar> MemScroll = at("Body/Info_Bar/Scroll");
    std::vector<SGuildMember> MemMemberData;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [this](auto& row, int i) {
            const auto& member = MemMemberData[i];
            row.MemMember.setStranger(member.leadersoldier_code, member.level, member.nickname);
            row.MemMaster->show(member.position == Common::eMaster);
            row.MemVisit->onClick([pk = member.user_pk, name = member.nickname] { visitStranger(pk, name); });
        });
    }

    void Open() override {
        const auto& shown = guild().visitedGuild;
        MemTitle->text("Lv.", shown.level, " ", literal(shown.name.value_or("")));
        MemCount->text(GetString(1914), " [FFD34E]", shown.member_count, "/", shown.max_member_count);
        MemText->text(literal(shown.text.value_or("")));
        MemMemberData = guild().visitedMembers;
        MemScroll.ReSelectData(static_cast<int>(MemMemberData.size()));
    }
};
const WindowClass<CNGUIGuildInfoPopup> otherGuild{"CNGUIGuildInfoPopup"};
}
