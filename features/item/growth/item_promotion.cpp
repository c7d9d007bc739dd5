#include "features/item/growth/item_promotion.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "data/text_marks.h"
#include "features/item/inventory/sort_orders.h"
#include "features/item/item_options.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
std::int32_t priceOf(const ItemPtr& item, bool fixed) {
    return item ? ItemGrowth::promotionPrice(*item->BaseItem, fixed) : 0;
}
}

void NGUIItemPromotion::Init() {
    m_MainSlot.onClick(unlessAnimating([this] { choose(0); }));
    for (const bool fixed : {false, true})
        buttons[fixed].onClick(unlessAnimating([this, fixed] { PromotionButton(fixed); }));
}

void NGUIItemPromotion::Open() {
    list.setUp(
        [this](NGUIItemUpgradeSlot& row, const ItemPtr& item) {
            row.SetPromotionData(*item, m_SelectedPK, [this, item] {
                if (!GrowthEffect::isRunning()) ScrollBarBtn(item->ItemPk);
                return Click::Ignored;  // no click sound
            });
        },
        96252);  // text of an empty list: no item is at its highest level
    ReFresh();
}

void NGUIItemPromotion::Close() {
    stopEffect();
    m_SelectedPK = 0;
}

void NGUIItemPromotion::ReFresh() {
    list.listItems([](const CItem& item) { return ItemGrowth::canPromote(*item.BaseItem, item.Level); },
                   Common::CItemSort{});
    choose(0);
}

void NGUIItemPromotion::UpdateInfo() {
    const auto item = ownItems().GetAllItem(m_SelectedPK);
    m_MainSlot.showItem(item.get());
    m_Star->text(gradeBar(item ? item->BaseItem->Grade + 1 : 0));
    keptOption->text(item && item->OptionTwoValue ? filled(GetString(96267), "<o>", optionName(item->OptionTwo))
                                                  : GetString(96259));
    showReady(buttons[false].object(), item != nullptr);
    showReady(buttons[true].object(), item != nullptr, "button_blue");
    for (const bool fixed : {false, true}) {
        const auto price = priceOf(item, fixed);
        buttons[fixed].m_NeedGold.set(Price::gold, price, affordable(price));
    }
    list.redraw();
}

void NGUIItemPromotion::choose(std::int64_t pk) {
    m_SelectedPK = pk;
    UpdateInfo();
}

void NGUIItemPromotion::ScrollBarBtn(std::int64_t pk) { choose(pk == m_SelectedPK ? 0 : pk); }

void NGUIItemPromotion::PromotionButton(bool fixed) {
    const auto item = ownItems().GetAllItem(m_SelectedPK);
    if (!item)
        notice(1062, 1072);  // choose what to work on first
    else if (!affordable(priceOf(item, fixed)))
        navi().PopupOpen(Common::eNaviPopUpType::Glod);
    else
        SendItemUpGrade(m_SelectedPK, fixed);
}

void NGUIItemPromotion::PromotionCompleteAct(std::int64_t itempk) { effect.play(object(), showPromotion(itempk)); }

bool NGUIItemPromotion::stopEffect() {
    m_MatEffect->show(false);
    return effect.end();
}

Routine NGUIItemPromotion::showPromotion(std::int64_t itempk) {
    FModManager::GetInst().PlaySoundEffect(Define::ItemPromotion_DirectSound);
    co_await playToEnd(*m_MatEffect);
    ReFresh();
    if (const auto item = ownItems().GetAllItem(itempk)) {
        FModManager::GetInst().PlaySoundEffect(Define::ItemPromotion_ResultSound);
        windows().OpenWindow("CItemgrowth_UI_Popup_Upgrade", item);
    }
    stopEffect();
}
