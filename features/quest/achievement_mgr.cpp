#include "features/quest/achievement_mgr.h"

#include "data/string_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/log.h"
#include "features/quest/achievement_window.h"
#include "features/quest/event_manager.h"
#include "features/quest/requests.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"

using Common::eAchievementType;
using Kind = Common::eAchievementResultType;

namespace {
bool isRepeated(const AchievementData& row) {
    return row.MemTabType == eAchievementType::Daily || row.MemTabType == eAchievementType::Week;
}

void setCount(AchievementData& row, std::int64_t count) {
    row.MemNowValue = static_cast<std::uint32_t>(std::clamp<std::int64_t>(count, 0, INT32_MAX));
}

// A currency that achievements pay. The popup shows the gain between the texts `before` and `after`. For keys the
// server sends only the gain here, and the new total in a message of its own.
struct Currency {
    Kind kind;
    int CAllResultData::*sum;
    int before, after, ok = 836;
    std::int32_t CPlayerData::*balance = nullptr;
    void (CPlayerManager::*set)(std::int32_t) = nullptr;
};
constexpr Currency currencies[] = {
    {Kind::Key, &CAllResultData::MemKeyvalue, 967, 968},
    {Kind::Gold, &CAllResultData::MemGoldvalue, 963, 964, 836, &CPlayerData::Gold, &CPlayerManager::PlayerGold},
    {Kind::Cash, &CAllResultData::MemCashvalue, 963, 965, 836, &CPlayerData::FreeCash, &CPlayerManager::PlayerFreeCash},
    {Kind::Honor, &CAllResultData::MemHonorvalue, 963, 966, 836, &CPlayerData::Honor, &CPlayerManager::PlayerHonor},
    {Kind::AurelLight, &CAllResultData::MemAurelvalue, 963, 3900, 44, &CPlayerData::AurelLight,
     &CPlayerManager::PlayerAurelLight},
};
const Currency* currencyOf(Kind kind) {
    const auto found = std::ranges::find(currencies, kind, &Currency::kind);
    return found == std::end(currencies) ? nullptr : found;
}
}

bool Common::AchievementSort(const AchievementData* a, const AchievementData* b) {
    return std::pair(!AchievementMgr::isComplete(*a), a->MemCode) <
           std::pair(!AchievementMgr::isComplete(*b), b->MemCode);
}

bool Common::AchievementSort2(const AchievementData* a, const AchievementData* b) {
    return achievements().isTaken(*a) != achievements().isTaken(*b) ? achievements().isTaken(*b)
                                                                    : AchievementSort(a, b);
}

// The lists

AchievementMgr::List& AchievementMgr::listOf(eTabs tab) {
    return tab == Daily ? MemDailyAchievementList : tab == Week ? MemWeekAchievementList : MemNormalAchievementList;
}

AchievementMgr::List* AchievementMgr::listOf(eAchievementType type) {
    switch (type) {
        case eAchievementType::Daily: return &MemDailyAchievementList;
        case eAchievementType::Week: return &MemWeekAchievementList;
        case eAchievementType::Normal: return &MemNormalAchievementList;
        default: return nullptr;
    }
}

AchievementData* AchievementMgr::rowOf(std::int64_t pk) const {
    const auto own = MemServerAchievement.find(pk);
    return own == MemServerAchievement.end() ? nullptr : tables().MemAchievementData.find(own->second.code);
}

bool AchievementMgr::isTaken(const AchievementData& row) const {
    const auto own = MemServerAchievement.find(row.pk);
    return own != MemServerAchievement.end() && own->second.state == CServerAchievement::taken;
}

bool AchievementMgr::CheckComplete() const {
    return std::ranges::any_of(MemServerAchievement, [this](auto& own) {
        const auto* row = rowOf(own.first);
        return row && isComplete(*row) && own.second.state != CServerAchievement::taken;
    });
}

void AchievementMgr::AddAchievement(AchievementData& row, std::int64_t pk, std::int64_t count, bool popupopen) {
    row.pk = pk;
    auto* list = listOf(row.MemTabType);
    if (!list || std::ranges::count(*list, &row)) return;
    list->push_back(&row);
    setCount(row, count);
    row.MemGetResult = false;
    row.MemIsPopupOpen = popupopen;
}

