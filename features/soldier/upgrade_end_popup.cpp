#include "features/soldier/upgrade_end_popup.h"

#include <cmath>

#include "data/tables.h"
#include "engine/tween.h"
#include "features/soldier/soldier_upgrade.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr auto className = "CNGUISoldierUpreadeEndPopup";
const WindowClass<CNGUISoldierUpreadeEndPopup> known{className};

constexpr float fillSeconds = 1.5f;

std::array<float, 3> statsOf(const CSoldierDataBase& soldier) {
    using Soldiers = CSoldierDataManager;
    const auto& kind = *soldier.MemMercenaryBase;
    return {Soldiers::GetSoldierAttack(kind, soldier.MemLevel, soldier.MemLevel2, false),
            Soldiers::GetSoldierDefence(kind, soldier.MemLevel, soldier.MemLevel2, false),
            Soldiers::GetSoldierMaxHp(kind, soldier.MemLevel, soldier.MemLevel2, false)};
}

std::string roleOf(const MercenaryBase& kind) {
    constexpr int names[] = {1374, 1375, 1377, 1376};  // dealer, tanker, supporter, balance
    const auto type = static_cast<std::size_t>(kind.MemType);
    return type < std::size(names) ? GetString(names[type]) : "";
}

}

CNGUISoldierUpreadeEndPopup* CNGUISoldierUpreadeEndPopup::find() {
    return windows().find<CNGUISoldierUpreadeEndPopup>(className);
}

void CNGUISoldierUpreadeEndPopup::Init() {
    using enum Common::eToolTipArrowType;
    closeOn(at("Body/Button"));
    MemSkills.useTooltip(MemToolTip, {eBottomLeft, eBottomRight, eBottomRight});
}

void CNGUISoldierUpreadeEndPopup::Open() {
    showName();
    MemStars.set(*MemResultData.MemMercenaryBase);
    showPanel();
    UpgradeResultPopup::Open();
}

void CNGUISoldierUpreadeEndPopup::showPanel() {
    for (int i = 0; auto& panel : panels) panel->show(i++ == static_cast<int>(MemPopupType));
    const auto showStep = [this](Pieces<ResultLine, 4>& lines, int before, int after, bool statsCompared) {
        lines[0].set(std::to_string(before), std::to_string(after), after > before);
        showStats(&lines[1], statsCompared);
    };
    const auto &before = MemBeforeData, &after = MemResultData;
    switch (MemPopupType) {
        case ePopupType::Enchant:
            showExp(before.MemExp, before.MemMercenaryBase->MemRank);
            return showStats(enchanted.begin(), true);
        case ePopupType::Combine: MemSkills.set(*after.MemMercenaryBase); return showStats(combined.begin(), false);
        case ePopupType::Awake: return showStep(awakened, before.MemLevel, after.MemLevel, true);
        case ePopupType::Evolution: return showStep(evolved, before.MemLevel, after.MemLevel, true);
        case ePopupType::Trans:
            return showStep(transcended, Growth::enchantCap(after.MemTranscend - (suc == 1)),
                            Growth::enchantCap(after.MemTranscend), false);
    }
}

void CNGUISoldierUpreadeEndPopup::showName() {
    const auto& kind = *MemResultData.MemMercenaryBase;
    MemNameText->text(kind.MemName.localized(), " ", roleOf(kind),
                      MemPopupType == ePopupType::Enchant ? fmt::format(" [+{}]", MemResultData.MemLevel) : "");
}

void CNGUISoldierUpreadeEndPopup::showStats(ResultLine* lines, bool compared) {
    const auto after = statsOf(MemResultData), before = compared ? statsOf(MemBeforeData) : after;
    for (std::size_t i = 0; i < after.size(); ++i)
        if (compared)
            lines[i].set(numberOrEmpty(before[i]), numberOrEmpty(after[i]), after[i] > before[i]);
        else
            lines[i].set(numberOrEmpty(after[i]));
}

void CNGUISoldierUpreadeEndPopup::showExp(std::uint32_t total, std::uint32_t rank) {
    const auto progress = Growth::progressOf(total, rank);
    const bool complete = progress.level >= Growth::enchantCap(MemResultData.MemTranscend);
    MemExpBar->fill(complete ? 1 : progress.share());
    MemExpText->text(complete ? "Max" : fmt::format("{}%", static_cast<int>(progress.share() * 100)));
}

void CNGUISoldierUpreadeEndPopup::slideFinished() {
    UpgradeResultPopup::slideFinished();
    if (MemPopupType == ePopupType::Enchant)
        tween(*MemWin).value(0, 1, fillSeconds, [this](float t) {
            const auto total = std::lerp(double(MemBeforeData.MemExp), double(MemResultData.MemExp), double(t));
            showExp(static_cast<std::uint32_t>(total), MemResultData.MemMercenaryBase->MemRank);
        });
}

void CNGUISoldierUpreadeEndPopup::Close() {
    UpgradeResultPopup::Close();
    if (auto* window = CGUISoldierUpgrade::find(); window && window->MemOpen) {
        window->openTab(window->MemTabState);
        if (MemPopupType == ePopupType::Enchant && !Growth::atEnchantCap(growthOf(MemResultData)))
            window->SetSelectPk_Enchant(MemResultData.MemServerId);
        window->SetBluckPanel(false);
    }
    MemBeforeData = MemResultData = {};
    MemPopupType = ePopupType::Enchant;
}
