#include "features/lobby/top_bar_manager.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/social/mail_manager.h"
#include "player/player_manager.h"
#include "ui/exit_manager.h"
#include "ui/open_window.h"
#include "ui/price.h"

using enum Common::ShopTapName;

namespace {
void setAmount(Ref<Label>& label, std::int64_t amount) {
    if (label) label->text(grouped(amount));
}

CTopBarManager& topBar() { return CTopBarManager::GetInst(); }

void showCurrency(News::Currency which) {
    const auto scene = frames().GetNowSceneID();
    if (scene != Common::eSceneID::Frame_Lobby && scene != Common::eSceneID::Frame_Town_0) return;
    switch (which) {
        using enum News::Currency;
        case keys: return topBar().KeyUpdate();
        case gold: return topBar().GoldUpdate();
        case cash: return topBar().CashUpdate();
        case honor: return topBar().HonorUpdate();
        case gallon: return topBar().GallonUpdate();
        case aurelLight: return topBar().AurelMoneyUpdate();
        case tickets: return topBar().WeekTicketUpdate();
        case medals: return topBar().ArenaMoneyUpdate();
        case trophies: return topBar().SiegeMoneyUpdate();
    }
}
void setTopWindow(Object* window) { window ? topBar().SetTopBar(window) : topBar().SetClear(); }

const Listener currencies{News::currencyChanged, showCurrency};

void showKeys() {
    topBar().KeyUpdate();
    topBar().SiegeKeyUpdate();
}
const Listener keysCounted{News::keysCounted, showKeys};
const Listener keysGrow{News::frameRan, showKeys};
const Listener boards{News::boardUpgraded, [] { topBar().GoldUpdate(); }};  // in any scene, unlike showCurrency
const Listener topWindow{News::windowOnTop, setTopWindow};
}

void CTopBarManager::SetTopBar(Object* window) {
    auto* bar = window ? window->child("TopBar") : nullptr;
    if (!bar) return;

    using Self = CTopBarManager;
    static const struct {
        const char* name;
        const char* iconChild;
        int icon;
        std::optional<Common::ShopTapName> plus;
        void (Self::*update)();
        Ref<Label> Self::*text = nullptr;
        KeyCounter Self::*keys = nullptr;
    } slots[] = {
        {"Key", "key_icon", Price::keys, eKey, &Self::KeyUpdate, nullptr, &Self::MemKeys},
        {"HellKey", "key_icon", 8, {}, nullptr},
        {"ArenaMoney", "cash_icon", Price::arenaMedals, eArena, &Self::ArenaMoneyUpdate, &Self::MemArenaMoneyText},
        {"BattleKey", "key_icon", 9, {}, &Self::SiegeKeyUpdate, nullptr, &Self::MemSiegeKeys},
        {"GuildBattleKey", nullptr, 0, {}, &Self::GuildBattleKeyUpdate, &Self::MemGuildBattleKeyText},
        {"Gold", "Gold_Img", Price::gold, eGold, &Self::GoldUpdate, &Self::MemGoldText},
        {"ticket", "ticket_Img", Price::tickets, eKey, &Self::WeekTicketUpdate, &Self::MemWeekTicketText},
        {"Cash", "cash_icon", Price::crystals, eCarat, &Self::CashUpdate, &Self::MemCashText},
        {"Honor", "honor_icon", Price::honor, {}, &Self::HonorUpdate, &Self::MemHonorText},
        {"SiegeMoney", "cash_icon", Price::trophies, eSiege, &Self::SiegeMoneyUpdate, &Self::MemSiegeMoneyText},
        {"AurelMoney", "cash_icon", Price::aurelLight, eAurel, &Self::AurelMoneyUpdate, &Self::MemAurelMoneyText},
        {"Gallon", nullptr, 0, {}, &Self::GallonUpdate, &Self::MemGallonText},
    };
    for (auto& slot : slots) {
        auto* object = bar->child(slot.name);
        if (!object) continue;
        if (slot.text) this->*slot.text = Ref(object->child("Text"));
        if (slot.keys) this->*slot.keys = KeyCounter(*object);
        if (slot.iconChild) Ref<Picture>(Ref(object->child(slot.iconChild)))->cell(slot.icon);
        if (slot.plus) Ref(object->child("Plus"))->onClick([tab = *slot.plus] { return MoveShopDelgate(tab); });
        if (slot.update) (this->*slot.update)();
    }

    if (auto* chat = bar->child("Btn_Chat")) {
        chat->quiet();
        chat->onClick(ChatDelegate);
    }
    if (auto* mail = bar->child("Btn_MailBox")) {
        mail->onClick(MailBoxDelegate);
        MemMailNew = mail->child("New");
        SetMailNew();
    }
}

void CTopBarManager::SetClear() {
    MemKeys = MemSiegeKeys = {};
    MemGoldText = MemCashText = MemHonorText = {};
    MemMailNew = {};
}

void CTopBarManager::KeyUpdate() { MemKeys.showKeys(); }
void CTopBarManager::SiegeKeyUpdate() { MemSiegeKeys.showSiegeKeys(); }
void CTopBarManager::GoldUpdate() { setAmount(MemGoldText, player().Gold); }
void CTopBarManager::CashUpdate() { setAmount(MemCashText, player().Cash()); }
void CTopBarManager::HonorUpdate() { setAmount(MemHonorText, player().Honor); }
void CTopBarManager::GallonUpdate() { setAmount(MemGallonText, player().Gallon); }
void CTopBarManager::WeekTicketUpdate() { setAmount(MemWeekTicketText, player().DG_Ticket); }
void CTopBarManager::ArenaMoneyUpdate() { setAmount(MemArenaMoneyText, player().ArenaPoint); }
void CTopBarManager::SiegeMoneyUpdate() { setAmount(MemSiegeMoneyText, player().WarfareTrophy); }
void CTopBarManager::AurelMoneyUpdate() { setAmount(MemAurelMoneyText, player().AurelLight); }

void CTopBarManager::GuildBattleKeyUpdate() {
    const auto& battle = CGuildBattleManager::GetInst();
    if (MemGuildBattleKeyText) MemGuildBattleKeyText->text(battle.MemFightKeyCnt, "/", battle.MemFightKeyMax);
}

void CTopBarManager::SetMailNew() {
    if (MemMailNew) MemMailNew->show(CMailManager::GetInst().GetMailCnt() > 0);
}

Click CTopBarManager::MoveShopDelgate(Common::ShopTapName tab) {
    if (CExitManager::GetInst().GetCloseFlag()) return Click::Ignored;
    if (auto* shop = findOpenWindow<ShopTabs>("CGUIShopNormalUI"))
        shop->ChangeTab(tab);
    else
        windows().OpenWindow("CGUIShopNormalUI", tab);
    return Click::Done;
}

void CTopBarManager::ChatDelegate() { windows().OpenWindow("CGUIChatting"); }
void CTopBarManager::MailBoxDelegate() { windows().OpenWindow("CNGUIMailBoxWin"); }
