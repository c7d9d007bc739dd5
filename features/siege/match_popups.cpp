// The popups of the town's sieges that show another player, or one of the player's own engines.
#include "data/tables.h"
#include "data/text_marks.h"
#include "features/formation/board_texts.h"
#include "features/siege/town_engines.h"
#include "player/town_unit_manager.h"
#include "ui/window_manager.h"

namespace {
// "include town_siege_team": a town's owner, up to five soldiers, and four engines.
struct MatchTeam : Piece {
    MatchTeam(Ref<Object> object) { put(std::move(object)); }

    Ref<Label> MemName = at("Name/Name_Text");
    PlayerTeam MemSoldier = at("Char");
    TownEngines MemUnit = at("Siege");

    void set(const CMatchDataAll& town, const MatchEngines& engines) {
        MemName->text(playerTitle(town.DuelUserData.PlayerLevel, town.DuelUserData.PlayerName));
        MemSoldier.set(town.DuelUserData.DuelUserSoldier);
        MemUnit.set(engines, [](auto& unit) { windows().OpenWindow("CGUIDuelUnitInfoPopup", unit); });
    }
};

// Shows five lines of information, and a button that leads to a siege.
class BeforeSiege : public INGUIWin {
protected:
    using Lines = std::array<std::pair<int, std::string>, 5>;

    void set(const Lines& lines) {
        for (int i = 0; auto& [caption, value] : lines) {
            MemInfo[i].caption->text(GetString(caption));
            MemInfo[i++].value->text(value);
        }
    }
    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Button_Attack")->onClick([this] {
            windows().OpenWindow("CGUIMatchFormationAttack");
            windows().ClouseWindow(MemClassName);
        });
    }

private:
    struct Line : Piece {
        Ref<Label> caption = at("Caption"), value = at("Label");
    };
    Pieces<Line, 5> MemInfo = at("Body/UserInfo/Grid_Info/{}_Info");
};

// Shows the opponent. No button opens it.
class CGUIMatchDuelInfo : public BeforeSiege {
    MatchTeam MemTeam = at("Body");

    void Init() override {
        BeforeSiege::Init();
        closeOn(at("Body/Button_Re"));  // back to the town's window, where the player can search again
    }

    void Open() override {
        const auto& town = sieges().GetDefensePlayerData();
        const auto& owner = town.DuelUserData;
        MemTeam.set(town, town.DEF_DuelUserUnit);
        set({{{1758, std::to_string(owner.PlayerLevel)},
              {1545, BoardTexts::title(static_cast<Common::eFormationTab>(owner.FormationTap), owner.FormationLevel)},
              {1546, std::to_string(owner.PlayerRank)},
              {1759, grouped(town.Score)},
              {1551, fmt::format("+{} / -{}", town.WinPoint, town.LossPoin)}}});
    }
};

// Shows one of the player's own engines. Opened with its code.
class CGUIUnitInfoPopup : public BeforeSiege {
    ItemCard MemUnit = at("Body/Unit");
    Ref<Label> MemName = at("Body/Name_Text");

    void Open() override {
        const auto unit = CTownUnitManager::GetInst().GetTownUnitData(MemParamData.get(std::uint32_t{}));
        const auto* kind = tables().GetMercenaryData(unit.UnitID);
        if (!kind) return;
        const auto state = tables().GetTownUnitState(unit.UnitID, unit.Enchant);
        MemUnit.set(Reward::soldier(unit.UnitID), unit.Enchant);
        MemName->text(kind->MemName.localized());
        set({{{246, fmt::format("+{} / {}", unit.Enchant, kind->MemEnchantMax)},
              {96446, fmt::format("{} / {}", kind->MemRank, kind->MemMaxRank)},
              {510, grouped(state.UnitAtt)},
              {511, grouped(state.UnitDef)},
              {512, grouped(state.UnitHP)}}});
    }
};

// Shows the other player in a past siege. Opened with the index of the record.
template <int title>
class RecordUser : public INGUIWin {
    Ref<Label> MemTitle = at("Body/Title/Name_Text");
    MatchTeam MemTeam = at("Body");

    void Init() override {
        closeOn(at("Body/Btn_Close"));
        closeOn(at("Body/Btn_Ok"));
    }
    void LanguageSetting() override { MemTitle->showText(title); }

    void Open() override {
        const auto index = static_cast<std::size_t>(MemParamData.get(0));
        if (index >= sieges().MemRecordData.size()) return;
        const auto& siege = sieges().MemRecordData[index];
        const bool otherAttacked = siege.battletype == 1;
        MemTeam.set(siege.MatchData,
                    otherAttacked ? siege.MatchData.ATK_DuelUserUnit : siege.MatchData.DEF_DuelUserUnit);
    }
};

const WindowClass<CGUIMatchDuelInfo> duelInfo{"CGUIMatchDuelInfo"};
const WindowClass<CGUIUnitInfoPopup> ownUnit{"CGUIUnitInfoPopup"};
// Of these popups for past sieges, the game opens only the first.
const WindowClass<RecordUser<329>> recordInfo{"CGUIMatchRecordInfoPopup"}, attacked{"CGUIMatchAttUserInfoPopup"};
const WindowClass<RecordUser<479>> defended{"CGUIMatchDefUserInfoPopup"};
}
