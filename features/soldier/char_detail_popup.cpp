#include "data/tables.h"
#include "features/item/inventory_mngr.h"
#include "features/social/friend_manager.h"
#include "features/social/soldier_board_manager.h"
#include "features/soldier/soldier_pieces.h"
#include "features/soldier/upgrade_open_type.h"
#include "features/soldier/upgrade_panel.h"
#include "net/notice.h"
#include "player/content_open_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
using Common::eItemStat;
using Common::eSoldierUpgradeState;
using Soldiers = CSoldierDataManager;

bool visiting() { return inventory().MemFriend; }

// Shows the details of a soldier in the inventory, with buttons to train, evolve and combine it. It is opened with the
// soldier's key.
class CGUICharDetailPopup : public INGUIWin {
    struct CStatusValue : Piece {
        Ref<Label> Name = at("");
        Ref<Label> Value = at("Value");
        Ref<Label> PlusValue = at("Value_Plus");
    };

    Ref<Picture> MemCharIcon = at("Body/Info/Data/Char_Icon");
    Ref<Label> MemCharName = at("Body/Info/Data/Name");
    Ref<Label> MemCharType = at("Body/Info/Data/Text_JobType");
    StarRow stars = at("Body/Info/Data/Stars");
    Ref<Label> MemCharNowLevel = at("Body/Info/Data/Level");
    Ref<Label> MemCharMaxLevel = at("Body/Info/Data/LevelMax");
    Ref<Picture> MemCharExpBar = at("Body/Info/Data/EXP_BG01/Bar");
    Ref<Label> MemCharExp = at("Body/Info/Data/EXP_BG01/Text_Value");
    Ref<Label> MemCharExpPer = at("Body/Info/Data/EXP_BG01/Text_Percent");
    Pieces<CStatusValue, 11> MemStatus = at("Body/Info/Data/Grid_Data1/{}_Info");
    SkillRow MemSkills = at("Body/Info/Skill");
    Ref<Picture> MemLvTex = at("Body/Growth/Btn_Growth_1/Textures_Img");
    Ref<Label> MemLvTxt = at("Body/Growth/Btn_Growth_1/Label");
    Ref<Object> MemCoverGrowth = at("Body/Growth/Cover");
    Ref<Object> MemBoardBtn = at("Body/Btn_Board");

