#include "data/tables.h"
#include "engine/animator.h"
#include "engine/tween.h"
#include "features/shop/purchase.h"
#include "features/shop/requests.h"
#include "player/player_manager.h"
#include "ui/greetings.h"
#include "ui/other_converter.h"
#include "ui/price.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
constexpr std::uint32_t offersOfTabs[2][4] = {{2000, 3000, 0, 4000}, {6000, 7000, 0, 0}};
constexpr int mileageTopic = 50;

std::int32_t mileage() { return player().Mileage; }

// Sells summons of soldiers and chests of equipment. Summons fill the mileage gauge; a full one can be exchanged for a
// soldier.
class CUIShopSummonUI : public INGUIWin {
    struct Slot : Piece {
        Ref<Picture> MemBtnImg = at("Img_Buy");
        Ref<Label> MemBtnTxt = at("Label_Name"), MemInfo = at("Label_Info");
        Price MemBtnMoney = at("Img_Money");
        Ref<Object> MemBtnFree = at("Label_Free"), MemFreeTime = at("Time");
        Ref<Label> MemFreeTimeTxt = at("Time/Label");
        const CMainShopData* offer = nullptr;
    };

    TabRow MemTab = at("Summon/Tap");
    Ref<Grid> MemGrid = at("Summon/Btn_Buy");
    Pieces<Slot, 4> MemBtn{at("Summon/Btn_Buy/0{}_Button"), 1};
    Ref<Animator> MemMilegeAni = at("NPC/npc_talk_lebia@idle");
    Ref<Object> MemMilegeEfc01 = at("NPC/shop@effect_idle_01"), MemMilegeEfc02 = at("NPC/shop@effect_idle_02");
    Ref<Label> greeting = at("NPC/shop@effect_idle_01/Speech/Label");
    Ref<Picture> MemMilegeProgBar = at("milege/Gage_BG01/Fill");
    Ref<Label> MemMilegeBarTxt = at("milege/Gage_BG01/Text_Value");

    std::int32_t MaxMilege = 1, MemNowMileage = -1;

    void Init() override {
        MaxMilege = Shop::mileageGoal();
        closeOn(at("TopBar/Btn_Close"));
        at("Summon/Btn_Odds")->onClick(opens("CShopSummonUI_probable_popup"));
        MemTab.Init({96362, 96363}, [this](int tab) { SetSummonTap(tab); });
        for (auto& slot : MemBtn) slot.onClick([&slot] { ShopBtn(*slot.offer); });
        at("milege/Label/Sprite")->onClick(opens("CGUIHelp", mileageTopic));
        at("NPC/shop@effect_idle_02/Dummy_card_4/card_4/Plane_01")->onClick([this] {
            if (mileage() >= MaxMilege) SendMileageBuy();
        });
    }

    void Open() override {
        MemNowMileage = -1;
        greeting->showText(nextGreeting({96367, 97350, 97351, 97352, 97353, 97354}));
        SetSummonTap(0);
    }

    void SetSummonTap(int tab) {
        MemTab.choose(tab);
        for (int i = 0; i < MemBtn.size(); ++i) {
            auto& slot = MemBtn[i];
            slot.offer = tables().GetShopData_byCode(offersOfTabs[tab][i]);
            slot.show(slot.offer != nullptr);
            if (!slot.offer) continue;
            slot.MemBtnImg->cell(slot.offer->IconNumber);
            slot.MemBtnTxt->text(slot.offer->ItemName.localized());
            slot.MemInfo->text(slot.offer->Iteminfo.localized());
        }
        MemGrid->arrange();
        Update();
    }

    void Update() override {
        if (const auto before = std::exchange(MemNowMileage, mileage()); before != mileage()) showMileage(before);
        for (auto& slot : MemBtn) {
            if (!slot.offer) continue;
            const bool free = Shop::isFree(slot.offer->StoreIndex);
            const auto freeAt = Shop::nextFreeTime(slot.offer->StoreIndex);
            slot.MemBtnFree->show(free);
            slot.MemBtnMoney.set(Price::iconOf(slot.offer->CostType),
                                 static_cast<std::int64_t>(Shop::price(*slot.offer)));
            slot.MemBtnMoney.show(!free);
            slot.MemFreeTime->show(freeAt.has_value());
            if (freeAt) slot.MemFreeTimeTxt->text(COtherConverter::ProtectTimetoString(*freeAt));
        }
    }

    // The shopkeeper holds out a card while the gauge is full. After a summon, the gauge runs to its new value.
    void showMileage(std::int32_t before) {
        MemMilegeEfc01->show(mileage() < MaxMilege);
        MemMilegeEfc02->show(mileage() >= MaxMilege);
        MemMilegeAni->play("idle_01");
        const auto from = static_cast<float>(before < 0 ? mileage() : before), to = static_cast<float>(mileage());
        tween(*MemWin).value(from, to, 0.6f,
                             [this](float points) { MemMilegeProgBar->fill(points / static_cast<float>(MaxMilege)); });
        MemMilegeBarTxt->text(grouped(mileage()), " / ", grouped(MaxMilege));
    }

    static void ShopBtn(const CMainShopData& offer) {
        const auto openShop = [](ShopTapName tab) { windows().OpenWindow("CGUIShopNormalUI", tab); };
        Shop::offerToBuy(offer, {.showTab = openShop, .warnsOfFullGauge = true});
    }
};
const WindowClass<CUIShopSummonUI> known{"CUIShopSummonUI"};
}
