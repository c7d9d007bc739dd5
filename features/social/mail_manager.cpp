#include "features/social/mail_manager.h"

#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "features/lobby/top_bar_manager.h"
#include "features/social/mail_box_win.h"
#include "features/social/requests.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/get_item_popup.h"
#include "ui/popup_manager.h"

using Common::eMailItemType;
using Common::SMailData;
using enum eMailItemType;

namespace {
constexpr int youReceived = 972, ok = 836;

// A currency that mails bring. The popup shows the gain between the texts `before` and `after`, or within `before` if
// there is no `after`.
struct Currency {
    eMailItemType kind;
    std::int32_t CPlayerData::*balance;
    void (CPlayerManager::*set)(std::int32_t);
    int CAllResultData::*sum;
    int before, after = 0;
};
constexpr Currency currencies[] = {
    {Key, &CPlayerData::KeyValue, &CPlayerManager::PlayerKey, &CAllResultData::MemKeyvalue, 975, 976},
    {Gold, &CPlayerData::Gold, &CPlayerManager::PlayerGold, &CAllResultData::MemGoldvalue, 973, 974},
    {Honor, &CPlayerData::Honor, &CPlayerManager::PlayerHonor, &CAllResultData::MemHonorvalue, 978, 979},
    {Cash, &CPlayerData::FreeCash, &CPlayerManager::PlayerFreeCash, &CAllResultData::MemCashvalue, 973, 977},
    {BuyCash, &CPlayerData::BuyCash, &CPlayerManager::PlayerBuyCash, &CAllResultData::MemCashvalue, 973, 977},
    {Gallon, &CPlayerData::Gallon, &CPlayerManager::PlayerGallon, &CAllResultData::MemGallonvalue, 973, 2173},
    {ArenaPoint, &CPlayerData::ArenaPoint, &CPlayerManager::PlayerArenaPoint, &CAllResultData::MemArenaPointvalue,
     1076},
    {Trophy, &CPlayerData::WarfareTrophy, &CPlayerManager::PlayerWarfareTrophy, &CAllResultData::MemTrophyvalue, 1077},
    {AurelLight, &CPlayerData::AurelLight, &CPlayerManager::PlayerAurelLight, &CAllResultData::MemAurelvalue, 1078},
    {WeekTicket, &CPlayerData::DG_Ticket, &CPlayerManager::DG_Ticket, &CAllResultData::MemWeekTicket, 1079},
};
const Currency* currencyOf(eMailItemType kind) {
    const auto found = std::ranges::find(currencies, kind, &Currency::kind);
    return found == std::end(currencies) ? nullptr : found;
}

int tabOf(eMailItemType kind) {
    switch (kind) {
        case SoldierGacha:
        case ItemGacha:
        case OtherGacha: return 2;
        case Key: return 3;
        case Honor: return 4;
        default: return kind > Key ? 1 : 0;
    }
}

// Gives the player the reward. Returns the text for a popup and fills its cards. For soldiers and equipment the text is
// empty, since they have a popup of their own.
std::string addReward(const C2G_MAILBOX_REWARDGET_ACK& ack, std::vector<Reward>& cards) {
    const auto kind = static_cast<eMailItemType>(ack.Type);
    if (const auto* currency = currencyOf(kind)) {
        auto& player = CPlayerManager::GetInst();
        const auto gained = std::int64_t(ack.Value) - player.MemPlayerData.*currency->balance;
        (player.*currency->set)(ack.Value);
        const auto before = GetString(currency->before);
        CAllResultData gains;
        gains.*currency->sum = static_cast<int>(gained);
        cards = Reward::all(gains);
        return currency->after ? before + grouped(gained) + GetString(currency->after) : filled(before, "<v>", gained);
    }
    if (const auto& soldier = ack.SoldierData; kind == SoldierGacha && soldier.soldier_pk > 0) {
        roster().InputData(soldier.soldier_pk, soldier.soldier_code, false, soldier.level, true, soldier.enchant);
        CNGUIGetItemPopup::show(CNGUIGetItemPopup::Soldier, soldier.soldier_code);
    } else if (kind == ItemGacha && ack.ItemData.item_pk > 0) {
        ownItems().AddNewItem(ack.ItemData, true);
        CNGUIGetItemPopup::show(CNGUIGetItemPopup::Item, ack.ItemData.item_code);
    } else if (const auto& stack = ack.MaterialItemData; kind == Item && stack.item_pk > 0) {
        const auto held = ownItems().GetStoneItem(stack.item_pk);
        const auto gained = stack.itemcount - (held ? static_cast<int>(held->ItemCount) : 0);
        ownItems().AddNewStoneItem(stack);
        cards = {Reward::item(stack.item_code, gained)};
        return fmt::format("[FF7D42]{} [FFF5E6]{}{}", Reward::item(stack.item_code).name, gained, GetString(980));
    }
    return "";
}

void addToTotal(CAllResultData& sums, const SMailData& mail) {
    const auto& reward = mail.reward();
    if (const auto* currency = currencyOf(mail.kind())) {
        sums.*currency->sum += reward.TypeValue;
        return;
    }
    const auto name = Reward::item(reward.TypeValue).name;
    auto item = std::ranges::find(sums.MemItemCnt, name, &std::pair<std::string, int>::first);
    (item == sums.MemItemCnt.end() ? sums.MemItemCnt.emplace_back(name, 0) : *item).second += reward.ItemCount;
}

void showReward(Common::ePopupOpenType look, std::string body, std::vector<Reward> cards,
                std::optional<CAllResultData> sums = {}) {
    CPopupManager::GetInst().OpenPopup({.MemOpenType = look,
                                        .MemBtnType = Common::ePopupBtnType::Type_Ok,
                                        .MemTitle = GetString(youReceived),
                                        .MemBody = std::move(body),
                                        .MemOktext = GetString(ok),
                                        .MemResultData = std::move(sums),
                                        .rewards = std::move(cards)});
}

const Listener eachFrame{News::frameRan, [] { CMailManager::GetInst().Update(); }, 1};
const Listener lost{News::requestGivenUp, [](PACKET request) {
                        if (request == PACKET::C2G_MAILBOX_REWARDGET_REQ) CMailManager::GetInst().EndAllRecieve(false);
                    }};
}

