// The packs for new players.
#include "data/tables.h"
#include "features/shop/packs/pack_card.h"
#include "features/shop/requests.h"
#include "features/shop/summon_mgr.h"
#include "player/player_manager.h"
#include "player/seen_today.h"
#include "ui/other_converter.h"
#include "ui/popup_manager.h"
#include "ui/window.h"

namespace {

void buy(std::int32_t storeIndex) {
    CGUISummonMgr::GetInst().StoreIndex = storeIndex;
    SendCashShopBuy(storeIndex);
    CPopupManager::GetInst().ClosePopup();
}

void coverIfBought(PackCard& card, std::uint32_t storeIndex) {
    const bool bought = CGUISummonMgr::timesBought(storeIndex) > 0;
    card.cover(bought, bought);
}

// Offers a single pack, and shows how often the player has bought it.
class CGUIBM_Beginner_Escape_UI : public INGUIWin {
    static constexpr std::uint32_t pack = 10000071;
    Pieces<PackCard, 1> cards{at("Body/Reward_{}"), 1};
    Ref<Label> count = at("Body/Showcase/Count");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_X")->quiet();
        cards[0].onBuy(buy);
    }

    void Open() override {
        cards[0].set(tables().GetPremiumIdxData(pack));
        coverIfBought(cards[0], pack);
        Update();
    }

    void Update() override {
        const auto rows = tables().GetPremiumIdxData(pack);
        count->text("[B5FF61]", CGUISummonMgr::timesBought(pack), "[AB9992]/", rows.empty() ? 0 : rows[0]->BuyLimit);
    }
};

// Offers three packs for a limited time. Once the player has closed it, the lobby doesn't open it again that day.
class CGUIBM_Newcomer_Knights_UI : public INGUIWin {
    static constexpr std::uint32_t first = 10000081;
    Pieces<PackCard, 3> cards{at("Body/Reward_{}"), 1};
    Ref<Label> timeLeft = at("Body/Time/Label");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_X")->quiet();
        for (auto& card : cards) card.onBuy(buy);
    }

    void Open() override {
        for (int i = 0; i < cards.size(); ++i) cards[i].set(tables().GetPremiumIdxData(first + i));
        Update();
    }

    void Update() override {
        for (int i = 0; i < cards.size(); ++i) coverIfBought(cards[i], first + i);
        const auto end = player().NewPackageTime;
        timeLeft->text(COtherConverter::WaitTimetoString3(std::max(end, serverNow())));
    }

    void Close() override { markSeenToday(MemClassName); }
};

const WindowClass<CGUIBM_Beginner_Escape_UI> beginner{"CGUIBM_Beginner_Escape_UI"};
const WindowClass<CGUIBM_Newcomer_Knights_UI> newcomer{"CGUIBM_Newcomer_Knights_UI"};
}
