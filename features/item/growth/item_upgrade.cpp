#include "features/item/growth/item_upgrade.h"

#include "data/help_tables.h"
#include "ui/window_manager.h"

namespace {
constexpr int promotionTab = 3;  // tabs 0 to 2 strengthen the items of Common::eItemType 0 to 2
const WindowClass<NGUIItemUpgrade> known{"NGUIItemUpgrade"};
}

void NGUIItemUpgrade::Init() {
    tabs.Init({2962, 2963, 2964, 2965}, [this](int tab) {  // weapons, armour, accessories, promotion
        if (!GrowthEffect::isRunning()) SetTabSetting(tab);
    });
    at("TopBar/Btn_Close")->onClick(unlessAnimating([this] { windows().ClouseWindow(MemClassName); }));
    at("Help_Btn")->onClick(unlessAnimating([] {
        windows().OpenWindow("CGUIHelp", Common::eHelpTextType::eItemGrow);
    }));
    m_Strengthen.Init();
    m_Promotion.Init();
}

void NGUIItemUpgrade::Open(const Value& tab) {
    stopEffects();
    SetTabSetting(std::clamp(tab.get(0), 0, promotionTab));
    m_Strengthen.SetSelected(std::exchange(MemReservStrengItemPk, 0));
    m_Promotion.SetSelected(std::exchange(MemReservPromItemPk, 0));
    UpdateInfo();
}

// A hidden window stops its effect, which couldn't finish and would block the back key for the window on top.
void NGUIItemUpgrade::HideWindow(bool hidden) {
    if (hidden) {
        if (stopEffects()) ReconnectRefresh();
        return;
    }
    UpdateInfo();
    if (!showsPromotion()) list.scrollToStart();
}

void NGUIItemUpgrade::Close() {
    m_Strengthen.Close();
    m_Promotion.Close();
}

bool NGUIItemUpgrade::showsPromotion() const { return m_Promotion.shown(); }

void NGUIItemUpgrade::SetTabSetting(int tab) {
    tabs.choose(tab);
    m_Strengthen.show(tab != promotionTab);
    m_Promotion.show(tab == promotionTab);
    showsPromotion() ? m_Promotion.Open() : m_Strengthen.Open(static_cast<Common::eItemType>(tab));
}

void NGUIItemUpgrade::UpdateInfo() { showsPromotion() ? m_Promotion.UpdateInfo() : m_Strengthen.UpdateInfo(); }
void NGUIItemUpgrade::ReconnectRefresh() { showsPromotion() ? m_Promotion.ReFresh() : m_Strengthen.ReFresh(); }

bool NGUIItemUpgrade::stopEffects() {
    const bool strengthenStopped = m_Strengthen.stopEffect();
    return m_Promotion.stopEffect() || strengthenStopped;
}

void NGUIItemUpgrade::CompleteAck(eItemUpgradeTab operation, std::int64_t itempk) {
    const bool promoted = operation == eItemUpgradeTab::Promotion || operation == eItemUpgradeTab::CraftSkillBook;
    if (!MemWin->visible() || promoted != showsPromotion())
        ReconnectRefresh();  // in a hidden panel, the effect would never end
    else if (promoted)
        m_Promotion.PromotionCompleteAct(itempk);
    else
        m_Strengthen.EffectPlay();
}
