#include "features/guild/guild_manager.h"
#include "features/guild/guild_pieces.h"
#include "features/guild/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
// Shows a member of the player's guild, whose soldiers can be visited. Opened with an SGuildMember.
class CNGUIGuildMemberPopup : public GuildWindow {
    SeenCard MemCard = at("Body/Card/Member");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Buttons/Btn_In")->onClick([this] { visitMember(MemMemberData); });
    }
    void Update() override { MemCard.showTime(); }

    void changed(PACKET packet) override {
        const bool gone = !guild().GetGuildMemegerData(MemMemberData.user_pk);
        if (gone || packet == PACKET::C2G_GUILD_MASTER_ACK) windows().ClouseWindow(MemClassName);
    }

protected:
    Ref<Label> MemTitle = at("Body/Title/Label");
    SGuildMember MemMemberData;

    void Open() override {
        MemMemberData = MemParamData.get(SGuildMember{});
        MemCard.set(MemMemberData);
        MemTitle->showText(2745);
    }
};

// The same with the member's rank as title. The master can change the rank, or expel the member.
class CNGUITownGuildInfoMemberPopup : public CNGUIGuildMemberPopup {
    Ref<Grid> MemButtons = at("Body/Buttons");
    Ref<Object> MemPostionMoveBtn = at("Body/Buttons/Btn_01"), MemRemoveBtn = at("Body/Buttons/Btn_02");
    Ref<Label> MemPostionMoveBtnText = at("Body/Buttons/Btn_01/Label");

    void Open() override {
        CNGUIGuildMemberPopup::Open();
        const int rank = MemMemberData.position;
        const bool canManage = guild().isMaster() && rank != eMaster;
        MemTitle->showText(rank == eMaster ? 2049 : rank == eSubMaster ? 2050 : 2051);
        MemPostionMoveBtnText->showText(rank == eSubMaster ? 2053 : 2054);
        MemPostionMoveBtn->show(canManage);
        MemPostionMoveBtn->onClick([this] { askAboutRank(); });
        MemRemoveBtn->show(canManage);
        MemRemoveBtn->onClick(
            [pk = MemMemberData.user_pk] { question(1977, GetString(1997), 836, [pk] { SendGuildMemberOut(pk); }); });
        MemButtons->arrange();
    }

    void askAboutRank() {
        const auto pk = MemMemberData.user_pk;
        if (MemMemberData.position == eSubMaster)
            question(1980, GetString(2000), 836, [pk] { SetGuildMaster(eNone, pk); });
        else if (guild().GetGuildSubMasterCnt() >= GuildRules::maxSubMasters)
            notice(1983, 2004);  // there are enough sub-masters
        else
            question(1979, GetString(1999), 836, [pk] { SetGuildMaster(eSubMaster, pk); });
    }
};

// Lists all other members. The master can make one of them the new master.
class CNGUITownGuildInfoPopup : public GuildWindow {
    struct CNGUITownGuildInfoPopupBar : Row {
        SeenCard MemMember = at("Member");
        Ref<Object> MemOkBtn = at("01_Icon"), MemVisitBtn = at("02_Icon");
    };

    Ref<Label> MemCount = at("Body/Number_Text");
    Rows<CNGUITownGuildInfoPopupBar> MemScroll = at("Body/Info_Bar/Scroll");
    std::vector<SGuildMember> MemOthers;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [this](auto& row, int i) {
            const auto& member = MemOthers[i];
            row.MemMember.set(member);
            row.MemOkBtn->onClick(
                [pk = member.user_pk] { question(1978, GetString(1998), 836, [pk] { SetGuildMaster(eMaster, pk); }); });
            row.MemVisitBtn->onClick([member] { visitMember(member); });
        });
    }

    void Open() override {
        updateList();
        MemScroll.show(0);
    }

    void updateList() {
        MemOthers = guild().MemGuildMemberList;
        std::erase_if(MemOthers, [](auto& one) { return one.user_pk == player().userpk; });
        MemCount->text(GetString(2743), " [FFD34E]", MemOthers.size(), "/", guild().MemGuildInfo.max_member_count,
                       GetString(2744));
        MemScroll.ReSelectDataSavePos(static_cast<int>(MemOthers.size()));
    }

    void Update() override {
        for (auto* row : MemScroll.shown()) row->MemMember.showTime();
    }

    void changed(PACKET packet) override {
        if (packet == PACKET::C2G_GUILD_MASTER_ACK)
            windows().ClouseWindow(MemClassName);
        else
            updateList();
    }
};

const WindowClass<CNGUIGuildMemberPopup> member{"CNGUIGuildMemberPopup"};
const WindowClass<CNGUITownGuildInfoMemberPopup> rankedMember{"CNGUITownGuildInfoMemberPopup"};
const WindowClass<CNGUITownGuildInfoPopup> heirs{"CNGUITownGuildInfoPopup"};
}
