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
        for (auto& good : tables().MemGuildMarketData) MemGoods.push_back(&good);
        std::ranges::sort(MemGoods, {},
                          [](auto* good) { return std::tuple(good->UnlockLevel, good->CostValue, good->ShopIndex); });
        MemScroll.Init(0, [this](auto& row, int i) {
            const auto& good = *MemGoods[i];
            row.MemItemName->text(good.Name.now());
            row.MemItemIcon->cell(good.IconNum);
            row.MemItemInfoText->text(good.Text.now());
            const bool affordable = isLocked(good) || player().Gallon >= good.CostValue;
            row.MemCostGround->name(affordable ? "button_blue" : "pill");  // red text can't be read on blue
            row.MemCost.set(Price::gallons, good.CostValue, affordable);
            row.MemCover->show(isLocked(good));
            row.MemCoverText->text("Lv.", good.UnlockLevel);
            row.onClick([&good, this] { buy(good); });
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

    bool isLocked(const COther_GuildMarket& good) const { return MemHead.building.level() < good.UnlockLevel; }

    void buy(const COther_GuildMarket& good) const {
        const auto say = [](std::string body) {
            CPopupManager::GetInst().OpenPopup(
                {.MemBtnType = ePopupBtnType::Type_Ok, .MemTitle = GetString(1843), .MemBody = std::move(body)});
        };
        if (isLocked(good))
            say(fmt::format("{} Lv.{}\n{}", GetString(1951), good.UnlockLevel, GetString(2103)));
        else if (player().Gallon < good.CostValue)
            say(GetString(2018));
        else
            question(1843, std::string(good.Name.now()) + GetString(2013), 836,
                     [index = good.ShopIndex] { SendGuildMarketBuy(index); });
    }
};
const WindowClass<CNGUITownGuildMarket> market{"CNGUITownGuildMarket"};
}
