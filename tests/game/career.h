#pragma once
#include <set>

#include "data/item_growth.h"
#include "data/soldier_growth.h"
#include "data/weekly_hours.h"
#include "devserver/drops.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "player/soldier_data_manager.h"

// Simulates a player who plays an hour a day, spends no money, and follows the game's advice. The stand-in server takes
// the costs and gives the rewards; the caller decides who wins a battle.
class Career {
public:
    explicit Career(DateTime start, unsigned seed) : world(start, seed), noon(start) {
        world.setTime(start);
        world.sessions = {&session};
        world.newPlayerPreset = Server::playerPreset("newcomer");
        ask(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test"});
        ask(C2G_USER_CREATE_REQ{"Mira"});
        ask(C2G_USER_DATA_REQ{1});
    }

    int day = 1, battles = 0;

    const Server::User& user() const { return *world.findUser(session.user); }

    // Returns the team of five: the strongest soldier of each role, then the strongest others. No two have the same
    // name.
    std::vector<SSoldierData> team() const {
        auto all = user().data.SoldierDataList;
        std::erase_if(all, [](auto& one) { return Growth::isFodder(kind(one)); });
        std::ranges::stable_sort(all, std::greater(), strength);
        std::set<std::string_view> names;
        std::erase_if(all, [&](auto& one) { return !names.insert(kind(one).MemEName).second; });
        std::set<eMercenaryType> roles;
        std::ranges::stable_partition(all, [&](auto& one) { return roles.insert(kind(one).MemType).second; });
        all.resize(std::min<std::size_t>(all.size(), 5));
        return all;
    }

    // Returns the other players whose level is closest to this player's.
    std::vector<const Server::User*> rivals(std::size_t count) const {
        std::vector<const Server::User*> all;
        for (auto& [pk, other] : world.users())
            if (pk != session.user) all.push_back(&other);
        const auto gap = [&](auto* one) { return std::abs(one->own().level - user().own().level); };
        std::ranges::stable_sort(all, {}, gap);
        all.resize(count);
        return all;
    }

    // Enters a stage. If the player lacks keys, or has fought all battles of a day, time passes first.
    void enter(std::int32_t stage) {
        while (!mayEnter(stage)) startNextVisit();
    }
    void finish(std::int32_t stage, bool won) {
        const std::int8_t result = won ? 1 : 2;
        std::vector<std::int64_t> fought;
        for (auto& one : team()) fought.push_back(one.soldier_pk);
        if (isWeekly(stage))
            ask(C2G_ANCIENTTEMPLE_REWARD_REQ{stage, fought, 90, result});
        else
            ask(C2G_REWARD_DUNGEON_CLEAR_REQ{
                .MapID = stage, .Star = 3, .ClearTimetick = 90, .EnterSoldierPKList = fought, .Result = result});
        improveTeam();
    }
    // Repeats won stages and weekly dungeons for the materials that the team needs most.
    void practise(int times) {
        for (; times > 0; --times) {
            auto stage = bestToRepeat();
            for (; !mayEnter(stage); stage = bestToRepeat()) startNextVisit();
            finish(stage, true);
        }
    }

    std::string summary() const {
        auto text =
            fmt::format("day {}, battle {}, level {}, {} gold:", day, battles, user().own().level, user().own().gold);
        for (auto& one : team()) text += fmt::format(" {}*{}+{}", kind(one).MemEName, kind(one).MemRank, one.enchant);
        return text;
    }

private:
    static constexpr int battlesADay = 40, visitsADay = 3;
    static constexpr int oneForHonour = 2000, oneForCrystals = 3000, elevenForCrystals = 4000;  // summons in the shop
    Server::World world;
    Server::Session session;
    Server::Dice dice{1};  // to estimate what stages drop
    DateTime noon;
    int visits = 1, battlesLeft = battlesADay;

    template <class Req>
    bool ask(const Req& request) {
        session.outbox.clear();
        const auto message = Server::Message::of(request);
        Server::handle(world, session, message);
        const auto* answer = Server::find(session.outbox, &Server::Message::id, answerOf(message.id));
        return !answer || !answer->body.starts_with('\x08');  // only an error has the result field, which comes first
    }

    static bool isWeekly(std::int32_t stage) {
        return tables().GetDungeonBaseData(stage)->Type == Common::eMapType::Dailly;
    }
    bool mayEnter(std::int32_t stage) {
        if (!battlesLeft || !(isWeekly(stage) ? ask(C2G_ANCIENTTEMPLE_ENTER_REQ{stage})
                                              : ask(C2G_DUNGEON_ENTER_REQ{.DungeonID = stage, .Check = 1})))
            return false;
        --battlesLeft;
        ++battles;
        return true;
    }

    static const MercenaryBase& kind(const SSoldierData& one) { return Server::soldierKind(one.soldier_code); }
    static Growth::Soldier growth(const SSoldierData& one) {
        return {&kind(one), one.enchant, static_cast<std::uint32_t>(one.enchantexp), one.transcend};
    }
    static float strength(const SSoldierData& one) {
        using Stats = CSoldierDataManager;
        return Stats::GetSoldierAttack(kind(one), one.enchant, one.level, false) +
               Stats::GetSoldierDefence(kind(one), one.enchant, one.level, false) +
               Stats::GetSoldierMaxHp(kind(one), one.enchant, one.level, false) / 8;
    }
    static int itemValue(const SItemData& item) {
        return static_cast<int>(Server::itemKind(item.item_code).Grade) * 20 + item.enchant;
    }

    void startNextVisit() {
        if (battlesLeft && visits++ < visitsADay) {
            world.setTime(world.now + std::chrono::hours(3));
        } else {
            visits = 1;
            battlesLeft = battlesADay;
            ++day;
            world.setTime(noon += std::chrono::days(1));
            ask(C2G_SHOP_BUY_REQ{.ShopIndex = oneForCrystals, .FreeBuy = 1});
            for (std::uint8_t gift = 1; gift <= 6; ++gift) ask(C2G_NEWUSER_REWARD_REQ{gift, 1});
        }
        for (std::int8_t step = 1; step <= 4; ++step) ask(C2G_TR_KEYREWARD_REWARD_REQ{step});
        for (std::uint8_t step = 1; step <= 5; ++step) ask(C2G_TR_ACCESSTIME_REWARD_REQ{step});
        ask(C2G_PANTER_RECEIPT_REQ{0, 1});
        improveTeam();
    }

    void improveTeam() {
        collectRewards();
        while (user().own().cash >= 1000 && ask(C2G_SHOP_BUY_REQ{.ShopIndex = elevenForCrystals})) train();
        while (ask(C2G_SHOP_BUY_REQ{.ShopIndex = oneForHonour})) {
        }
        equipTeam();
        train();
        evolve();
        strengthen();
        const auto boardPrice = [&] { return Server::rule(434, {double(user().own().boardlevel_atk)}); };
        while (user().own().gold > 5 * boardPrice() + 20000 && ask(C2G_BOARD_LEVELUP_REQ{0})) {
        }
    }

    // Takes all rewards of quests, achievements, stars and mails.
    void collectRewards() {
        constexpr int towerQuest = 2003, firstFloor = 7000001, conditionMet = 2, achievementTaken = 2;
        const auto* tower = Server::find(user().data.QuestList, &SQuest::quest_id, towerQuest);
        if (tower && tower->progress_state != conditionMet) ask(C2G_DESINTY_TOWER_ENTER_REQ{firstFloor});
        for (const auto data = user().data; auto& quest : data.QuestList)
            if (quest.progress_state == conditionMet &&
                ask(C2G_QUEST_COMPLETE_REQ{static_cast<std::int16_t>(quest.quest_id)}))
                return collectRewards();  // the next quest may be complete already
        for (const auto data = user().data; auto& own : data.AchievementList)
            if (own.achievement_state != achievementTaken &&
                own.now_count >= tables().MemAchievementData.find(own.achievement_code)->MemMaxValue)
                ask(C2G_ACHIEVEMENT_REWARD_REQ{own.achievement_pk});
        for (auto& goal : tables().MemStarData)
            if (goal.Type == Common::eStarType::Dungeon && user().data.StarData.dungeon_count >= goal.MaxValue)
                ask(C2G_STAR_REWARD_REQ{static_cast<std::int32_t>(goal.ID)});
        for (const auto data = user().data; auto& mail : data.MailBoxDataList)
            ask(C2G_MAILBOX_REWARDGET_REQ{mail.mailbox_pk});
    }

    void equipTeam() {
        for (auto& one : team())
            for (int part = 1; part <= 3; ++part) {
                const auto worn = Server::wornBy(user(), one.soldier_pk);
                const auto* old = Server::find(worn, &SItemData::equiped_type, part);
                SItemData best = old ? *old : SItemData{};
                for (auto& item : user().data.ItemDataList) {
                    const auto& itemRow = Server::itemKind(item.item_code);
                    if (!item.equiped_soldier && ItemGrowth::canGrow(itemRow) &&
                        static_cast<int>(itemRow.Type) + 1 == part &&
                        (!best.item_pk || itemValue(item) > itemValue(best)))
                        best = item;
                }
                if (best.item_pk && !best.equiped_soldier)
                    ask(C2G_ITEM_EQUIP_REQ{one.soldier_pk, best.item_pk, static_cast<std::int8_t>(part)});
            }
    }

    // Enchants the whole team to +12, and then one soldier after another until they can evolve. Soldiers that would
    // give too little experience for the price are sold.
    void train() {
        const auto best = team();
        const bool oneByOne = std::ranges::all_of(best, [](auto& one) { return one.enchant >= 12; });
        const SSoldierData* trainee = nullptr;
        for (auto& one : best)
            if (!Growth::atEnchantCap(growth(one)) &&
                (!trainee || (oneByOne ? one.enchant > trainee->enchant : one.enchant < trainee->enchant)))
                trainee = &one;

        C2G_SOLDIER_ENCHANT_REQ training;
        C2G_SOLDIER_SALE_MULTI_REQ sale;
        for (auto& one : user().data.SoldierDataList) {
            if (Server::find(best, &SSoldierData::soldier_pk, one.soldier_pk) ||
                one.soldier_pk == user().own().leadersoldier_pk)
                continue;
            const bool isMaterial = trainee && Growth::canBeMaterial(kind(one)) &&
                                    static_cast<float>(Growth::materialExp(growth(one), kind(*trainee))) * 4 >=
                                        Growth::enchantGold(kind(*trainee).MemRank, 1, 1);
            auto& keys = isMaterial ? training.MaterialSoldierPKList : sale.SaleSoldierPK;
            if (keys.size() < Growth::maxMaterials) keys.push_back(one.soldier_pk);
        }
        if (trainee) training.EnchantSoldierPK = trainee->soldier_pk;
        const bool sold = !sale.SaleSoldierPK.empty() && ask(sale);
        if ((!training.MaterialSoldierPKList.empty() && ask(training)) || sold) train();
    }

    // Returns the stone from which players can combine this one, or null if they can't. Only the stones of the four
    // roles can be combined.
    static const CItemData* ingredientOf(const CItemData& stone) {
        if (stone.Type < Common::eItemType::eFriendstone_B) return nullptr;
        return tables().MemItemDictionary.first([&](auto& item) { return item.UpGradeID == stone.Code; });
    }
    // Combines stones until the player has `count` of this code. Returns false if that isn't possible.
    bool obtain(std::uint32_t code, int count) {
        const auto held = [&] {
            const auto* stack = Server::find(user().data.MaterialItemDataList, &SMaterialItemData::item_code,
                                             static_cast<std::int32_t>(code));
            return stack ? stack->itemcount : 0;
        };
        while (held() < count) {
            const auto* ingredient = ingredientOf(*tables().GetItemData(code));
            if (!ingredient || !obtain(ingredient->Code, ingredient->UpGradeValue) ||
                !ask(C2G_MATERIALITEM_COMBINE_REQ{.ItemCode = static_cast<std::int32_t>(ingredient->Code), .Check = 1}))
                return false;
        }
        return true;
    }
    void evolve() {
        for (auto& one : team())
            if (Growth::mayEvolve(growth(one)) && std::ranges::all_of(Growth::evolveStones(kind(one)), [&](auto& need) {
                    return obtain(need.code, need.count);
                }))
                ask(C2G_SOLDIER_EVOLUTION_REQ{one.soldier_pk});
    }

    // Strengthens the team's items with spare ones. Then sells skill books, and spare items if there are more than ten.
    void strengthen() {
        for (auto& one : team())
            for (auto& item : Server::wornBy(user(), one.soldier_pk)) {
                const auto& itemRow = Server::itemKind(item.item_code);
                if (ItemGrowth::canPromote(itemRow, item.enchant) && user().own().gold > 2 * itemRow.UpGradeGold)
                    ask(C2G_ITEM_ADVANCE_REQ{.ItemPK = item.item_pk});
                C2G_ITEM_ENCHANT_REQ request{.EnchantItemPK = item.item_pk};
                for (auto& spare : user().data.ItemDataList)
                    if (!spare.equiped_soldier && !Server::itemKind(spare.item_code).IsSkillBook() &&
                        request.MaterialItemPKList.size() < ItemGrowth::maxMaterials)
                        request.MaterialItemPKList.push_back(spare.item_pk);
                if (ItemGrowth::canStrengthen(itemRow, item.enchant) && user().own().gold > 10 * itemRow.EnchantGold)
                    ask(request);
            }
        C2G_ITEM_SALE_MULTI_REQ sale;
        for (int held = 0; auto& item : user().data.ItemDataList)
            if (!item.equiped_soldier && (Server::itemKind(item.item_code).IsSkillBook() || ++held > 10) &&
                sale.SaleItemPK.size() < 10)
                sale.SaleItemPK.push_back(item.item_pk);
        ask(sale);
    }

    // Returns the won stages, and the weekly dungeons that are open and not too hard for the player's level.
    std::vector<std::int32_t> repeatable() const {
        std::vector<std::int32_t> stages;
        for (auto& won : user().data.DungeonDataList) stages.push_back(won.mapid);
        for (const auto index : tables().MemDailyDungeon.keys())
            for (const auto* row : tables().MemDailyDungeon.group(index))
                if (WeeklyHours::stateAt(*row, world.now).status == WeeklyHours::State::open &&
                    rulesOf(row->MapID).MemMonsterLevel <= user().own().level)
                    stages.push_back(row->MapID);
        return stages;
    }
    static const ServerDungeonData& rulesOf(std::int32_t stage) { return *tables().GetDungeonMonsterDB(stage).front(); }

    // Returns the stage that gives the most valuable stones per key for the next evolutions. If no stage gives any,
    // returns the one with the best straw soldiers, which are material for enchanting.
    std::int32_t bestToRepeat() {
        std::map<int, float> wanted;
        for (auto& one : team())
            if (Growth::mayEvolve(growth(one)))
                for (auto& need : Growth::evolveStones(kind(one)))
                    if (!obtain(need.code, need.count))
                        for (const auto* stone = tables().GetItemData(need.code); stone; stone = ingredientOf(*stone))
                            wanted[static_cast<int>(stone->Code)] = std::pow(3.f, static_cast<float>(stone->Grade));
        const auto valuePerKey = [&](std::int32_t stage) {
            auto& drops = dropsOf[stage];
            while (drops.size() < 200)
                drops.push_back(isWeekly(stage) ? Server::drawListedReward(dice, stage)
                                                : Server::drawStoryReward(dice, stage));
            float sum = 0;
            for (auto& drop : drops)
                if (const auto found = wanted.find(drop.code); found != wanted.end())
                    sum += found->second * static_cast<float>(drop.amount);
            return sum / static_cast<float>(rulesOf(stage).KeyValue);
        };
        const auto best = [&] { return std::ranges::max(repeatable(), {}, valuePerKey); };
        if (const auto stage = best(); valuePerKey(stage) > 0) return stage;
        wanted.clear();
        for (const int straw : {9011, 9013, 9015})
            wanted[straw] = static_cast<float>(Server::soldierKind(straw).MemMaterialValue);
        return best();
    }
    std::map<std::int32_t, std::vector<Server::Gift>> dropsOf;  // 200 random rewards of each stage, as an estimate
};
