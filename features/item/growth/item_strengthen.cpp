#include "features/item/growth/item_strengthen.h"

#include "app/define.h"
#include "app/sound_manager.h"
#include "engine/clock.h"
#include "features/item/inventory/sort_orders.h"
#include "features/item/requests.h"
#include "features/quest/event_manager.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr int highestLevel = StrengthenResult::highestLevel;

void showNotice(int text, OnClick then = {}) { notice(1054, text, 836, std::move(then)); }
}

void NGUIItemStrengthen::Init() {
    for (int i = 0; i < m_StrengthenSlot.size(); ++i)
        m_StrengthenSlot[i].onClick(unlessAnimating([this, i] { IconBtn(i); }));
    at("Button")->onClick(unlessAnimating([this] { StrengthenButton(); }));
}

void NGUIItemStrengthen::Open(Common::eItemType type) {
    constexpr int captions[] = {3029, 3031, 3033};  // "Strengthen weapon", armour, accessory
    listedType = type;
    m_NeedBtnText->showText(captions[static_cast<int>(type)]);
    list.setUp(
        [this](NGUIItemUpgradeSlot& row, const ItemPtr& item) {
            row.SetStrengthenData(item, m_SelectedPK, unlessAnimating([this, item] { ScrollBarBtn(*item); }));
        },
        96251);  // text of an empty list: there is no such equipment
    ReFresh();
}

void NGUIItemStrengthen::Close() {
    stopEffect();
    m_SelectedPK = {};
}

void NGUIItemStrengthen::ReFresh() {
    m_SelectedPK = {};
    listItems();
    UpdateInfo();
}

void NGUIItemStrengthen::listItems() {
    list.listItems([this](const CItem& item) { return item.BaseItem->Type == listedType; }, Common::CItemSort{});
}

// The preview

std::vector<std::int64_t> NGUIItemStrengthen::materials() const {
    std::vector keys(m_SelectedPK.begin() + 1, m_SelectedPK.end());
    std::erase(keys, 0);
    return keys;
}

void NGUIItemStrengthen::UpdateInfo() {
    for (auto& pk : m_SelectedPK)
        if (!ownItems().GetAllItem(pk)) pk = 0;
    const auto target = ownItems().GetAllItem(m_SelectedPK[0]);
    if (!target) m_SelectedPK = {};
    for (int i = 0; i < m_StrengthenSlot.size(); ++i)
        m_StrengthenSlot[i].showItem(ownItems().GetAllItem(m_SelectedPK[i]).get());
    list.redraw();
    showReady(*at("Button"), !materials().empty());
    if (!target) return ClearInfo();

    std::vector<const CItemData*> kinds;
    for (const auto pk : materials()) kinds.push_back(ownItems().GetAllItem(pk)->BaseItem);
    preview = {*target, ItemGrowth::strengthen(*target->BaseItem, target->Level, target->Expvalue, kinds,
                                               {events().factor(EVENT_TYPE::ENCHANT_ITEM_EXP),
                                                events().factor(EVENT_TYPE::ENCHANT_ITEM_GOLD)})};

    percent->text(preview.after.percent, "%");
    m_ExpBar->fill(std::min(1.f, static_cast<float>(preview.after.percent) / 100));
    levelNow->text(target->Level);
    levelNext->text(preview.levelText());
    stat.set(target->OptionOne, mainStatOf(*target));
    statNext->text(preview.statText());
    second.set(target->OptionTwo, target->OptionTwoValue);
    third.set(target->OptionThree, target->OptionThreeValue);
    m_NeedGoldText.set(Price::gold, preview.after.price, affordable(preview.after.price));
}

void NGUIItemStrengthen::ClearInfo() {
    preview = {};
    percent->text("0%");
    m_ExpBar->fill(0);
    levelNow->text("0");
    levelNext->text("");
    for (auto* line : {&stat, &second, &third}) line->show(false);
    m_NeedGoldText.set(Price::gold, 0);
}

// Choosing