void AchievementMgr::RemoveAchievement(const AchievementData& row) {
    for (const auto tab : {Daily, Week, Normal}) std::erase(listOf(tab), &row);
}

// Progress

void AchievementMgr::Setting(const std::vector<SAchievement>& list) {
    MemServerAchievement.clear();
    for (const auto tab : {Daily, Week, Normal}) listOf(tab).clear();
    m_RewardVP = 0;  // the response to a request for VP may have been lost with the connection
    for (auto& record : list) {
        const CServerAchievement own{static_cast<std::uint32_t>(record.achievement_code), record.achievement_state};
        auto* row =
            MemServerAchievement.emplace(record.achievement_pk, own).second ? rowOf(record.achievement_pk) : nullptr;
        const bool taken = own.state == CServerAchievement::taken;
        if (row && (!taken || isRepeated(*row)))
            AddAchievement(*row, record.achievement_pk, record.now_count,
                           !taken && record.now_count == row->MemMaxValue);
    }
    MemNewState = CheckComplete();
    if (auto* window = CNGUIAchievement::opened()) window->ScrollSetting();
}

void AchievementMgr::AchievementUpDate(const C2G_UPDATE_ACHIEVEMEN_ACK& ack) {
    const auto own = MemServerAchievement.find(ack.Achievement_PK);
    if (own == MemServerAchievement.end()) return;
    if (auto* row = rowOf(ack.Achievement_PK)) setCount(*row, ack.Now_Count);
    if (auto* star = tables().MemStarAchievementData.find(own->second.code)) setCount(*star, ack.Now_Count);
    MemNewState = CheckComplete();
    if (auto* window = CNGUIAchievement::opened()) window->updateProgress();
    if (auto* skill = tables().GetGlobalSkillData(static_cast<std::uint32_t>(ack.UnLockedSkill));
        skill && ack.UnLockedSkill)
        skill->State = ack.UnLockedType;
}

void AchievementMgr::ResetDailyAchievement(const std::vector<SAchievement>& list) {
    for (auto& record : list)
        if (auto* row = rowOf(record.achievement_pk)) {
            setCount(*row, record.now_count);
            row->MemGetResult = false;
            MemServerAchievement[record.achievement_pk].state = record.achievement_state;
        }
    MemNewState = CheckComplete();
    if (auto* window = CNGUIAchievement::opened()) window->updateProgress();
}

void AchievementMgr::DirectNavi(std::uint32_t criterion) {
    using enum Common::eNaviPosType;
    constexpr std::pair<std::uint32_t, Common::eNaviPosType> places[] = {
        {5, eArena_Window},    {6, eBurning_Crusade},     {8, eShopSummonUI}, {10, eSoldierGrow_Window},
        {17, eDungeon_Window}, {50, eDungeon_Window},     {19, eFriendWin},   {44, eSiege_Window},
        {52, eItem_Growth},    {54, eDailyDungeon_Window}};
    Log::note("looking for the screen where achievement criterion {} makes progress", criterion);
    for (auto& [counted, place] : places)
        if (counted == criterion) navi().NaviState(place);
}

// Rewards

void AchievementMgr::RequestResult(std::uint32_t code) {
    if (const auto* row = tables().MemAchievementData.find(code)) SendGetAchievementResult(row->pk);
}

std::deque<std::uint32_t> AchievementMgr::claimableCurrencies(eTabs tab) {
    std::deque<std::uint32_t> codes;
    for (const auto* row : listOf(tab))
        if (currencyOf(row->MemResultType) && isDue(*row)) codes.push_back(row->MemCode);
    return codes;
}

// Requests the first reward; each response requests the next one (ResultSetting). If the server refuses one, the others
// wait until the player takes another reward.
void AchievementMgr::AllReciveSetting(eTabs tab) {
    MemAllRecieveList = claimableCurrencies(tab);
    if (MemAllRecieveList.empty()) return;
    if (!MemPopupData) MemPopupData.emplace();
    RequestResult(MemAllRecieveList.front());
}

