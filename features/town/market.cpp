#include "data/tables.h"
#include "features/guild/requests.h"
#include "features/town/buildings.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/price.h"
#include "ui/rows.h"

using namespace Common;

namespace {
// The guild's market, which sells goods for gallons. Each level of the market adds new goods.
class CNGUITownGuildMarket : public GuildWindow {
    struct CNGUITownGuildMarketBar : Row {
        Ref<Label> MemItemName = at("Name/Label"), MemItemInfoText = at("Info");
        Ref<Picture> MemItemIcon = at("Icon");
        Ref<Picture> MemCostGround = at("Price");
        Price MemCost = at("Price");
        Ref<Object> MemCover = at("Cover");
        Ref<Label> MemCoverText = at("Cover/Label");
    };

    BuildingHead MemHead{at("Body"), eBuildingType::Market};
    Price MemOwn = at("Body/Gallon");
    GridRows<CNGUITownGuildMarketBar> MemScroll = at("Body/Scroll");
    std::vector<const COther_GuildMarket*> MemGoods;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemHead.Init();
        for (auto& offer : tables().MemGuildMarketData) MemGoods.push_back(&offer);
        std::ranges::sort(MemGoods, {}, [](auto* offer) {
            return std::tuple(offer->UnlockLevel, offer->CostValue, offer->ShopIndex);
        });
        MemScroll.Init(0, [this](auto& row, int i) {
            const auto& offer = *MemGoods[i];
            row.MemItemName->text(offer.Name.localized());
            row.MemItemIcon->cell(offer.IconNum);
            row.MemItemInfoText->text(offer.Text.localized());
            const bool affordable = isLocked(offer) || player().Gallon >= offer.CostValue;
            row.MemCostGround->name(affordable ? "button_blue" : "pill");  // red text can't be read on blue
            row.MemCost.set(Price::gallons, offer.CostValue, affordable);
            row.MemCover->show(isLocked(offer));
            row.MemCoverText->text("Lv.", offer.UnlockLevel);
            row.onClick([&offer, this] { buy(offer); });
        });
    }

    void Open() override {
        MemHead.show();
        MemOwn.set(Price::gallons, player().Gallon);
        MemScroll.ReSelectData(static_cast<int>(MemGoods.size()));
    }

    // After a purchase, the list keeps its position.
    void changed(PACKET) override {
        MemOwn.set(Price::gallons, player().Gallon);
        MemScroll.ReSelectDataSavePos(MemScroll.count());
    }

    bool isLocked(const COther_GuildMarket& offer) const { return MemHead.building.level() < offer.UnlockLevel; }

    void buy(const COther_GuildMarket& offer) const {
        const auto showPopup = [](std::string body) {
            CPopupManager::GetInst().OpenPopup(
                {.MemBtnType = ePopupBtnType::Type_Ok, .MemTitle = GetString(1843), .MemBody = std::move(body)});
        };
        if (isLocked(offer))
            showPopup(fmt::format("{} Lv.{}\n{}", GetString(1951), offer.UnlockLevel, GetString(2103)));
        else if (player().Gallon < offer.CostValue)
            showPopup(GetString(2018));
        else
            question(1843, std::string(offer.Name.localized()) + GetString(2013), 836,
                     [index = offer.ShopIndex] { SendGuildMarketBuy(index); });
    }
};
const WindowClass<CNGUITownGuildMarket> market{"CNGUITownGuildMarket"};
}
