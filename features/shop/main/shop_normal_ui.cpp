#include "app/loose_files.h"
#include "data/tables.h"
#include "features/lobby/banner_slider.h"
#include "features/quest/event_manager.h"
#include "features/shop/main/shop_scroll_bar.h"
#include "features/shop/purchase.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
// Indexed by ShopTapName
constexpr struct {
    int list;               // TabIndex of the offers
    ShopCostType currency;  // shown in the top bar in addition to the usual ones
} tabs[] = {{3, ShopCostType::Honor},      {5, ShopCostType::Honor},      {4, ShopCostType::Honor},
            {6, ShopCostType::Honor},      {7, ShopCostType::ArenaPoint}, {8, ShopCostType::Trophy},
            {9, ShopCostType::AurelLight}, {10, ShopCostType::Honor}};

// The banners in the current language, or else the English ones.
std::shared_ptr<const Image> bannerSheet() {
    static constexpr Localized<std::string_view> languages{
        {"ko", "en", "fr", "de", "es", "pt", "it", "ja", "in", "th", "vn"}};
    const std::string name = "Texture_ShopNormal_Banner01_";
    auto& textures = CLoadAssetTexture::GetInst();
    const auto own = textures.find(name + std::string(languages.localized()));
    return own ? own : textures.Load(name + "en");
}

// The main shop: eight tabs of offers.
class CGUIShopNormalUI : public INGUIWin, public ShopTabs {
    TabRow MemTaps = at("ShopBG/Tabs");
    Rows<CGUIShopScroll_Bar> MemScroll = at("ShopBG/ShopList/Scrollview");
    Ref<Label> MemMoneyTxt = at("TopBar/Money/Text");
    Ref<Picture> MemMoneyIcon = at("TopBar/Money/cash_icon");
    Ref<Label> MemBought = at("ShopBG/Crystals/Bought"), MemEarned = at("ShopBG/Crystals/Earned");
    Ref<Object> MemBannerArea = at("Banner");
    Ref<CBannerSlider> MemBanner;
    Ref<Object> MemDoors = at("Doors");  // two buttons that replace the banner on the crystals tab
    Ref<Object> MemNewGifts = at("Doors/Gifts/New");

    std::vector<CMainShopData*> MemShopData;

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        MemTaps.Init({96350, 96351, 96352, 96353, 96354, 96355, 96356, 96357}, [this](int) { UpdateScroll(); });
        MemScroll.Init(0, [this](CGUIShopScroll_Bar& row, int i) {
            row.SetData(*MemShopData[i], [this, offer = MemShopData[i]] { ScrollBtn(*offer); });
        });
        at("ShopBG/Btn_Law1")->onClick(opens("CShopNormalUI_law_popup", 0));
        at("ShopBG/Btn_Law2")->onClick(opens("CShopNormalUI_law_popup", 1));
        at("Doors/Packs")->onClick(opens("CGUICaratPurchaseWin"));
        at("Doors/Gifts")->onClick(opens("CGUIAccumulateBonusWin"));
        MemBanner = CBannerSlider::placeIn(*at("Banner/BannerT"));
    }

    void Open(const Value& tab) override {
        MemBanner->Init(bannerSheet(), 778, 160, 1, 4);
        ChangeTab(tab.get<ShopTapName>());
        Update();
    }
    void Open() override { Open(ShopTapName::ePackage); }

    void ChangeTab(ShopTapName tab) override {
        if (tab >= ShopTapName::ePackage && tab <= ShopTapName::eLimit) MemTaps.choose(static_cast<int>(tab));
        UpdateScroll();
    }

    auto offers() const { return tables().GetShopData(tabs[MemTaps.chosen()].list); }

    void UpdateScroll() override {
        MemShopData = offers();
        MemScroll.ReSelectData(static_cast<int>(MemShopData.size()));
        const bool crystals = MemTaps.chosen() == static_cast<int>(ShopTapName::eCarat);
        MemDoors->show(crystals);
        MemBannerArea->show(!crystals);
    }

    void Update() override {
        if (MemShopData != offers()) UpdateScroll();  // an event has begun or ended
        MemBought->text(grouped(player().BuyCash));
        MemEarned->text(grouped(player().FreeCash));
        MemNewGifts->show(events().AccumulateBonusNewChack());
        MemTaps.mark(static_cast<int>(ShopTapName::ePackage), events().CheckGrowPackageReward());
        MemTaps.mark(static_cast<int>(ShopTapName::eCarat), MemNewGifts->shown());
        const auto currency = tabs[MemTaps.chosen()].currency;
        MemMoneyTxt->text(grouped(Shop::CostValue(currency)));
        MemMoneyIcon->cell(Price::iconOf(currency));
        for (auto* row : MemScroll.shown()) row->Update();
    }

    void ScrollBtn(const CMainShopData& offer) {
        if (offer.ItemType == ShopItemType::Monthly && Shop::isPassActive())
            notice(1335, 1615, 1448);  // the pass is still valid
        else if (Shop::soldOut(offer))
            notice(1335, 480, 1448);  // the limit is reached
        else if (const auto* pack = Shop::packRow(offer.StoreIndex))
            windows().OpenWindow(pack->window);
        else
            Shop::offerToBuy(offer, {.showTab = [this](ShopTapName tab) { ChangeTab(tab); }});
    }
};
const WindowClass<CGUIShopNormalUI> known{"CGUIShopNormalUI"};
}