const CMailRewardData& SMailData::reward() const {
    static const CMailRewardData none;
    const auto* row = tables().GetMailRewardData(RewardCode);
    return row ? *row : none;
}

eMailItemType SMailData::kind() const { return static_cast<eMailItemType>(reward().Type); }

void CMailManager::SetMailData(const std::vector<SMailBox>& list) {
    MemMailDataList.clear();
    for (auto& mail : list)
        if (!tables().GetMailRewardData(mail.rewardcode))
            Log::warning("the mail {} is left out, since its reward {} is in no table", mail.mailbox_pk,
                         mail.rewardcode);
        else if (!CheckMailPk(mail.mailbox_pk))
            MemMailDataList.push_back({mail.mailbox_pk, mail.sendusername.value_or(""), mail.sendusericon, mail.purpose,
                                       mail.rewardcode, mail.remaintime});
    CNGUIMailBoxWin::refresh();
    CTopBarManager::GetInst().SetMailNew();
}

bool CMailManager::CheckMailPk(std::int64_t pk) const {
    return std::ranges::count(MemMailDataList, pk, &SMailData::Pk);
}

CMailManager::Mails CMailManager::GetMailList_byType(int tab) const {
    auto mails = MemMailDataList;
    std::erase_if(mails, [&](auto& mail) { return tab < 1 || tabOf(mail.kind()) != tab; });
    return mails;
}

void CMailManager::ReciveMail(const C2G_MAILBOX_REWARDGET_ACK& ack) {
    const auto mail = std::ranges::find(MemMailDataList, ack.Mailbox_pk, &SMailData::Pk);
    const bool inBatch = std::erase(MemReciveList, ack.Mailbox_pk);
    if (mail != MemMailDataList.end()) {
        std::vector<Reward> cards;
        const auto text = addReward(ack, cards);
        if (inBatch) addToTotal(AllResultData ? *AllResultData : AllResultData.emplace(), *mail);
        if (!MemIsAllRecive && !text.empty()) showReward(Common::ePopupOpenType::OpenQuestFlare, text, cards);
        MemMailDataList.erase(mail);
        if (auto* window = windows().top()) window->HideWindow(false);  // the window may show what was received
    }
    if (inBatch && MemReciveList.empty()) {
        EndAllRecieve(true);
    } else if (inBatch) {
        scheduleNext();
    }
    CNGUIMailBoxWin::refresh();
    CTopBarManager::GetInst().SetMailNew();
}

void CMailManager::AllRecieveMail(const Mails& mails) {
    if (MemIsAllRecive) return;
    for (auto& mail : mails)
        if (currencyOf(mail.kind()) || mail.kind() == Item) MemReciveList.push_back(mail.Pk);
    MemIsAllRecive = true;
    requestNext();
}

bool CMailManager::skipRefused(int refusal) {
    if (MemReciveList.empty()) return false;
    MemReciveList.pop_front();
    refusalCode = refusal;
    scheduleNext();
    return true;
}

void CMailManager::scheduleNext() {
    MemDelayUpdate = true;
    CSceneLoadingManager::GetInst().OpenServerLoding();  // the response has closed the wait overlay
}

// Skips mails that a newer list no longer contains. The wait overlay is restarted for each mail, or the screen would
// darken.
void CMailManager::requestNext() {
    std::erase_if(MemReciveList, [this](auto pk) { return !CheckMailPk(pk); });
    CSceneLoadingManager::GetInst().CloseRunLoading();
    if (!MemReciveList.empty()) return SendReciveMail(MemReciveList.front());
    EndAllRecieve(true);
}

void CMailManager::EndAllRecieve(bool showTotal) {
    if (showTotal && AllResultData) showReward(Common::ePopupOpenType::OpenAllReciveResult, "", {}, AllResultData);
    if (const int code = std::exchange(refusalCode, 0); code && showTotal) server().ErrorPopup(code);
    MemReciveList.clear();
    AllResultData.reset();
    MemIsAllRecive = MemDelayUpdate = false;
    MemDelayTime = 0;
}

void CMailManager::Update() {
    if (!MemDelayUpdate || (MemDelayTime += Clock::dt()) < 0.2f) return;
    MemDelayUpdate = false;
    MemDelayTime = 0;
    requestNext();
}
