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

void Price::set(int icon, std::string_view words) {
    constexpr float gap = 6, margin = 16;
    const float beside = icon == none ? 0 : icon_->size().x + gap;
    icon_->show(icon != none);
    if (icon != none) icon_->cell(icon);
    if (const float wide = object().size().x; wide > 0) label_->size(wide - beside - margin, label_->size().y);
    label_->text(words);
    label_->object().place(beside / 2, 0);
    icon_->object().place(-(label_->printed().x + gap) / 2, 0);
}
