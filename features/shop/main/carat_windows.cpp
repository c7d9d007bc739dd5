// Two windows with bundles of rewards: for the number of crystals bought so far, and in exchange for crystals.
#include "data/string_manager.h"
#include "data/tables.h"
#include "features/shop/main/pack_win_base.h"
#include "features/shop/requests.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/price.h"
#include "ui/reward.h"
#include "ui/rows.h"
#include "ui/window_manager.h"

namespace {
// A bundle in a list: up to three rewards, and the button to buy them.
struct BundleRow : Row {
    struct Item : Piece {
        Ref<Picture> MemItemIcon = at("");
        Ref<Label> MemItemName = at("Label_Reward");
    };
    Ref<Label> MemSetName = at("Name/Label");
    Pieces<Item, 3> items{at("Grid_Reward/0{}_Icon"), 1};
    Ref<Object> MemBuyBt = at("Btn_OK"), MemBlock = at("Cover"), MemEffect = at("Effect");
    Ref<Label> MemBuyBtTxt = at("Btn_OK/Label");
    Ref<Object> MemComplate = at("Block_Label");
    Ref<Label> MemLevelTxt = at("Label_Lv");
    Price MemBuyCost = at("Btn_OK/Cash");

    template <class Record>
    void SetData(std::span<Record* const> rewards, bool reached) {
        MemSetName->text(reached ? "[FFD79B]" : "[8D8D8D]", rewards[0]->Title.localized());
        MemBlock->show(!reached);
        for (int i = 0; i < items.size(); ++i) {
            items[i].show(i < std::ssize(rewards));
            if (!items[i].shown()) continue;
            Reward::mail(rewards[i]->RewardCode).showIn(items[i].MemItemIcon);
            items[i].MemItemName->text(rewards[i]->Text.localized());
        }
    }
};

// Base of the two windows that list bundles.
class BundleList : public CGUIPackWinBase {
protected:
    struct Kind {
        int title, info, help;
        const char* host;  // picture of the character beside the list
        struct {
            int title, body, ok;
        } thanks;
    };
    BundleList(Kind kind, std::vector<std::int32_t> bundles) : kind(kind), bundles(std::move(bundles)) {}

    virtual void fill(BundleRow& row, std::int32_t bundle) = 0;
    virtual void BuyBtTuoch(std::int32_t bundle) = 0;

private:
    const Kind kind;
    const std::vector<std::int32_t> bundles;
    Ref<Label> MemWinName = at("TopBar/NameTex/Text"), MemWinInfoTxt = at("GuildJoinBG/Info/Label_Info");
    Ref<Picture> MemNPCTexture = at("GuildJoinBG/Texture_NPC");
    Rows<BundleRow> MemScroll = at("Body/Scroll");

    int count() const { return static_cast<int>(bundles.size()); }

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("GuildJoinBG/HelpBtn")->onClick([this] {
            windows().OpenWindow("CGUIHelp", static_cast<Common::eHelpTextType>(kind.help));
        });
        MemScroll.Init(count(), [this](BundleRow& row, int i) {
            fill(row, bundles[i]);
            row.MemBuyBt->onClick([this, i] { BuyBtTuoch(bundles[i]); });
        });
    }

    void Open() override {
        MemWinName->showText(kind.title);
        MemWinInfoTxt->showText(kind.info);
        MemNPCTexture->name(kind.host);
        MemScroll.ReSelectData(count());
    }

    void HideWindow(bool) override { MemScroll.ReSelectDataSavePos(count()); }

    void ScrollUpdate() override {
        MemScroll.ReSelectDataSavePos(count());
        notice(kind.thanks.title, kind.thanks.body, kind.thanks.ok);
    }
};

// The bundles for crystals bought so far. The server decides whether the player may claim one.
class CGUIAccumulateBonusWin : public BundleList {
public:
    CGUIAccumulateBonusWin()
        : BundleList({1849, 1850, 22, "barok", {1826, 1888, 1844}}, tables().MemCaratAccrueData.keys()) {}

private:
    Ref<Label> MemCaratValue = at("AccumulateCash/Cash/Label_Cash");

    void Update() override { MemCaratValue->text(grouped(player().CashSavePoint)); }

    void fill(BundleRow& row, std::int32_t tier) override {
        const auto rewards = tables().MemCaratAccrueData.group(tier);
        const bool claimed = player().CaratReward & tier, reached = player().CashSavePoint >= rewards[0]->Cash;
        row.SetData(rewards, claimed || reached);
        row.MemBuyBtTxt->showText(1853);
        row.MemComplate->show(claimed);
        row.MemEffect->show(reached && !claimed);
    }

    void BuyBtTuoch(std::int32_t tier) override { SendCaratAccrueBuy(tier); }
};

// The bundles that cost crystals.
class CGUICaratPurchaseWin : public BundleList {
public:
    CGUICaratPurchaseWin()
        : BundleList({1847, 1848, 23, "mari", {917, 96415, 836}}, tables().MemCaratPackData.keys()) {}

private:
    void fill(BundleRow& row, std::int32_t index) override {
        const auto rewards = tables().MemCaratPackData.group(index);
        const auto& pack = *rewards[0];
        const bool reached = player().Level >= pack.Level;
        row.SetData(rewards, reached);
        row.MemBuyCost.set(Price::crystals, pack.Cost);
        reached ? row.MemBuyBtTxt->showText(1852) : row.MemBuyBtTxt->text("");
        row.MemLevelTxt->text(reached ? "" : fmt::format("Lv.{}", pack.Level));
        row.MemEffect->show(reached && player().Cash() >= pack.Cost);
    }

    void BuyBtTuoch(std::int32_t index) override {
        const auto& pack = *tables().MemCaratPackData.group(index)[0];
        if (player().Level < pack.Level) return showRefusal(ERR_BUY_LEVEL_LACK);  // more crystals wouldn't help
        if (player().Cash() < pack.Cost) return navi().PopupOpen(Common::eNaviPopUpType::Cash);
        question(913, fmt::format("[FF7D42]{}{}", pack.Title.localized(), GetString(916)), 836,
                 [index] { SendCaratPackBuy(index); });
    }
};

const WindowClass<CGUIAccumulateBonusWin> accrual{"CGUIAccumulateBonusWin"};
const WindowClass<CGUICaratPurchaseWin> packs{"CGUICaratPurchaseWin"};
}
