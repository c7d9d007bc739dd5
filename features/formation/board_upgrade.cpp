#include "features/formation/board_upgrade.h"

#include "app/define.h"
#include "data/formula.h"
#include "data/string_manager.h"
#include "engine/log.h"
#include "features/formation/board_texts.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/cards.h"

int BoardUpgrade::fill(Common::eFormationTab board, int level, const Words& words) {
    const int own = BoardTexts::levelOf(board);
    const bool last = level >= Constant::MaxBoardLevel;
    MemTitleText->text(BoardTexts::title(board));
    MemHelpText->showText(209 + static_cast<int>(board));

    const auto now = BoardTexts::bonuses(board, own), next = BoardTexts::bonuses(board, own + 1);
    for (std::size_t i = 0; i < now.size(); ++i) {
        Bonus row;
        row.put(at(i == 0 ? "Body/Info_Normal_Text" : fmt::format("Body/Info_Buff_Text{}", i - 1)));
        if (!row) continue;
        row.MemOptionNameText->text(BoardTexts::GetOptionName(now[i].type, words.statNames));
        row.MemOptionValue->text(now[i].value, "%");
        row.MemNextOptionValue->text(last ? "" : next[i].value + "%");
        dim(row.MemNextOptionValue->object(), next[i].value == now[i].value);
    }

    const auto cost = static_cast<int>(CAurelFunction::FunctionA(GetString(434), {double(own)}).value_or(0));
    MemUpgradeCost.set(Price::gold, last ? 0 : cost, last || player().Gold >= cost);
    MemLvCover->show(!last && player().Level <= level);
    MemLvTxt->text(locked() ? "[FF0000]" : "[7FBF55]",
                   last ? GetString(844) : words.levelLabel + std::to_string(level + 1));
    return cost;
}

void CGUIFormationUpgradePpopup::Init(Ref<Object> layout, std::function<void(std::string_view)> clicked) {
    put(std::move(layout));
    MemCloseBtn->onClick([=] { clicked("FormationPopupClose"); });
    MemUpgradeBtn->onClick([=, this] {
        if (locked()) return Click::Ignored;
        clicked("FormationUpgrade");
        return Click::Done;
    });
}

void CGUIFormationUpgradePpopup::OpenPopup(Common::eFormationSlot slot, Common::eFormationTab tab) {
    Memslot = slot;
    show();
    Log::note("the panel shows the upgrade of formation board {}", static_cast<int>(tab));
    DataSetting(tab);
}

void CGUIFormationUpgradePpopup::DataSetting(Common::eFormationTab tab) {
    // The Korean label means "Requirement: player Lv."
    fill(tab, BoardTexts::levelOf(roster().GetFormationTap(Memslot)), {221, "요구 조건 : 플레이어 Lv."});
}