void AchievementMgr::ResultSetting(const C2G_ACHIEVEMENT_REWARD_ACK& ack) {
    addReward(ack);
    if (!MemAllRecieveList.empty()) MemAllRecieveList.pop_front();

    if (const auto* row = rowOf(ack.Achievement_PK); row && isRepeated(*row)) {
        MemServerAchievement[ack.Achievement_PK].state = CServerAchievement::taken;
    } else if (row) {
        MemServerAchievement.erase(ack.Achievement_PK);
        RemoveAchievement(*row);
    }
    if (const auto& next = ack.NextAchievement; next.achievement_pk > 0) {
        MemServerAchievement[next.achievement_pk] = {static_cast<std::uint32_t>(next.achievement_code),
                                                     next.achievement_state};
        if (auto* row = rowOf(next.achievement_pk)) AddAchievement(*row, next.achievement_pk, 0, false);
    }

    if (!MemAllRecieveList.empty())
        RequestResult(MemAllRecieveList.front());
    else if (MemPopupData)
        CPopupManager::GetInst().OpenPopup({.MemOpenType = Common::ePopupOpenType::OpenAllReciveResult,
                                            .MemTitle = GetString(962),
                                            .MemOktext = GetString(836),
                                            .MemResultData = std::exchange(MemPopupData, {})});
    if (auto* window = CNGUIAchievement::opened()) window->ScrollSetting();
    MemNewState = CheckComplete();
}

void AchievementMgr::addReward(const C2G_ACHIEVEMENT_REWARD_ACK& ack) {
    switch (const auto kind = static_cast<Kind>(ack.Type)) {
        case Kind::Card:
            if (const auto& soldier = ack.Soldier; soldier.soldier_pk > 0) {
                roster().InputData(soldier.soldier_pk, soldier.soldier_code, false, soldier.level, true,
                                   soldier.enchant);
                CNGUIGetItemPopup::show(CNGUIGetItemPopup::EarnedSoldier, soldier.soldier_code);
            }
            break;
        case Kind::SkillBook:
            if (ack.ItemData.item_pk > 0) {
                ownItems().AddNewItem(ack.ItemData, true);
                CNGUIGetItemPopup::show(CNGUIGetItemPopup::EarnedItem, ack.ItemData.item_code);
            }
            break;
        case Kind::FriendGacha:
        case Kind::ItemGacha:
            if (const auto* row = rowOf(ack.Achievement_PK))
                CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, row->MemResultValue);
            break;
        default: addCurrency(kind, ack.Code, MemAllRecieveList.empty() ? nullptr : &*MemPopupData);
    }
}

void AchievementMgr::addCurrency(Kind kind, std::int32_t value, CAllResultData* sum) {
    const auto* currency = currencyOf(kind);
    if (!currency) return;
    auto& player = CPlayerManager::GetInst();
    const auto gained = std::int64_t(value) - (currency->balance ? player.MemPlayerData.*currency->balance : 0);
    if (sum) {
        (*sum).*currency->sum += static_cast<int>(gained);
    } else {
        const int points = kind == Kind::Cash ? std::exchange(m_RewardVP, 0) : 0;
        player.MemVP += points;
        CAllResultData gains;
        gains.*currency->sum = static_cast<int>(gained);
        CPopupManager::GetInst().OpenPopup({.MemOpenType = Common::ePopupOpenType::OpenQuestFlare,
                                            .MemBtnType = Common::ePopupBtnType::Type_Ok,
                                            .MemTitle = GetString(962),
                                            .MemBody = GetString(currency->before) +
                                                       (points > 0 ? grouped(points) + "VP , " : "") +
                                                       withUnit(gained, GetString(currency->after)),
                                            .MemOktext = GetString(currency->ok),
                                            .rewards = Reward::all(gains)});
    }
    if (kind == Kind::AurelLight) value -= events().MemEventType1.CostValue;
    if (currency->set) (player.*currency->set)(value);
}

// Not called by the game

bool AchievementMgr::CheckStartAhevement(std::uint32_t code) {
    const auto* star = tables().MemStarAchievementData.find(code);
    return star && isComplete(*star);
}

void AchievementMgr::ChangeAchievement(eAchievementType type, std::uint32_t oldcode, std::uint32_t newcode) {
    auto* list = listOf(type);
    auto *old = tables().MemAchievementData.find(oldcode), *next = tables().MemAchievementData.find(newcode);
    if (!list || !old) return;
    if (type == eAchievementType::Daily || newcode == 0) {
        old->MemGetResult = true;
    } else if (next && std::erase(*list, old)) {
        old->MemTabType = eAchievementType::None;
        next->MemTabType = type;
        next->MemNowValue = 0;
        list->push_back(next);
    }
}
