#include "features/event/roulette.h"

#include "app/sound_manager.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/random.h"
#include "features/event/requests.h"
#include "features/quest/event_manager.h"
#include "net/notice.h"
#include "ui/exit_manager.h"
#include "ui/get_item_popup.h"
#include "ui/reward.h"
#include "ui/window_manager.h"

namespace {
constexpr int sectorCount = 11;
constexpr float sectorAngle = 32.72f;         // degrees
constexpr float fastest = 250, slowest = 30;  // degrees per second
constexpr float slowdownAngle = 2 * 360;      // degrees over which the wheel would slow down from `fastest` to 0
constexpr int tickSound = 6052, fanfareSound = 6012;

const CEventRoultteType& counters() { return events().MemEventRoultte; }

// The object's angle in degrees, anticlockwise, from -180 to 180.
float angleOf(const Object& object) { return glm::degrees(glm::roll(object.turn())); }

std::string amountOf(const CMailRewardData& reward) {
    enum { keys = 1, gold, honor, crystals, item = 7 };
    switch (reward.Type) {
        case keys:
        case honor:
        case crystals: return "x" + grouped(reward.TypeValue);
        case gold: return grouped(reward.TypeValue);
        case item: return "x" + grouped(reward.ItemCount);
        default: return "x1";
    }
}

// Attached to the wheel: each peg that passes pushes the pointer aside, which then springs back.
class CRouletteArrowDir : public Component {
    int prev = 0;

    void update() override {
        auto* MemArr = object().parent()->child("Arrow");
        if (!MemArr) return;
        const float position = (std::fmod(angleOf(object()) + 360, 360.f) + 8) / sectorAngle;
        const float fraction = position - std::floor(position);
        MemArr->turn(fraction > 0.45f && fraction <= 0.95f ? (0.95f - fraction) / 1.28f * 100
                                                           : angleOf(*MemArr) * std::max(1 - 10 * Clock::dt(), 0.f));
        if (const int now = static_cast<int>(position) % sectorCount; std::exchange(prev, now) != now)
            FModManager::GetInst().PlaySoundUI(tickSound);
    }
};
const ComponentClass<CRouletteArrowDir> pointer{"CRouletteArrowDir"};
const WindowClass<CGUIEventUI_Roulette> known{CGUIEventUI_Roulette::className};
}

void CGUIEventUI_Roulette::Init() {
    closeOn(at("Body/Btn_X"));
    at("Body/Btn_Help")->onClick(opens("CGUIHelp", Common::eHelpTextType::e21));
    at("Body/Roulette_Btn/Button")->onClick(BtnDelegate);
    for (auto& row : tables().GetRouletteRewardData())
        if (const auto* reward = tables().GetMailRewardData(row.RewardCode)) {
            const auto slot = fmt::format("Body/Roulette/Reward/Reward_{:02}/", row.Index);
            Ref<Picture>(at(slot + "Texture"))->cell(reward->IconNumber);
            Ref<Label>(at(slot + "Label"))->text(amountOf(*reward));
        }
    Ref<Picture>(at("Body/Roulette_Btn/Button/Texture_Icon"))->cell(tables().GetRouletteInfo().IconNum);
    Ref<Label>(at("Body/Roulette_Btn/Button/Texture_Icon/Label"))->text("-", tables().GetRouletteInfo().MinusCount);
}

void CGUIEventUI_Roulette::Open() {
    showCounters();
    resetAngles();
    showSpin(MemMaxSpeed > 0);  // true if the connection broke during a spin, whose prize hasn't been shown yet
}

void CGUIEventUI_Roulette::Close() { CExitManager::GetInst().SetCloseFlag(false); }

void CGUIEventUI_Roulette::showCounters() {
    const int spins = tables().GetRouletteInfo().MaxValue;
    MemPoints->text(counters().count);
    MemSpinsLeft->text("[FFF5E6]", spins - counters().BuyCnt, "[DF8042]/", spins);
    const bool ready = MemMaxSpeed <= 0 && events().CheckEventRoulette();
    MemSpinButton->name(ready ? "button_gold" : "button_plain");
}

void CGUIEventUI_Roulette::showSpin(bool on) {
    MemIdleEfc->show(!on);
    MemSpinEfc->show(on);
    MemSpinLock->show(on);
    CExitManager::GetInst().SetCloseFlag(on);
}

void CGUIEventUI_Roulette::resetAngles() {
    MemRouletteFan->turn(0);
    MemRouletteArrow->turn(0);
}

void CGUIEventUI_Roulette::BtnDelegate() {
    const auto wheel = tables().GetRouletteInfo();
    if (counters().BuyCnt >= wheel.MaxValue)
        notice(1843, 1846, 1844);  // no spins left today; checked first, since more points wouldn't help
    else if (counters().count < wheel.MinusCount)
        notice(1843, 1845, 1844);  // too few points
    else
        SendRollete();
}

void CGUIEventUI_Roulette::SelectPosition(int slot) {
    MemRewardIdx = slot;
    MemMaxSpeed = fastest;
    // The constants make up for the angle over which the wheel slows down. It stops somewhere within the slot's sector.
    MemRand = static_cast<float>(slot) + Random::real(-1.4f, -0.85f) - 1.8f;
    MemRotZ = 0;
    MemSpinEfcAni->speed(1);
    showSpin(true);
}

// The wheel stays at the prize until the prize's popup is closed.
void CGUIEventUI_Roulette::Update() {
    showCounters();  // every frame, since midnight brings new spins
    if (MemMaxSpeed > 0) turn();
    const bool popup = windows().isOpen("CNGUIGetItemPopup");
    if (MemPopupOpen == Prize::asked && popup) MemPopupOpen = Prize::shown;
    if (MemPopupOpen == Prize::shown && !popup) {
        MemPopupOpen = Prize::none;
        resetAngles();
    }
}

// The speed falls with the angle turned. Even a long frame doesn't turn the wheel past its stop.
void CGUIEventUI_Roulette::turn() {
    const float speed = MemMaxSpeed * (1 - (MemRand * sectorAngle - MemRotZ) / slowdownAngle);
    if (speed <= slowest) return EndRoulette();
    MemSpinEfcAni->speed(speed / 200);
    const float stop = MemRand * sectorAngle - slowdownAngle * (1 - slowest / fastest) - 0.1f;
    MemRotZ = std::max(MemRotZ - speed * Clock::dt(), stop);
    MemRouletteFan->turn(MemRotZ);
}

void CGUIEventUI_Roulette::EndRoulette() {
    const auto* row = tables().GetRouletteRewardData().first([&](auto& one) { return one.Index == MemRewardIdx + 1; });
    const auto prize = row ? Reward::mail(row->RewardCode) : Reward{0};
    MemMaxSpeed = 0;
    MemPopupOpen = Prize::asked;
    FModManager::GetInst().PlaySoundUI(fanfareSound);
    CNGUIGetItemPopup::showGift({prize.icon, GetString(1896) + prize.name + GetString(1827)});
    showSpin(false);
}