void NGUIItemStrengthen::ScrollBarBtn(const CItem& item) {
    const auto pk = item.ItemPk;
    const auto& kind = *item.BaseItem;
    if (const auto slot = std::ranges::find(m_SelectedPK, pk); slot != m_SelectedPK.end())
        return IconBtn(static_cast<int>(slot - m_SelectedPK.begin()));

    if (preview.after.level >= highestLevel) return showNotice(1088);   // the materials already reach the highest level
    if (!std::ranges::count(m_SelectedPK, 0)) return showNotice(1069);  // every place is taken
    if (!m_SelectedPK[0]) {
        if (!ItemGrowth::canGrow(kind) || item.Level >= highestLevel) return showNotice(1085);  // can't be strengthened
    } else if (item.EquipPk) {
        return showNotice(1087);  // somebody wears it
    } else if (kind.Grade >= 5 && kind.LimitEnchant) {
        constexpr int useValuableItem = 2108;
        return showNotice(useValuableItem, [this, pk] {
            CPopupManager::GetInst().ClosePopup();
            add(pk);
        });
    }
    add(pk);
}

void NGUIItemStrengthen::add(std::int64_t pk) {
    if (const auto free = std::ranges::find(m_SelectedPK, 0); free != m_SelectedPK.end()) *free = pk;
    UpdateInfo();
}

void NGUIItemStrengthen::IconBtn(int slot) {
    m_SelectedPK[slot] = 0;  // if this was the item to strengthen, UpdateInfo clears its materials too
    UpdateInfo();
}

void NGUIItemStrengthen::StrengthenButton() {
    if (!m_SelectedPK[0]) return showNotice(1070);     // choose an item
    if (materials().empty()) return showNotice(1071);  // choose materials
    const auto shown = preview.after;
    UpdateInfo();
    // The values have changed since the player saw them, as an event has begun or ended: only show the new ones.
    if (shown.price != preview.after.price || shown.exp != preview.after.exp) return;
    if (!affordable(preview.after.price)) return navi().PopupOpen(Common::eNaviPopUpType::Glod);

    SendItemEnchant(m_SelectedPK[0], materials());
}

// The effect

void NGUIItemStrengthen::EffectPlay() { effect.play(object(), showStrengthening()); }

bool NGUIItemStrengthen::stopEffect() {
    for (auto& slot : m_StrengthenSlot) slot.effect->show(false);
    return effect.end();
}

// The materials fly into the item, the last one first. Then the bar fills once for each level gained.
Routine NGUIItemStrengthen::showStrengthening() {
    for (int i = ItemGrowth::maxMaterials; i > 0; --i) {
        if (!std::exchange(m_SelectedPK[i], 0)) continue;
        m_StrengthenSlot[i].showItem(nullptr);
        FModManager::GetInst().PlaySoundEffect(Define::MaterialItemDestroySound);
        const auto arrived = playToEnd(*m_StrengthenSlot[i].effect);
        auto wait = i == 1 ? arrived : realSeconds(0.5f);
        co_await wait;
    }
    FModManager::GetInst().PlaySoundEffect(Define::ItemUpGradeSound);
    co_await playToEnd(*m_StrengthenSlot[0].effect);

    if (preview.after.level > preview.before.Level) FModManager::GetInst().PlaySoundEffect(Define::ItemGaugeSound);
    constexpr float fillSeconds = 0.2f;
    for (int level = preview.before.Level; level < preview.after.level; ++level)
        for (float time = 0; time < fillSeconds; time += Clock::realDt()) {
            m_ExpBar->fill(time / fillSeconds);
            co_await nextFrame();
        }
    EffectComplete();
}

void NGUIItemStrengthen::EffectComplete() {
    const auto target = ownItems().GetAllItem(m_SelectedPK[0]);
    if (target) windows().OpenWindow("CItemgrowth_UI_Popup_Result", preview);
    m_SelectedPK = {target && target->Level < highestLevel ? target->ItemPk : 0};
    listItems();
    UpdateInfo();
    stopEffect();
}
