#include "data/string_manager.h"
#include "player/game_setting_mgr.h"
#include "title/game_setting_info.h"
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

using enum Common::eGameSettingType;

namespace {
constexpr std::uint8_t onOrOff = 1, threeSteps = 2;

std::vector<CGameSettingData> gameOptions() {
    return {{GetString(2329), onOrOff, eBgSound},   {GetString(2330), onOrOff, eEftSound},
            {GetString(2331), onOrOff, eDisplay},   {GetString(2332), threeSteps, eFPS},
            {GetString(2333), threeSteps, eShadow}, {GetString(2334), onOrOff, eEffect},
            {GetString(2335), onOrOff, eCamera},    {GetString(2336), onOrOff, eVibration}};
}

std::vector<CGameSettingData> pushOptions() {
    return {{GetString(2337), onOrOff, eEventPush},    {GetString(2338), onOrOff, eKeyPush},
            {GetString(2339), onOrOff, eWarKeyPush},   {GetString(2340), onOrOff, ePantherPush},
            {GetString(2341), onOrOff, eFreeCardPush}, {GetString(1816), onOrOff, eGrowthPush}};
}

// A row with one option. A choice is saved and applied at once.
class CGUIGameSetting_ScrollBar : public Row {
public:
    void SetData(const CGameSettingData& data) {
        MemData = data;
        MemNameText->text(data.Name);
        at("Type_A")->show(data.BtbType == onOrOff);
        at("Type_B")->show(data.BtbType != onOrOff);
        data.BtbType == onOrOff ? offer(MemTypeA_Btn, 36) : offer(MemTypeB_Btn, 38);
    }

private:
    struct Choice : Piece {
        Ref<Label> text = at("Label");
    };
    Ref<Label> MemNameText = at("Name_Text");
    Pieces<Choice, 2> MemTypeA_Btn{at("Type_A/Btn_0{}"), 1};
    Pieces<Choice, 3> MemTypeB_Btn{at("Type_B/Btn_0{}"), 1};
    CGameSettingData MemData;

    // `firstText` is the number of the first choice's text. Those of the other choices follow it.
    void offer(auto& choices, int firstText) {
        const int stored = CGameSettingMgr::GetGameSettingValue(MemData.SettingType);
        const int chosen = stored <= choices.size() ? stored : 1;
        for (int number = 1; number <= choices.size(); ++number) {
            Choice& choice = choices[number - 1];
            choice.object().get<Picture>()->name(number == chosen ? "choice_chosen" : "choice");
            choice.text->text(number == chosen ? "[B5FF61]" : "[A19897]", GetString(firstText + number - 1));
            choice.onClick([this, number] { choose(number); });
        }
    }

    void choose(int number) {
        CGameSettingMgr::GameOptionValueSave(MemData.SettingType, number);
        CGameSettingMgr::GameOptionSetting(MemData.SettingType);
        SetData(MemData);
    }
};

// The settings: account, options and notifications. During a battle only the options are shown.
class CGUIGameSettingWin : public INGUIWin {
    enum Tab { account, options, pushes };
    static constexpr int fromLobby = 1;

    CGUIGameSetting_Info MemInfo = at("Body/Type_Info");
    Ref<Object> MemOptionPage = at("Body/Type_Set");
    Rows<CGUIGameSetting_ScrollBar> MemScroll = at("Body/Type_Set/Scroll");
    Ref<Object> MemPushHint = at("Body/Type_Set/Hint");
    TabRow MemTabBtn = at("Body/Tabs");

    std::vector<CGameSettingData> MemSettingData;
    int MemOpenType = fromLobby;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemInfo.Init();
        MemTabBtn.Init({1341, 96500, 96501}, [this](int) { fill(); });
        MemScroll.Init(0, [this](CGUIGameSetting_ScrollBar& row, int i) { row.SetData(MemSettingData[i]); });
    }

    void Open(const Value& type) override {
        MemOpenType = type.get<int>(fromLobby);
        Open();
    }

    void Open() override {
        MemTabBtn.show(MemOpenType == fromLobby);
        MemTabBtn.choose(MemOpenType == fromLobby ? account : options);
        MemWin->get<Panel>()->order(MemOpenType == fromLobby ? 1 : 51);
        fill();
    }

    void LanguageSetting() override { fill(); }

    void fill() {
        const int tab = MemTabBtn.chosen();
        MemInfo.show(tab == account);
        MemInfo.UIRenew();
        MemInfo.UpdateAccessType();

        MemOptionPage->show(tab != account);
        MemPushHint->show(tab == pushes);
        MemSettingData = tab == pushes ? pushOptions() : gameOptions();
        MemScroll.ReSelectDataSavePos(static_cast<int>(MemSettingData.size()));
    }
};
const WindowClass<CGUIGameSettingWin> known{"CGUIGameSettingWin"};
}
