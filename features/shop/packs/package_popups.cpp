// Popups that offer a single package. No button opens them.
#include "data/tables.h"
#include "engine/prefs.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/shop/packs/pack_card.h"
#include "features/shop/requests.h"
#include "features/shop/summon_mgr.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
class SinglePackage : public INGUIWin {
protected:
    Ref<Object> closeButton = at("Body/Btn_Close");
    Ref<Label> title = at("Body/Title/Name_Text"), name = at("Body/Premium/Name/Name_Text0");
    Ref<Label> motto = at("Body/Premium/Name/Name_Text1"), info = at("Body/Premium/Name/Info_Text");
    Ref<Label> product = at("Body/Premium/Product/Label"), price = at("Body/Premium/Btn/Label_1");
    Ref<Picture> picture = at("Body/Premium/Product/Sprite");
    const CPremiumData* offered = nullptr;

    void Init() override {
        at("Body/Premium/Btn")->onClick([this] {
            if (!offered) return;
            CGUISummonMgr::GetInst().BuyCostType = offered->CostType;
            SendCashShopBuy(static_cast<std::int32_t>(offered->StoreIndex));
        });
    }

    // Returns false, and closes the popup, if there is no such package.
    bool showPackage(ShopTables::Package rows) {
        offered = rows.empty() || !rows[0]->StoreIndex ? nullptr : rows[0];
        if (!offered) {
            close();
            return false;
        }
        name->text(offered->ItemName.localized());
        product->text(offered->Iteminfo.localized());
        picture->name(offered->ImageName);
        price->text(" (", offered->CostText, ")");
        return true;
    }

    void close() { windows().ClouseWindow(MemClassName); }
};

// Offers the package for the first visit when it is opened with 0, otherwise the one for the player's level.
class CGUIPackagePopup : public SinglePackage {
    void Init() override {
        SinglePackage::Init();
        closeButton->onClick([] { askToClose(); });
    }

    void Open() override { Open(0); }
    void Open(const Value& value) override {
        const bool forLevel = value.get(0) != 0;
        if (!showPackage(forLevel ? tables().GetPremiumData(player().Level) : tables().GetPremiumIdxData(90000001)))
            return;
        title->showText(1631);
        info->text(offered->Text.localized());
        if (forLevel) Prefs::set(fmt::format("PlayerLeveUp_{}{}", player().Level, player().Nick), 1);
    }

    void Close() override { dungeons().ReSetDungeonClear(); }

    static void askToClose() {
        question(
            1335, GetString(1630), 714, [] { windows().ClouseWindow("CGUIPackagePopup"); }, 718);
    }
};

// Offers the next of the premium packages, which are sold one after another.
class CGUIPremumPopup : public SinglePackage {
    void Init() override {
        SinglePackage::Init();
        closeOn(closeButton);
        closeButton->quiet();
    }

    void Open() override {
        if (!showPackage(tables().GetPremiumIdxData(nextPremiumPack()))) return;
        title->showText(73);
        motto->showText(80);
        info->showText(1242);
    }
};

const WindowClass<CGUIPackagePopup> package{"CGUIPackagePopup"};
const WindowClass<CGUIPremumPopup> known{"CGUIPremumPopup"};
}
