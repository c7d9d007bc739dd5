#include <cmath>

#include "app/asset_bundle.h"
#include "battle/engine/battle_manager.h"
#include "cheat/cheat_manager.h"
#include "engine/number.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "tutorial/feature_lessons.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

namespace {
using Cheats = CCheatManager;
using Numbers = std::vector<int>;

// A button, the inputs beside it, and what it does with their numbers.
struct Cheat {
    std::string at;  // path of the object that contains them
    std::vector<std::string> inputs;
    std::string button;
    std::function<void(const Numbers&)> run;
    bool keepsInputs = false;  // a press doesn't clear the inputs
};

Cheat addsGoods(const std::string& at, Cheats::Goods goods) {
    return {"CheatGroup2/" + at + "/Info", {"Input"}, "Button", [goods](const Numbers& in) {
                Cheats::SendGoods(goods, in[0]);
            }};
}
Cheat setsEvent(const std::string& at, Cheats::Event event) {
    return {"CheatGroup2/" + at + "/Info", {"Input"}, "Button", [event](const Numbers& in) {
                Cheats::SendEvent(event, in[0]);
            }};
}
Cheat changesGuild(const std::string& at, Cheats::Guild what) {
    return {"CheatGroup3/Town/" + at + "/Info",
            {"Input"},
            "Button",
            [what](const Numbers& in) { Cheats::SendCheatGUILD_UPDATE(what, in[0]); },
            true};
}

const Cheat cheats[] = {
    {"CheatGroup1/UserInfo",
     {"Input"},
     "Button",
     [](const Numbers& in) {
         if (in[0] > 0) Cheats::SendUserLv(in[0]);
     }},
    {"CheatGroup1/UserInfo",
     {"VipInput"},
     "VipButton",
     [](const Numbers& in) {
         if (in[0] > 0) Cheats::SendUserVIPLv(in[0]);
     },
     true},
    {"CheatGroup1/SoldierInfo",
     {"0Label/Input", "1Label/Input", "2Label/Input", "3Label/Input"},
     "4Button",
     [](const Numbers& in) {
         if (in[0] > 0 && in[1] >= 0 && in[2] >= 0) Cheats::SendSoldier(in[0], in[1], in[2], in[3]);
     }},
    {"CheatGroup1/SkillBookInfo",
     {"0Label/Input", "1Label/Input"},
     "2Button",
     [](const Numbers& in) {
         if (in[0] > 0 && in[1] > 0) Cheats::SendSkill(in[0], in[1]);
     }},
    {"CheatGroup1",
     {"ItemInfo/0Label/Input", "ItemInfo/1Label/Input", "ItemInfo/2Label/Input", "ItemEnchantInfo/0Label/Input",
      "ItemEnchantInfo/1Label/Input", "ItemEnchantInfo/2Label/Input", "ItemEnchantInfo/3Label/Input",
      "ItemEnchantInfo/4Label/Input", "ItemEnchantInfo/5Label/Input"},
     "ItemInfo/3Button",
     [](const Numbers& in) {
         const Cheats::Options options{{{in[3], in[4]}, {in[5], in[6]}, {in[7], in[8]}}};
         if (in[0] > 0 && in[1] >= 0) Cheats::SendItem(in[0], in[1], in[2], options);
     }},
    {"CheatGroup1", {}, "SiegeKeyButton", [](const Numbers&) { Cheats::SendCheatSiegeKey10(); }},
    {"CheatGroup1",
     {},
     "CharDelButton",
     [](const Numbers&) { question(2115, GetString(97455), 836, Cheats::SendCharDelButton); }},

    {"CheatGroup2/Cash/Info",
     {"Input", "Input2"},
     "Button",
     [](const Numbers& in) {
         if (in[0]) Cheats::SendGoods(Cheats::crystals, in[0]);
         if (in[1]) Cheats::SendGoods(Cheats::boughtCrystals, in[1]);
     }},
    addsGoods("Gold", Cheats::gold),
    addsGoods("Honor", Cheats::honor),
    addsGoods("Key", Cheats::keys),
    addsGoods("Money_Aurel", Cheats::aurelLight),
    addsGoods("Money_Arena", Cheats::medals),
    addsGoods("Money_Siege", Cheats::trophies),
    setsEvent("RoulettePoint", Cheats::roulettePoints),
    {"CheatGroup2/Achievement/Info",
     {"Input"},
     "Button",
     [](const Numbers& in) {
         if (in[0] > 0) Cheats::SendAchievement(in[0]);
     }},
    {"CheatGroup2/CaratAccrue/Info",
     {"Input"},
     "Button",
     [](const Numbers& in) { Cheats::SendCaratAccrue_Cheat(in[0]); }},
    {"CheatGroup2/Dungeon", {}, "Button1", [](const Numbers&) { Cheats::SendNextDungeon(); }},
    {"CheatGroup2/Dungeon", {}, "Button2", [](const Numbers&) { Cheats::SendALLDungeon(); }},
    {"CheatGroup2/Dungeon",
     {},
     "Button3",
     [](const Numbers&) { Cheats::SendGoods(Cheats::soldierPlaces, Cheats::ADD_MAX_SOLDIER_INVEN); }},
    {"CheatGroup2/Dungeon",
     {},
     "Button4",
     [](const Numbers&) { Cheats::SendGoods(Cheats::itemPlaces, Cheats::ADD_MAX_ITEM_INVEN); }},

    {"CheatGroup3/Dungeon", {}, "ArenaReset", [](const Numbers&) { Cheats::ArenaReset(); }},
    {"CheatGroup3/Town/WarfareWeapon/Info",
     {"IDInput", "GradeInput", "UpgradeInput"},
     "Button",
     // The first input is the engine's type and number, such as 23. The others are its enchantment and its rank.
     [](const Numbers& in) { Cheats::WarfareWeaponAdd(in[0] % 10, in[0] / 10, in[1], in[2]); },
     true},
    {"CheatGroup3/Town/ArenaTarget/Info",
     {"Input"},
     "Button",
     [](const Numbers& in) { Cheats::ArenaTargetRank(in[0]); },
     true},
    changesGuild("GuildLv", Cheats::guildLevel),
    changesGuild("GuildPoint", Cheats::guildPoints),
    {"CheatGroup3/Town/ResetTutoria/Info",
     {"Input"},
     "Button",
     [](const Numbers& in) {
         using enum Common::eTutorialNavi;
         if (in[0] > static_cast<int>(None) && in[0] < static_cast<int>(Tutorial_End))
             CTutorialManager::GetInst().ResetTutorialPlay(static_cast<Common::eTutorialNavi>(in[0]));
     },
     true},
};

// Gives a developer any soldier, item, level or stage in two taps, as far as the server allows it.
class CGUICheatManager : public INGUIWin {
    TabRow tabs = at("Tabs");
    Pieces<Ref<Object>, 3> MemGroups{at("CheatGroup{}"), 1};
    Ref<Label> MemUserLvTxt = at("CheatGroup1/Label");
    Ref<Label> nameModeText = at("CheatGroup1/UserInfo/NameButton/Label");
    Ref<Label> MemInviBtnTxt = at("CheatGroup1/InviModeButton/Label");
    Ref<Label> MemWarScoreCheatTxt = at("CheatGroup3/Dungeon/WarScoreCheat/Label");
    Ref<TextInput> MemBattleSpeedTxt = at("CheatGroup2/BattleSpeed/Info/Input");
    Ref<Label> maxSpeed = at("CheatGroup2/BattleSpeed/Info/Input");
    Ref<TextInput> MemWarfareTarget = at("CheatGroup3/Town/WarfareTarget/Info/Input");
    Ref<TextInput> MemServerError = at("CheatGroup3/Town/ServerError/Info/Input");
    bool MemWarScore = false;  // sieges give more points