    std::int64_t MemSoldierPK = 0;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemBoardBtn->onClick([this] {
            if (const auto shown = soldier()) board().requestBoard(*shown->MemMercenaryBase);
        });
        bindUpgrade("Body/Growth/Btn_Growth_1", &CGUICharDetailPopup::levelUp);
        bindUpgrade("Body/Growth/Btn_Growth_2", &CGUICharDetailPopup::evolve);
        bindUpgrade("Body/Growth/Btn_Growth_3", &CGUICharDetailPopup::combine);
    }

    void bindUpgrade(std::string_view button, Click (CGUICharDetailPopup::*operation)(const CSoldierDataBase&)) {
        at(button)->onClick([=, this] {
            const auto own = visiting() ? nullptr : soldier();
            return own ? (this->*operation)(*own) : Click::Ignored;
        });
    }

    void Open() override {
        MemSoldierPK = MemParamData.get(std::int64_t{});
        MemCoverGrowth->show(visiting());
        MemBoardBtn->show(!visiting() &&
                          CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::SoldierBoard));
        const auto shown = soldier();
        if (!shown) return;
        const auto& kind = *shown->MemMercenaryBase;

        MemCharIcon->cell(kind.MemTexture);
        MemCharName->text(kind.MemName.localized());
        MemCharType->text(COtherConverter::GetFormationName(kind.MemType),
                          shown->MemLevel > 0 ? fmt::format(" [+{}]", shown->MemLevel) : "");
        stars.set(kind);
        const bool atCap = shown->MemLevel == Growth::enchantCap(shown->MemTranscend);
        MemLvTex->cell(atCap ? 257 : 254);
        MemLvTxt->showText(atCap ? 3151 : 3148);  // "Transcend", "Train"
        MemSkills.set(kind);
        dimButtons(*shown);
        showLevel(*shown);
        showStats(*shown);
    }

    // Dims the buttons that can't be used now. A tap on a dimmed button still tells the player why.
    void dimButtons(const CSoldierDataBase& soldier) {
        const auto state = growthOf(soldier);
        const int left = Growth::enchantCap(state.transcend) - state.enchant;
        const bool levelsUp = left > 0 || (left == 0 && state.transcend < Growth::maxTranscends),
                   combines = Growth::mayCombine(*state.kind) && !Soldiers::GetInst().LeaderYtoN(MemSoldierPK);
        for (int button = 0; bool possible : {levelsUp, Growth::mayEvolve(state), combines})
            dim(*at(fmt::format("Body/Growth/Btn_Growth_{}", ++button)), !possible && !visiting());
    }

    SoldierPtr soldier() const {
        if (!visiting()) return Soldiers::GetInst().FindSoldierPKData(MemSoldierPK);
        return friends().soldier(MemSoldierPK);
    }

    void showLevel(const CSoldierDataBase& soldier) {
        const int cap = visiting() ? Growth::enchantCap(soldier.MemTranscend)
                                   : Growth::levelCap(player().Level, soldier.MemTranscend);
        MemCharNowLevel->text("Lv.", soldier.MemLevel2, "/");
        MemCharMaxLevel->text(cap);

        const auto* level = tables().GetMerLvData(soldier.MemLevel2);
        if (!level || !level->MemExp || soldier.MemLevel2 >= cap) {
            MemCharExp->text("Max");
            MemCharExpPer->text("");
            MemCharExpBar->fill(1);
            return;
        }
        const auto levelStart = level->MemTotalExp - level->MemExp;
        const auto expInLevel = soldier.MemExp2 > levelStart ? soldier.MemExp2 - levelStart : 0;
        const float share = static_cast<float>(expInLevel) / static_cast<float>(level->MemExp);
        MemCharExp->text(expInLevel, " / ", level->MemExp);
        MemCharExpPer->text(std::lround(share * 100), "%");
        MemCharExpBar->fill(std::min(share, 1.f));
    }

    void showStats(const CSoldierDataBase& soldier) {
        using enum eItemStat;
        const auto& kind = *soldier.MemMercenaryBase;
        const auto sums = visiting() ? CItemInventoryDataMgr::FriendSoliderEquipItemStatValue(MemSoldierPK)
                                     : ownItems().SoliderEquipItemStatValue(MemSoldierPK);
        const auto bonus = [&](eItemStat stat) { return sums[static_cast<int>(stat)]; };
        const auto hundredths = [](std::uint32_t value) { return static_cast<float>(value) / 100; };
        const float attack = Soldiers::GetSoldierAttack(kind, soldier.MemLevel, soldier.MemLevel2, false),
                    defence = Soldiers::GetSoldierDefence(kind, soldier.MemLevel, soldier.MemLevel2, false),
                    hp = Soldiers::GetSoldierMaxHp(kind, soldier.MemLevel, soldier.MemLevel2, false);

        const struct {
            int name;
            std::string value;
            float plus;
            const char* unit = "";
        } rows[] = {
            {1705, numberOrEmpty(attack), bonus(eAttack) + attack * bonus(eAttackPer) * 0.01f},
            {1706, numberOrEmpty(defence), bonus(eDefance) + defence * bonus(eDefancePer) * 0.01f},
            {1707, numberOrEmpty(hp), bonus(eHeath) + hp * bonus(eHeathPer) * 0.01f},
            {4073, std::to_string(kind.MemAttackSpeed), bonus(eAttackSpeed)},
            {1708, fmt::format("{:.7g}", hundredths(kind.MemCriticalPercent)), bonus(eCritical), "%"},
            {4076, std::to_string(kind.MemCritical / 100), bonus(eCriticaldamage), "%"},
            {4071, std::to_string(kind.MemWeakPercent / 100), bonus(eWeakPer), "%"},
            {4072, std::to_string(kind.MemWeakDamage / 100), bonus(eWearkDamage), "%"},
            {1709, numberOrEmpty(hundredths(kind.MemEvasion)), bonus(eFlee)},
            {1710, numberOrEmpty(hundredths(kind.MemHit)), bonus(eAccuracy)},
            {1711, fmt::format("{:.7g}", hundredths(kind.MemCountAttack)), bonus(eCounter), "%"},
        };
        for (int i = 0; auto& row : rows) {
            auto& line = MemStatus[i++];
            line.Name->showText(row.name);
            line.Name->fontSize(19);
            line.Value->text(row.value, row.unit);
            line.PlusValue->text(row.plus > 0 ? "+" + numberOrEmpty(row.plus) + row.unit : "");
        }
    }

    Click levelUp(const CSoldierDataBase& soldier) {
        const int cap = Growth::enchantCap(soldier.MemTranscend);
        if (soldier.MemLevel < cap) return upgrade(eSoldierUpgradeState::Reinforcement);
        if (soldier.MemLevel > cap) return refuse(1696);                         // above its cap
        if (soldier.MemTranscend == Growth::maxTranscends) return refuse(2528);  // fully transcended
        return upgrade(eSoldierUpgradeState::Transcendence);
    }

    Click evolve(const CSoldierDataBase& soldier) {
        const auto& kind = *soldier.MemMercenaryBase;
        if (kind.MemRank == kind.MemMaxRank) return refuse(3152, Click::Ignored);  // it already has all its stars
        if (Growth::isFodder(kind)) return refuse(2960, Click::Ignored);
        if (kind.MemRank >= Growth::awakenRank) return refuse(3152);
        if (soldier.MemLevel < Growth::baseEnchantCap) return refuse(1692);  // not yet +30
        return upgrade(eSoldierUpgradeState::Evolution);
    }

    Click combine(const CSoldierDataBase& soldier) {
        const auto& roster = Soldiers::GetInst();
        if (Growth::isFodder(*soldier.MemMercenaryBase)) return refuse(2959, Click::Ignored);
        if (roster.LeaderYtoN(MemSoldierPK)) return refuse(921, Click::Ignored);
        if (std::ranges::count(roster.CheckDefencePKCheck(MemSoldierPK), true)) return refuse(3153, Click::Ignored);
        if (soldier.MemMercenaryBase->MemRank != Growth::combineRank) return refuse(2958);
        return upgrade(eSoldierUpgradeState::Combine);
    }

    static Click refuse(int why, Click sound = Click::Done) {
        notice(1335, why);
        return sound;
    }

    Click upgrade(eSoldierUpgradeState tab) {
        windows().OpenWindow("CGUISoldierUpgrade", CSoldierUpgradeOpenType{MemSoldierPK, tab});
        windows().ClouseWindow("CUILobbyMenuPopupUI");
        windows().ClouseWindow(MemClassName);
        return Click::Done;
    }
};

const WindowClass<CGUICharDetailPopup> known{"CGUICharDetailPopup"};
}
