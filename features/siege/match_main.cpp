#include <cmath>

#include "data/tables.h"
#include "data/text_marks.h"
#include "features/formation/board_texts.h"
#include "features/siege/requests.h"
#include "features/siege/town_engines.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
using Common::eFormationSlot::TownDef1Wave;

// The main window of "the town's sieges": the windows in the guild's town from which the player can start the same
// sieges as from the siege's lobby (CGUISiegeUI_Ready). It shows the player's defence, the attacks left, and the
// opponent found by a search. At present, the search only shows a notice.
class CGUIMatchMain : public INGUIWin {
    static constexpr int searchPrice = 100;  // gold
    static constexpr int skipPrice = 5;      // crystals, to attack again without waiting
    using Soldiers = Pieces<ItemCard, 5>;

    Ref<Object> MemNewRecord = at("LeftBG/Btn/Btn_BattleList/New");
    Ref<Label> MemFormationType = at("LeftBG/Char_Formation/Formation_Text");
    Soldiers MemMySoldier = at("LeftBG/Char_Formation/Char_1/Char_Icon{}");
    Soldiers MemSecondWave = at("LeftBG/Char_Formation/Char_2/Char_Icon{}");  // locked: there is no second wave yet
    TownEngines MemMyUnit = at("LeftBG/Char_Formation/Siege");
    Ref<Object> MemFormationBtn = at("LeftBG/Btn/Btn_Formation");

    Ref<Label> MemCount = at("RightBG/Name/Number_Text"), MemBuff = at("RightBG/Name/Text2");
    Ref<Object> MemSerchPanel = at("RightBG/UserSerch"), MemSerchBtn = at("RightBG/UserSerch/Sprite");
    Ref<Label> MemSerchGold = at("RightBG/UserSerch/Gold_Text");
    Ref<Object> MemUserPanel = at("RightBG/Battle_User"), MemAttackBtn = at("RightBG/Battle_User/Btn");
    Ref<Label> MemUserName = at("RightBG/Battle_User/Name_Text");
    Ref<Label> MemUserScore = at("RightBG/Battle_User/Castle/Lv"), MemWinPoint = at("RightBG/Battle_User/Gold/Lv");
    PlayerTeam MemUserSoldier = at("RightBG/Battle_User/Char_1");
    TownEngines MemUserUnit = at("RightBG/Battle_User/Siege");
    Ref<Label> MemSerchTime = at("RightBG/Battle_User/Btn/Time/Label");
    Ref<Object> MemCover = at("RightBG/Battle_User/Btn/Cover");
    Ref<Object> MemReSerchBtn = at("RightBG/Btn_Re"), MemTimeInitBtn = at("RightBG/Btn_TimeRe");
    Ref<Label> MemReSerchGold = at("RightBG/Btn_Re/Gold_Text");
    Ref<Object> MemReTime = at("RightBG/ReTime");
    Ref<Label> MemReTimeTxt = at("RightBG/ReTime/Time_Text");

    void Init() override {
        button(at("TopBar/Btn_Close"), [this] { windows().ClouseWindow(MemClassName); });
        button(at("LeftBG/DeTitle/Button"), opens("CGUIMatchRule"));
        button(at("LeftBG/Btn/Btn_BattleList"), [] { SendMatchingRecord(); });
        button(MemFormationBtn, opens("CGUIMatchFormationAttack"), eQuestNaviType::Siege_Defence);
        button(
            MemSerchBtn, [this] { search(); }, eQuestNaviType::Siege, eQuestNaviType::Siege_Attack);
        button(MemReSerchBtn, [this] { search(); });
        button(
            MemAttackBtn, [this] { attack(); }, eQuestNaviType::Siege_Attack);
        button(MemTimeInitBtn, [] { askToSkipCooldown(); });
    }

    // A tap on a button ends a quest's guidance, unless the quest leads on from this button.
    void button(const Ref<Object>& object, const OnClick& act, eQuestNaviType quest = eQuestNaviType::NONE,
                eQuestNaviType otherQuest = eQuestNaviType::NONE) {
        object->onClick([=](Object& from) {
            const auto current = navi().m_QuestNaviType;
            if (current != quest && current != otherQuest) navi().QuestNaviClear();
            return act(from);
        });
    }

    void LanguageSetting() override { Ref<Label>(at("TopBar/NameTex/Text"))->showText(450); }

    void Open() override {
        HideWindow(false);
        if (std::exchange(navi().m_MatchNaviFail, false)) {
            notice(790, 799, 707);  // there is no siege to which the quest could lead
            navi().QuestNaviClear();
        }
        if (questLeadsTo(eQuestNaviType::Siege_Defence)) navi().SetQuestNaviOn(*MemFormationBtn);
    }

    void HideWindow(bool hidden) override {
        if (hidden) return;
        setTownDefence();  // the siege's team may have changed
        StringDataSetting();
        RightSoldierSetting();
        sieges().SerchTime == DateTime() ? SelectSerchPanel() : SelectMatchUserPanel();
        Update();
    }