    void Init() override {
        closeOn(at("closebtn"));
        tabs.Init({97410, 97411, 97412}, [this](int tab) {
            SeleteTap(tab);
            Clear();
        });
        for (auto& cheat : cheats) at(cheat.at + "/" + cheat.button)->onClick([this, &cheat] { press(cheat); });

        at("CheatGroup1/UserInfo/NameButton")->onClick([this] {
            showNames(!MemName_NotCode);
            Clear();
        });
        // These buttons don't clear the inputs.
        at("CheatGroup1/InviModeButton")->onClick([this] { setInvincible(!battle().MemInvincible); });
        at("CheatGroup1/SkipButton")->onClick([] { server().SendTutorial((1 << 23) - 1); });  // completes all lessons
        at("CheatGroup2/RouletteCount/Button")->onClick([] { Cheats::SendEvent(Cheats::spins); });

        at("CheatGroup2/BattleSpeed/Info/Button")->onClick([this] { BattleSpeedDelegate(); });
        // Despite its name, this button switches to the texts of the Korean slot.
        at("CheatGroup3/Dungeon/RaidReset")->onClick([this] {
            CLoadAssetbundle_Global::Select(Common::eStringType::ko);
            Clear();
        });
        at("CheatGroup3/Dungeon/WarScoreCheat")->onClick([this] { setExtraSiegePoints(!MemWarScore); });
        at("CheatGroup3/Town/WarfareTarget/Info/Button")->onClick([this] {
            Cheats::WarfareTargetID(MemWarfareTarget->value());
            Clear();
        });
        at("CheatGroup3/Town/ServerError/Info/Button")->onClick([this] {
            if (const auto code = parseNumber<int>(MemServerError->value())) server().ErrorPopup(*code);
            Clear();
        });
        showNames(true);
        setInvincible(battle().MemInvincible);
    }

