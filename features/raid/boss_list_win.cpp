#include "app/time_manager.h"
#include "data/tables.h"
#include "features/raid/raid_data_manager.h"
#include "features/raid/requests.h"
#include "ui/other_converter.h"
#include "ui/rows.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
constexpr int livesFor = 2157, collectIn = 2158;

// A beast in the list, with its condition and a button that depends on the raid's state.
struct CGUIRaidBoss_Bar : Row {
    Ref<Picture> MemBossIcon = at("RaidBoss_Info/Icon");
    Ref<Label> MemBossName = at("RaidBoss_Info/Label_Name"), MemUserName = at("RaidBoss_Info/Label_User");
    Ref<Picture> MemHPProgressBar = at("Btn_Info/HPGauge/Bar");
    Ref<Label> MemNowHPTxt = at("Btn_Info/HPGauge/Text_Value"), MemClearTxt = at("Btn_Info/HPGauge/Text_Clear");
    Ref<Label> MemTimeTxt = at("Btn_Info/Label_Time"), MemTimeInfo = at("Btn_Info/Label_Name");
    Ref<Picture> MemEnterBt = at("Btn_Info/Button");
    Ref<Label> MemEnterBtTxt = at("Btn_Info/Button/Label");
    DateTime EndTime{};

    void SetData(const RaidBossData& room) {
        static constexpr std::array labels{2176, 2178, 2177, 2179};  // by RaidBossData::Status
        const auto status = room.status();
        EndTime = room.BossEndTime;
        MemBossIcon->cell(tables().GetMercenaryData(room.BossCode)->MemTexture);
        MemBossName->text(room.title());
        MemUserName->text(room.finder(2175));
        MemHPProgressBar->fill(room.health());
        MemNowHPTxt->text(room.BossHP, "/", room.BossMaxHp);
        MemNowHPTxt->show(room.BossHP != 0);
        MemClearTxt->show(room.BossHP == 0);
        MemTimeInfo->text(GetString(status == RaidBossData::Status::active ? livesFor : collectIn));
        MemEnterBtTxt->text(GetString(labels[static_cast<int>(status)]));
        MemEnterBt->name(status == RaidBossData::Status::toCollect ? "button_gold" : "button_plain");
        MemEnterBt->onClick([key = room.RoomPK] { SendGetRaidBossRoomInfo(key); });
        Update();
    }

    void Update() { MemTimeTxt->text(COtherConverter::ProtectTimetoString(EndTime)); }
};

// Lists the raids. Each row leads to the window of its raid.
class CGUIRaidBossListWin : public INGUIWin {
    Ref<Object> MemZeroListTxt = at("Body_List/Label_BG");
    Rows<CGUIRaidBoss_Bar> MemScroll = at("Body_List/Scroll");

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("Body_List/HelpBtn")->onClick(opens("CGUIHelp", Common::eHelpTextType::eRaid));
        at("Body_List/Btn_Re")->onClick([] { SendGetRaidBossList(); });
        MemScroll.Init(0, [](CGUIRaidBoss_Bar& row, int i) {
            row.SetData(*raids().GetRaidBossRoomData(raids().RaidRoomPKData[i]));
        });
    }

    void Open() override {
        const auto count = std::ssize(raids().RaidRoomPKData);
        MemZeroListTxt->show(count == 0);
        MemScroll.ReSelectData(static_cast<int>(count));
    }

    void HideWindow(bool hidden) override {
        if (!hidden) Open();
    }

    // Removes beasts whose time is up.
    void Update() override {
        const auto isOver = [](auto key) { return raids().GetRaidBossRoomData(key)->BossEndTime <= serverNow(); };
        if (std::erase_if(raids().RaidRoomPKData, isOver)) return Open();
        for (auto* row : MemScroll.shown()) row->Update();
    }

    void Close() override { windows().ClouseWindow("CGUIRaidAppearWin"); }
};

const WindowClass<CGUIRaidBossListWin> known{"CGUIRaidBossListWin"};
}
