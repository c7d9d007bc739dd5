#include "ui/price.h"

#include "data/shop_tables.h"

Price::Icon Price::iconOf(Common::ShopCostType currency) {
    using enum Common::ShopCostType;
    switch (currency) {
        case Cash: return crystals;
        case Gold: return gold;
        case Honor: return honor;
        case ArenaPoint: return arenaMedals;
        case Trophy: return trophies;
        case AurelLight: return aurelLight;
        default: return none;
    }
}

void Price::set(int icon, std::int64_t amount, bool affordable) {
    set(icon, (affordable ? "" : "[FF0000]") + grouped(amount));
}

void Price::set(int icon, std::string_view text) {
    constexpr float gap = 6, margin = 16;
    const float iconWidth = icon == none ? 0 : icon_->size().x + gap;
    icon_->show(icon != none);
    if (icon != none) icon_->cell(icon);
    if (const float width = object().size().x; width > 0) label_->size(width - iconWidth - margin, label_->size().y);
    label_->text(text);
    label_->object().place(iconWidth / 2, 0);
    icon_->object().place(-(label_->textSize().x + gap) / 2, 0);
}
