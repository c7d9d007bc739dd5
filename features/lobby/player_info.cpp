#include "features/lobby/player_info.h"

#include "app/time_manager.h"
#include "data/tables.h"
#include "engine/literal.h"
#include "features/lobby/lobby_button.h"
#include "ui/other_converter.h"

void PlayerInfo::Init() {
    at("ResetTime")->onClick(WindowLink{"CGUIHelp", Common::eHelpTextType::eRsettime}.handler());
}

void PlayerInfo::Update() {
    MemLevel->text(player().Level);
    MemName->text(literal(player().Nick));
    const double need = tables().GetPlayerExpData(player().Level);
    const double total = tables().GetTotalLowPlayerExpData(player().Level);
    MemExpBar->fill(need > 0 ? static_cast<float>((player().Exp + need - total) / need) : 0);

    auto& reset = player().MemOneDayInitTime;
    if (reset < serverNow()) reset += std::chrono::days(1);
    MemResetTime->text(COtherConverter::ProtectTimetoString(reset));
}
