#include "player/player_manager.h"
#include "ui/price.h"
#include "ui/window.h"

namespace {
// Shows honor and four currencies that the lobby has no room for, with the amounts at the time of opening.
class CGUILobby_money_popup : public INGUIWin {
    static constexpr struct {
        int icon;
        std::int32_t CPlayerData::*amount;
    } currencies[] = {{Price::honor, &CPlayerData::Honor},
                      {Price::trophies, &CPlayerData::WarfareTrophy},
                      {Price::arenaMedals, &CPlayerData::ArenaPoint},
                      {Price::aurelLight, &CPlayerData::AurelLight},
                      {Price::tickets, &CPlayerData::DG_Ticket}};

    Pieces<Ref<Picture>, 5> MemIcons = at("=texture{}");
    Pieces<Ref<Label>, 5> MemAmounts{at("=label{}"), 1};

    void Init() override {
        for (int i = 0; i < MemIcons.size(); ++i) MemIcons[i]->cell(currencies[i].icon);
        closeOn(at("back"));
    }

    void Open() override {
        for (int i = 0; i < MemAmounts.size(); ++i) MemAmounts[i]->text(grouped(player().*currencies[i].amount));
    }
};

const WindowClass<CGUILobby_money_popup> known{"CGUILobby_money_popup"};
}
