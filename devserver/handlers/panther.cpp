// The panther hall: the player draws one of three random rewards, every four hours for free, otherwise for a price.
#include <nlohmann/json.hpp>

#include "data/limits.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"

namespace Server {
namespace {
enum Payment { nothing, crystals, byHonor };
enum Type { soldier = 1, equipment, skillBook, material, gold, aurelLight = 21 };
enum Receipt { notTaken, justTaken, takenBefore };

struct PantherBoard {
    std::vector<SPanterRewardInfo> slots;
};
const PerUser<PantherBoard> pantherBoards{"panther board"};
constexpr std::chrono::hours freeCardInterval{4};

// Shortens the wait for the next free reward if it was set while the clock was far ahead.
const NewDay limitCardWait{[](World& world, User& user, Day) {
    auto& next = user.data.PanterData.ReceiptTime;
    next = std::min(next, world.now + freeCardInterval);
}};

const nlohmann::json& drawLine(Dice& dice) {
    static const auto lines = nlohmann::json::parse(serverContent("panther.json"), nullptr, true, true);
    int totalWeight = 0;
    for (auto& line : lines) totalWeight += line.at("weight").get<int>();
    int roll = dice.between(1, totalWeight);
    return *std::find_if(lines.begin(), lines.end(),
                         [&](const nlohmann::json& line) { return (roll -= line.at("weight").get<int>()) <= 0; });
}

SPanterRewardInfo drawSlot(Dice& dice) {
    const auto& line = drawLine(dice);
    const auto oneOf = [&](const char* key) { return dice.pick(line.at(key).get<std::vector<int>>()); };
    if (line.contains("gold")) return {.RewardType = gold, .RewardValue = oneOf("gold")};
    if (line.contains("aurelLight")) return {.RewardType = aurelLight, .RewardValue = oneOf("aurelLight")};
    if (line.contains("rank"))
        return {.RewardType = soldier, .RewardCode = drawSoldier(dice, oneOf("rank")), .RewardValue = 1};

    const int code = oneOf("kinds") + line.at("grade").get<int>();
    if (!itemKind(code).IsEquip())
        return {
            .RewardType = itemKind(code).IsSkillBook() ? skillBook : material, .RewardCode = code, .RewardValue = 1};
    const auto item = makeItem(code, 0, &dice);
    return {.RewardType = equipment,
            .RewardCode = code,
            .RewardValue = 1,
            .RewardMainOp = item.mainoption,
            .RewardMainOpValue = item.mainvalue,
            .RewardSubOp1 = item.suboption1,
            .RewardSubOpValue1 = item.suboption1value,
            .RewardSubOp2 = item.suboption2,
            .RewardSubOpValue2 = item.suboption2value};
}

// Grants the reward in a slot. Equipment gets the options that the board shows.
Granted grantSlot(World& world, User& user, const SPanterRewardInfo& slot) {
    const auto goods = slot.RewardType == soldier      ? Goods::soldier
                       : slot.RewardType == gold       ? Goods::gold
                       : slot.RewardType == aurelLight ? Goods::aurelLight
                                                       : Goods::item;
    auto got = grant(world, user, {goods, slot.RewardValue, slot.RewardCode});
    if (slot.RewardType != equipment) return got;
    auto& item = itemOf(user, got.item().item_pk);
    item.mainoption = slot.RewardMainOp;
    item.mainvalue = slot.RewardMainOpValue;
    item.suboption1 = slot.RewardSubOp1;
    item.suboption1value = slot.RewardSubOpValue1;
    item.suboption2 = slot.RewardSubOp2;
    item.suboption2value = slot.RewardSubOpValue2;
    return {.items = {item}};
}

// A player who pays with crystals gets another reward of the last board. In all other cases, a new board is drawn.
C2G_PANTER_RECEIPT_ACK takeCard(World& world, User& user, const C2G_PANTER_RECEIPT_REQ& request) {
    auto& slots = pantherBoards.edit(world, user).slots;
    auto& next = user.data.PanterData.ReceiptTime;
    require(request.CheckCash <= byHonor, ERR_PANTER_RECEIPT);
    requireRoom(user, 1, 1);
    if (request.CheckCash == nothing) require(next <= world.now, ERR_PANTER_NOT_RECEIPT_TIME);
    if (request.CheckCash == byHonor) pay(world, user, Goods::honor, rule(71));
    if (request.CheckCash == crystals) {
        pay(world, user, Goods::crystals, Limits::cardPrice, ERR_PANTER_RECEIPT);
    } else {
        slots = {drawSlot(world.dice), drawSlot(world.dice), drawSlot(world.dice)};
        next = world.now + freeCardInterval;
    }

    std::vector<int> untaken;
    for (int i = 0; i < std::ssize(slots); ++i)
        if (slots[i].Receipt == notTaken)
            untaken.push_back(i);
        else
            slots[i].Receipt = takenBefore;
    require(!untaken.empty(), ERR_PANTER_RECEIPT);
    const int taken = world.dice.pick(untaken);
    slots[taken].Receipt = justTaken;

    const auto got = grantSlot(world, user, slots[taken]);
    const auto& own = user.own();
    return {.PanterRewardList = slots,
            .GetNumber = taken,
            .CheckCash = request.CheckCash,
            .SoldierData = got.soldier(),
            .ItemData = got.item(),
            .MaterialItemData = got.stack,
            .PanterData = user.data.PanterData,
            .UpdateCash = own.cash,
            .UpdateBuyCash = own.buycash,
            .UpdateGold = own.gold,
            .UpdateHonor = own.honor,
            .UpdateAurelLight = own.aurellight};
}

C2G_PANTER_REFRESH_ACK refresh(World&, User&, const C2G_PANTER_REFRESH_REQ&) {
    return {.Result = ERR_PANTER_USE_FREE_REFRESH};
}

const Handler handlers[] = {takeCard, refresh};
}
}
