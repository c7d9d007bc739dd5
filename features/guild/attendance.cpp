#include "engine/assets.h"
#include "features/guild/guild_manager.h"
#include "player/player_manager.h"
#include "player/seen_today.h"
#include "ui/cards.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
constexpr int attendanceHelp = 27;
constexpr auto attendanceEffect = "Effect/05. ui/jfx-guild@attendance";

// Shows which members have checked in today, and the bonuses that they get once enough have done so.
class CNGUITownGuildAttendance : public INGUIWin {
    struct Bonus : Piece {
        Ref<Label> MemPlusRewardCnt = at("Label");
        Ref<Object> MemPlusRewardLineObj = at("ClearLine");
    };

    Ref<Grid> MemGrid = at("Body/Char_List/Grid");
    Pieces<ItemCard, 30> MemMemberIcon = at("Body/Char_List/Grid/{}_Icon");
    Ref<Label> MemAttendanceCnt = at("Body/Info_People/Label_People");
    Pieces<Bonus, 3> MemPlusReward{at("Body/Info_PlusReward/Reward_0{}"), 1};
    NumberText MemNeeded[3] = {NumberText(2315), NumberText(2316), NumberText(2317)};
    Ref<Object> MemEffectObj;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_Help")->onClick(opens("CGUIHelp", attendanceHelp));
    }

    void Open() override {
        const auto& members = guild().MemGuildMemberList;
        int present = 0;
        for (int i = 0; i < MemMemberIcon.size(); ++i) {
            auto& card = MemMemberIcon[i];
            card.show(i < std::ssize(members));
            if (!card.shown()) continue;
            const auto& member = members[i];
            auto face = Reward::soldier(static_cast<std::uint32_t>(member.leadersoldier_code));
            face.amount = 0;
            card.set(face);
            card.onClick([member] { windows().OpenWindow("CNGUIGuildMemberPopup", member); });
            const bool checkedIn = member.attendance_time != DateTime();
            card.dim(!checkedIn);
            present += checkedIn;
            if (checkedIn && member.user_pk == player().userpk && firstLookToday("GuildAttend"))
                celebrate(card, face.icon);
        }
        MemGrid->arrange();
        MemAttendanceCnt->text(present, "/", guild().MemGuildInfo.max_member_count);
        for (int i = 0; auto& bonus : MemPlusReward) {
            const int needed = static_cast<int>(MemNeeded[i++]());
            bonus.MemPlusRewardCnt->text(needed, GetString(2318));
            bonus.MemPlusRewardLineObj->show(present >= needed);
        }
    }

    void Close() override {
        if (MemEffectObj) MemEffectObj->destroy();
    }

    void celebrate(const ItemCard& card, int face) {
        const auto* effect = Assets::builtin<Object>(attendanceEffect);
        if (!effect) return;
        MemEffectObj = &effect->copy(card.object());
        if (auto* icon = MemEffectObj->child("attendance/Icon")) icon->get<Picture>()->cell(face);
    }
};
const WindowClass<CNGUITownGuildAttendance> attendanceBoard{"CNGUITownGuildAttendance"};
}
