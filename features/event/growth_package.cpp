#include "data/shop_rules.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "features/event/event_window.h"
#include "features/event/requests.h"
#include "features/shop/requests.h"
#include "features/shop/summon_mgr.h"
#include "ui/reward.h"

namespace {
// Sells the growth package. It pays a reward at the purchase and at each of five player levels.
class CGUIEventType3 : public EventWindow {
public:
    CGUIEventType3() : EventWindow(Common::eHelpTextType::eGrowPackage) {}

private:
    static constexpr auto ShopIndex = Shop::growthPackage;

    Ref<Label> MemBuyCostText = at("Body/BuyBtn/Label");
    Ref<Object> MemBtnCover = at("Body/BuyBtn/Cover");
    Ref<Label> MemLimitNum = at("Body/Count");

    static const CGrowPackageData* stepOf(int slot) { return tables().MemGrowPackageData.find(slot + 1); }
    static auto offer() { return tables().GetPremiumIdxData(ShopIndex); }

    void Init() override {
        EventWindow::Init();
        at("Body/BuyBtn")->onClick([] { SendCashShopBuy(ShopIndex); });
    }

    void EventDataUpdate() override {
        const bool owned = CGUISummonMgr::timesBought(ShopIndex) > 0;
        if (!offer().empty()) MemBuyCostText->text(offer().front()->CostText);
        MemBtnCover->show(owned);
        for (int i = 0; i < MemSlots.size(); ++i) {
            const auto* step = stepOf(i);
            const auto reward = step ? Reward::mail(step->RewardCode) : Reward{};
            if (!reward) continue;
            using enum RewardSlot::State;
            auto& slot = MemSlots[i];
            slot.MemListCostCount->text(step->Level < 1 ? GetString(2204) : fmt::format("Lv.{}", step->Level));
            slot.set(reward.icon, reward.name);
            slot.mark(owned && events().MemEventType3.State[i] ? taken
                      : i > 0 && events().growthStepIsDue(i)   ? ready
                                                               : ahead);
        }
    }

    void Update() override {
        if (offer().empty()) return;
        MemLimitNum->text("[B5FF61]", CGUISummonMgr::timesBought(ShopIndex), "[AB9992]/", offer().front()->BuyLimit);
    }

    void ListBtn(int slot) override {
        if (events().growthStepIsDue(slot)) SendGrowPackageReward(stepOf(slot)->Level);
    }
};
const WindowClass<CGUIEventType3> known{"CGUIEventType3"};
}
