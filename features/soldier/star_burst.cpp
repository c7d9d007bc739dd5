#include "features/soldier/star_burst.h"

#include "ui/window_manager.h"

namespace {
struct Look {
    const char* layout;
    int text;
};
// In the order of UpgradeKind
constexpr Look looks[] = {{"hui-enchant-text01", 1037}, {"hui-enchant-text04", 1039}, {"hui-enchant-text02", 1047},
                          {"hui-enchant-text03", 1041}, {"hui-enchant-text05", 1043}, {"hui-enchant-text03", 1617}};
constexpr int failedToTranscend = 2597;
constexpr float burstSeconds = 2.5f;

const Look& lookOf(UpgradeKind type) { return looks[static_cast<int>(type)]; }

const ComponentClass<CGUISoldierEnchantEffect> known{"CGUISoldierEnchantEffect"};
const ComponentClass<CGUISoldierEnchantEffect2> known2{"CGUISoldierEnchantEffect2"};
}

void StarBurst::keepStars(int count) {
    for (int i = std::max(count, 0); i < MemStar.size(); ++i)
        if (MemStar[i]) MemStar[i]->destroy();
    if (MemStarGrid) MemStarGrid->arrange();
}

void StarBurst::showText(UpgradeKind type) { showText(lookOf(type).text); }

void StarBurst::showText(int text) {
    MemText->showText(text);
    MemText2->showText(text);
}

Object* CGUISoldierEnchantEffect::play(UpgradeKind type, int rank, int suc) {
    auto* burst = INGUIWinMgr::GetAnchorObject(lookOf(type).layout, 0);
    if (!burst) return nullptr;
    Ref<CGUISoldierEnchantEffect>(Ref<Object>(burst))->SetEffect(type, rank, suc);
    burst->destroy(burstSeconds);
    return burst;
}

void CGUISoldierEnchantEffect::SetEffect(UpgradeKind type, int rank, int suc) {
    const bool allStars = type == UpgradeKind::awakening || type == UpgradeKind::transcendence;
    keepStars(type == UpgradeKind::enchant ? 0 : allStars ? MemStar.size() : rank);
    if (type == UpgradeKind::transcendence && suc != 1)
        showText(failedToTranscend);
    else
        showText(type);

    MemEffectObj->show(suc != 0);
    MemText->tint(Colour::hex(suc ? 0xFFE29A : 0xB8BCD8));
    MemText2->tint(Colour::hex(suc ? 0xC17400 : 0x565656));  // the layer below, which gives the letters their depth
}

void CGUISoldierEnchantEffect2::SetEffect(UpgradeKind type, int rank, int enchant) {
    keepStars(type == UpgradeKind::enchant ? 0 : type == UpgradeKind::awakening ? MemStar.size() : rank);
    showText(type);
    if (type != UpgradeKind::enchant) return;
    for (const auto& label : {MemText, MemText2}) label->text(enchant >= 1 ? fmt::format("+{}", enchant) : "");
}