    void Update() override {
        auto& siege = sieges();
        const auto now = serverNow();
        MemNewRecord->show(siege.ChackRecord);
        MemCount->text(attacksLeft(), "/", attacks());
        const bool onCooldown = siege.ReAttTime > now;
        if (!onCooldown) siege.ReAttTime = {};
        MemReTime->show(onCooldown);
        MemCover->show(onCooldown);
        MemTimeInitBtn->show(onCooldown && privilege(Common::eVipContents::eSigeCoolTimeInitCount));
        if (onCooldown) MemReTimeTxt->text(COtherConverter::WaitTimetoString(siege.ReAttTime));
        if (siege.SerchTime >= now) {
            MemSerchTime->text(COtherConverter::WarTimetoString(siege.SerchTime));
        } else if (siege.SerchTime != DateTime()) {
            siege.SerchTime = {};
            if (!questLeadsTo(eQuestNaviType::Siege_Defence)) navi().QuestNaviClear();
            SelectSerchPanel();
        }
    }

    static int privilege(Common::eVipContents content) {
        const auto row = tables().GetVipOtherData(content);
        return row ? row->Value : 0;
    }
    static int attacks() { return privilege(Common::eVipContents::eSigeCount); }
    static int attacksLeft() { return attacks() - sieges().MatchAttCount; }

    static bool questLeadsTo(eQuestNaviType quest) { return navi().m_QuestNaviOn && navi().m_QuestNaviType == quest; }
    static void hintAt(const Ref<Object>& button) {
        if (questLeadsTo(eQuestNaviType::Siege) || questLeadsTo(eQuestNaviType::Siege_Attack))
            navi().SetQuestNaviOn(*button);
    }

    void StringDataSetting() {
        const int cheers = sieges().MatchBuffCount;
        const double morale = std::round(std::pow(1.2f, cheers) * 100) - 100;
        MemBuff->text(GetString(500), GetString(501), static_cast<int>(morale), GetString(502), GetString(503),
                      GetString(504), cheers, GetString(505));
    }

    // The soldiers and engines that defend the town while the player is away
    void RightSoldierSetting() {
        MemFormationType->text(BoardTexts::title(roster().GetFormationTap(TownDef1Wave)));
        for (auto& card : MemMySoldier) card.setEmpty();
        for (auto& card : MemSecondWave) {
            card.setLocked();
            card.icon->object().scale(1);  // a face is scaled to fill its place, a lock isn't
        }
        for (int filled = 0; const auto key : roster().GetFormation(TownDef1Wave)) {
            const auto soldier = key ? roster().FindSoldierPKData(key) : nullptr;
            if (!soldier || filled == MemMySoldier.size()) continue;
            auto& card = MemMySoldier[filled++];
            card.set(Reward::soldier(soldier->MemMercenaryBase->MemCode), soldier->MemLevel);
            card.amount->text(GetString(1632), soldier->MemLevel2);  // "Lv."
        }
        MatchEngines engines;
        auto& town = CTownUnitManager::GetInst();
        for (int place = 0; auto& number : town.GetDefUnitSlot) {
            const auto unit = town.GetDefUnitData(number);
            if (!unit.UnitID) number = 0;  // the player doesn't have this engine
            engines[place] = {static_cast<std::int32_t>(unit.UnitID), unit.Enchant, place};
            ++place;
        }
        MemMyUnit.set(engines, [](auto& unit) {
            windows().OpenWindow("CGUIUnitInfoPopup", static_cast<std::uint32_t>(unit.UnitCode));
        });
    }

    void SelectSerchPanel() {
        MemUserPanel->show(false);
        MemReSerchBtn->show(false);
        MemSerchPanel->show();
        MemSerchGold->text(searchPrice);
        hintAt(MemSerchBtn);
    }

    void SelectMatchUserPanel() {
        const auto& town = sieges().GetDefensePlayerData();
        MemSerchPanel->show(false);
        MemUserPanel->show();
        MemReSerchBtn->show();
        MemReSerchGold->text(searchPrice);
        MemUserName->text(playerTitle(town.DuelUserData.PlayerLevel, town.DuelUserData.PlayerName));
        MemUserScore->text(town.Score);
        MemWinPoint->text("+", town.WinPoint);
        MemUserSoldier.set(town.DuelUserData.DuelUserSoldier);
        MemUserUnit.set(town.DEF_DuelUserUnit, [](auto& unit) { windows().OpenWindow("CGUIDuelUnitInfoPopup", unit); });
        hintAt(MemAttackBtn);
    }

    static bool checkDefence() {
        if (roster().GetFormationCount(TownDef1Wave)) return true;
        notice(942, 943);  // nobody defends the town
        navi().QuestNaviClear();
        return false;
    }

    void search() {
        if (!checkDefence()) return;
        if (player().Gold < searchPrice) {
            navi().PopupOpen(Common::eNaviPopUpType::Glod);
            return navi().QuestNaviClear();
        }
        SerchMatching();
        hintAt(MemAttackBtn);
    }

    void attack() {
        if (MemCover->shown()) {
            if (MemTimeInitBtn->shown()) askToSkipCooldown();
            return;
        }
        if (checkDefence() && attacksLeft() >= 0) windows().OpenWindow("CGUIMatchFormationAttack");
    }

    static void askToSkipCooldown() { question(854, GetString(987), 836, TimeInitServerSend); }
    static void TimeInitServerSend() {
        if (player().Cash() < skipPrice)
            navi().PopupOpen(Common::eNaviPopUpType::Cash);
        else
            MatchingTimeInit();
    }
};

const WindowClass<CGUIMatchMain> townSieges{"CGUIMatchMain"};
}
