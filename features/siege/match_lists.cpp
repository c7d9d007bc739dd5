// Smaller popups of the town's sieges: lists, rules, and a choice of what to arrange.
#include "app/sound_manager.h"
#include "data/tables.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "features/social/friend_manager.h"
#include "ui/window_manager.h"

namespace {
// Lists the best players of the season. A button shows a player's soldiers.
class CGUIMatchRankPopup : public INGUIWin {
    Rows<RankBar> MemScroll = at("Body/Scroll");

    static const auto& players() { return sieges().rankings.lists[CMatchData::season].players; }

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [](auto& row, int index) {
            row.set(players()[index]);
            row.object().child("Icon_Home")->onClick([index] { TouchUserInfoBtn(players()[index]); });
        });
    }

    void Open() override { MemScroll.ReSelectData(std::ssize(players())); }

    static void TouchUserInfoBtn(const RankedPlayer& player) {
        friends().SiegeTouchSaveData(
            {.UserPK = player.key, .Name = player.name, .LeaderSoldier_Code = player.leader, .Level = player.level});
        MatchRankingUserInfo(player.key);
    }
};

// Shows what each tier requires, and what it earns. No button opens it.
class CGUIMatchTierClassPopup : public INGUIWin {
    struct Tier : Piece {
        Ref<Picture> icon = at("Texture");
        Ref<Label> name = at("Label_Name"), info = at("Grid/02_Label_Info"), rank = at("Grid/01_Label_Rank");
    };
    Pieces<Tier, 6> MemTiers{at("Body/Grid/0{}_Class"), 1};

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const auto& rows = tables().MemRankList;
        for (std::size_t i = 0; auto& tier : MemTiers) {
            tier.show(i < rows.size());
            if (!tier.shown()) continue;
            const auto& row = rows[i++];
            tier.icon->cell(row.IconNum);
            tier.name->text(row.Name.localized());
            tier.info->text(row.Text1.localized());
            tier.rank->text(row.Text2.localized());
            tier.rank->show(row.Text2.localized() != "null");
        }
    }
};

// Explains the rules of the town's sieges. All texts are in its layout.
class CGUIMatchRule : public INGUIWin {
    void Init() override { closeOn(at("Body/Btn_X")); }
};

// Offers to arrange soldiers or engines. Both are arranged in the same window, so all buttons open that. No button
// opens this popup.
class CGUIMatchTimePopup : public INGUIWin {
    struct Choice : Piece {
        Ref<Object> button = at("BG");
        Ref<Label> label = at("BG/Label");
    };
    Pieces<Choice, 3> MemLevel = at("Body/Grid/{}_Leve");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        for (auto& choice : MemLevel)
            choice.button->onClick([this] {
                windows().OpenWindow("CGUIMatchFormationAttack");
                windows().ClouseWindow(MemClassName);
            });
    }

    void LanguageSetting() override {
        for (int text = 1510; auto& choice : MemLevel) choice.label->showText(text++);
    }
};

// Celebrates that something in the town is ready. A touch closes the popup. At present, nothing opens it.
class CGUIMatchCompletePopup : public INGUIWin {
    Ref<Object> MemEffect = at("IconSet/Effect");

    void Init() override { closeOn(at("Back")); }

    void Open() override {
        MemEffect->show(false);
        FModManager::GetInst().PlaySoundUI(6036);
        MemEffect->show();  // restarts the effect
    }
};

const WindowClass<CGUIMatchRankPopup> ranks{"CGUIMatchRankPopup"};
const WindowClass<CGUIMatchTierClassPopup> tiers{"CGUIMatchTierClassPopup"};
const WindowClass<CGUIMatchRule> siegeRules{"CGUIMatchRule"};
const WindowClass<CGUIMatchTimePopup> choices{"CGUIMatchTimePopup"};
const WindowClass<CGUIMatchCompletePopup> complete{"CGUIMatchCompletePopup"};
}
