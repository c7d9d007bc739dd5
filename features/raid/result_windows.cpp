#include "battle/engine/battle_manager.h"
#include "battle/result/versus_result.h"
#include "data/text_marks.h"
#include "engine/tween.h"
#include "features/raid/raid_data_manager.h"

namespace {
// Shows the damage to the beast, whether or not it was beaten. Opened with the damage of this battle.
class RaidResult : public VersusResult {
public:
    RaidResult() : VersusResult({Common::eReturnLobby::GoLobby}) {}

private:
    Ref<Label> MemDamage = at("Ani/Board/Damage/Value"), MemTime = at("Ani/Board/Time/Value"),
               MemTotal = at("Ani/Board/Total/Value");

    void Init() override { setExit("Ani/0Btn_Exit", {Common::eReturnLobby::GoLobby}); }

    void Open(const Value& damage) override {
        constexpr int minutesAndSeconds = 2135;
        constexpr float delay = 0.5f, duration = 1.5f;
        const int dealt = damage.get<int>(0), seconds = static_cast<int>(battle().MemSecond);
        const auto* before = raids().GetMyRankData();
        MemTotal->text((before ? before->DamageValue : 0) + dealt);
        MemTime->text(filled(GetString(minutesAndSeconds), {{"<m>", fmt::format("{:02}", seconds / 60)},
                                                            {"<s>", fmt::format("{:02}", seconds % 60)}}));
        MemDamage->text(0);
        tween(MemDamage->object())
            .value(0, static_cast<float>(dealt), duration,
                   [this](float value) { MemDamage->text(static_cast<int>(value)); })
            .after(delay)
            .then([=, this] { MemDamage->text(dealt); });
    }
};

const WindowClass<RaidResult> won{"CRaidVictory"}, lost{"CRaidLose"};
}