    void Open() override {
        Clear();
        MemUserLvTxt->text(GetString(3157), player().Level);
        tabs.choose(0);
        SeleteTap(0);
    }

    void SeleteTap(int page) {
        for (int i = 0; i < MemGroups.size(); ++i) MemGroups[i]->show(i == page);
    }

    // An empty input counts as the text that it shows.
    static std::string shownText(const TextInput& input) {
        return input.value().empty() ? input.object().find<Label>()->text() : input.value();
    }
    Ref<TextInput> input(const Cheat& cheat, const std::string& name) const { return at(cheat.at + "/" + name); }

    // If an input isn't a whole number, nothing happens, and the developer can correct it.
    void press(const Cheat& cheat) {
        Numbers numbers;
        for (auto& name : cheat.inputs) {
            const auto number = parseNumber<int>(shownText(*input(cheat, name)));
            if (!number) return;
            numbers.push_back(*number);
        }
        cheat.run(numbers);
        Clear();
    }

    void Clear() {
        for (auto& cheat : cheats)
            if (!cheat.keepsInputs)
                for (auto& name : cheat.inputs) input(cheat, name)->value({});
        MemServerError->value({});
        MemBattleSpeedTxt->value({});
        maxSpeed->text(battle().MAX_SPEED);
    }

    // Infinite speeds are ignored: no battle would end.
    void BattleSpeedDelegate() {
        const auto speed = parseNumber<float>(shownText(*MemBattleSpeedTxt));
        if (!speed || !std::isfinite(*speed)) return;
        if (*speed > 0) battle().MAX_SPEED = *speed;
        Clear();
    }

    // These switches have the same text in all languages.

    void showNames(bool on) {
        MemName_NotCode = on;
        nameModeText->text(on ? "코드/이름 변경 -> 코드" : "코드/이름 변경 -> 이름");
    }
    void setInvincible(bool on) {
        battle().MemInvincible = on;
        MemInviBtnTxt->text(on ? "무적모드 - ON" : "무적모드 - OFF");
    }
    void setExtraSiegePoints(bool on) {
        MemWarScore = on;
        Cheats::SendEvent(Cheats::siegePoints, on);
        MemWarScoreCheatTxt->text(on ? "요세 포인트(On)" : "요세 포인트(Off)");
        Clear();
    }
};
const WindowClass<CGUICheatManager> known{"CGUICheatManager"};
}
