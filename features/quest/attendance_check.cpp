#include "app/asset_bundle.h"
#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "player/player_manager.h"
#include "ui/reward.h"
#include "ui/window_manager.h"

namespace {
struct CGUIAttendanceGridItem : Piece {
    Ref<Picture> background = at("");
    Ref<Picture> MemItemIcon = at("Icon_Img");
    Ref<Label> MemItemName = at("Item_Text");
    Ref<Label> MemDayText = at("Day_Text");
    Ref<Object> MemCheck = at("Check_Img");
    Ref<Object> MemCover = at("Cover_Img");

    void SetData(int day, bool stampPending) {
        const int today = CPlayerManager::GetInst().Attendance;
        const auto* row = tables().MemAttendanceData.find(day);
        (row ? Reward::mail(row->MailRewardCode) : Reward{}).showIn(MemItemIcon, MemItemName);
        background->name(day == today ? "card_chosen" : "card");
        MemDayText->text(day);
        MemCheck->show(day < today || (day == today && !stampPending));
        MemCover->show(day > today);
    }
};

// Shows the days of attendance and their gifts. When it is first opened on a day, it stamps that day.
class CGUIAttendanceCheck : public INGUIWin {
    Pieces<CGUIAttendanceGridItem, 28> MemGridItem = at("Body/ItemList_0/Grid/{}_Item");
    Ref<Label> Mem7DayMaxText = at("Body/ItemList_1/7Day_Text");
    Ref<Picture> Mem7DayItemIcon = at("Body/ItemList_1/Icon");
    Ref<Object> Mem7DayCheck = at("Body/ItemList_1/Icon/Check");
    Ref<Label> Mem7DayItemName = at("Body/ItemList_1/ItemName_Text");
    Ref<Label> Mem7DayCntText = at("Body/ItemList_1/DayImfo_Text/Day_Text");

    Ref<Object> MemEffectObj;
    bool showing = false, stampPending = false;
    int day = 0;  // the day that is shown

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn")->onClick(opens("CGUIHelp", Common::eHelpTextType::eAttendance));
    }

    void Open() override {
        const int today = CPlayerManager::GetInst().Attendance;
        CPlayerManager::GetInst().CheckAttendance();  // the lobby doesn't open this window again today
        showing = true;
        stampPending = std::exchange(CPlayerManager::GetInst().MemAttendceEffect, false) && today >= 1 &&
                       today <= MemGridItem.size();
        LanguageSetting();
        if (stampPending) MemWin->start(stamp(today - 1));
    }

    void Update() override {
        if (day != CPlayerManager::GetInst().Attendance) LanguageSetting();  // midnight has passed
    }

    void LanguageSetting() override {
        day = CPlayerManager::GetInst().Attendance;
        for (int i = 0; i < MemGridItem.size(); ++i) MemGridItem[i].SetData(i + 1, stampPending);
        Set7Day();
    }

    void Set7Day() {
        const auto& bonuses = tables().Mem7AttendanceData;
        if (bonuses.empty()) return;
        Mem7DayMaxText->text(bonuses[0].Day, GetString(101));
        Mem7DayMaxText->fontSize(CStringManager::GetInst().GetStringSize(101));
        Reward::mail(bonuses[0].MailRewardCode).showIn(Mem7DayItemIcon, Mem7DayItemName);
        Mem7DayCheck->show(CPlayerManager::GetInst().AttendanceCnt >= bonuses[0].Day);
        Mem7DayCntText->text(CPlayerManager::GetInst().AttendanceCnt);
    }

    Routine stamp(int cell) {
        co_await realSeconds(0.3f);
        if (auto* effect = CLoadAssetBundle::GetInstance().LoadEffect("sfx-ui@check")) {
            MemEffectObj = &effect->copy(MemGridItem[cell].object());
            MemEffectObj->place(26, 6);
            MemEffectObj->scale(0.8f);
            MemEffectObj->show();
        }
        FModManager::GetInst().PlaySoundUI(6002);
        co_await realSeconds(0.3f);
        MemGridItem[cell].MemCheck->show();
        stampPending = false;
    }

    void Close() override {
        showing = stampPending = CPlayerManager::GetInst().MemAttendceEffect = false;
        if (MemEffectObj) MemEffectObj->destroy();
    }

    void Destroy() override {
        if (showing) Close();
    }
};

const WindowClass<CGUIAttendanceCheck> known{"CGUIAttendanceCheck"};
}
