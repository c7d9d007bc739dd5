// Items grow by enchanting, by promotion to the next grade, and in the guild's factory.
#include "data/item_growth.h"

#include "data/guild_rules.h"
#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
// Removes an item from the bag and returns its kind. If a request names the same key twice, the second call refuses it.
const CItemData& useUp(User& user, Key pk) {
    const auto item = itemOf(user, pk);
    require(!item.equiped_soldier, ERR_ITEM_EQUIPED_OTHERCHAR);
    std::erase_if(user.data.ItemDataList, [&](auto& one) { return one.item_pk == pk; });
    return itemKind(item.item_code);
}

C2G_ITEM_ENCHANT_ACK enchant(World& world, User& user, const C2G_ITEM_ENCHANT_REQ& request) {
    const auto& keys = request.MaterialItemPKList;
    require(!keys.empty(), ERR_ITEM_ENCHANT_MATERIALITEMCOUNT_EMPTY);
    require(std::ssize(keys) <= ItemGrowth::maxMaterials, ERR_ITEM_ENCHANT_MATERIALITEMCOUNT_ISOVER);
    std::vector<const CItemData*> materials;
    for (const auto pk : keys) materials.push_back(&useUp(user, pk));

    auto& item = itemOf(user, request.EnchantItemPK);
    const auto& kind = itemKind(item.item_code);
    require(ItemGrowth::canGrow(kind), ERR_ITEM_NOT_ALLOW_ENCHANT);
    require(ItemGrowth::canStrengthen(kind, item.enchant), ERR_ITEM_ENCHANT_MAX);
    const auto result = ItemGrowth::strengthen(
        kind, item.enchant, item.enchant_exp, materials,
        {world.factor(EVENT_TYPE::ENCHANT_ITEM_EXP), world.factor(EVENT_TYPE::ENCHANT_ITEM_GOLD)});
    item.enchant = static_cast<std::int8_t>(result.level);
    item.enchant_exp = result.exp;

    const C2G_ITEM_ENCHANT_ACK ack{
        .ItemData = item, .DeleteItemPKList = keys, .ChangeMoney = pay(world, user, Goods::gold, result.price)};
    count(world, user, Deed::strengthening);
    return ack;
}

// Keeps the second option of the old item. Its value is drawn anew for the new grade, but never gets lower.
void keepOptions(Dice& dice, const SItemData& old, SItemData& item) {
    for (const auto* option : tables().GetItemOptionDictionary(itemKind(item.item_code).StatValue2))
        if (old.suboption1value && static_cast<std::int32_t>(option->Option) == old.suboption1) {
            item.suboption1 = old.suboption1;
            item.suboption1value = std::max(old.suboption1value, dice.between(option->NinValue, option->MaxValue));
        }
}

// Returns the next grade of an item, worn by the same soldier. Its first option is at least as strong as that of the
// old item with its enchant levels.
SItemData nextGrade(World& world, const SItemData& old, std::int32_t code, Key pk) {
    auto item = makeItem(code, pk, &world.dice);
    item.equiped_soldier = old.equiped_soldier;
    item.equiped_type = old.equiped_type;
    if (const auto* option =
            tables().GetItemOption(itemKind(old.item_code).StatValue1, static_cast<Common::eItemStat>(old.mainoption)))
        item.mainvalue = std::max(item.mainvalue, old.mainvalue + option->EnchatPlusValue * old.enchant);
    return item;
}

C2G_ITEM_ADVANCE_ACK advance(World& world, User& user, const C2G_ITEM_ADVANCE_REQ& request) {
    auto& item = itemOf(user, request.ItemPK);
    const auto& kind = itemKind(item.item_code);
    const bool fixed = request.Type == 1;
    const auto next = fixed ? kind.FixUpGradeId : static_cast<std::int32_t>(kind.UpGradeID);
    require(ItemGrowth::canPromote(kind, item.enchant), ERR_ITEM_ADVANCE_NOTENCHANT);
    require(next && (fixed || request.Type == 0), ERR_ADVANCEITEM_ISNOTFOUNT);

    auto promoted = nextGrade(world, item, next, item.item_pk);
    if (fixed) keepOptions(world.dice, item, promoted);
    item = promoted;

    const auto gold = pay(world, user, Goods::gold, ItemGrowth::promotionPrice(kind, fixed));
    announce(world, user, Gain::ITEM_GET_ADVANCE, next);
    return {.ChangeItem = promoted, .ChangeMoney = gold};
}

// The stacks that a recipe's stones are taken from, with what is left. The request must name them.
struct Stones {
    SMaterialItemData first, second;
};
Stones payStones(User& user, const CItemMakeData& recipe, const C2G_ITEM_PRODUCE_REQ& request) {
    const auto payOne = [&](std::uint32_t code, int count, Key stack) {
        if (!count) return SMaterialItemData{};
        const auto left = Server::payStones(user, static_cast<std::int32_t>(code), count, ERR_ITEM_NOTENOUGH_COUNT);
        require(left.item_pk == stack, ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL);
        return left;
    };
    return {payOne(recipe.MaterialGrade3, recipe.MaterialValue3, request.MaterialItemPK_Third),
            payOne(recipe.MaterialGrade4, recipe.MaterialValue4, request.MaterialItemPK_Four)};
}

// Combines two skill books of the same grade into the next volume of the first one.
SItemData combineBooks(World& world, User& user, const CItemMakeData& recipe, const C2G_ITEM_PRODUCE_REQ& request) {
    const auto& first = useUp(user, request.MaterialItemPK_First);
    for (const auto* book : {&first, &useUp(user, request.MaterialItemPK_Second)})
        require(book->IsSkillBook() && book->Grade == recipe.MaterialGrade1, ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL);
    require(first.UpGradeID != 0, ERR_ITEM_RACIPE_ISNOTFOUNT);
    return gainItem(world, user, first.UpGradeID);
}

// Improves equipment of the highest normal grade. It stays on the soldier who wears it.
SItemData improveEquipment(World& world, User& user, const CItemMakeData& recipe, const C2G_ITEM_PRODUCE_REQ& request) {
    auto& item = itemOf(user, request.MaterialItemPK_First);
    const auto& kind = itemKind(item.item_code);
    require(GuildRules::factoryRecipe(kind, item.enchant) == recipe.MakeType && kind.UpGradeID,
            ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL);
    auto forged = nextGrade(world, item, static_cast<std::int32_t>(kind.UpGradeID), world.nextPk());
    keepOptions(world.dice, item, forged);
    return item = forged;
}

C2G_ITEM_PRODUCE_ACK produce(World& world, User& user, const C2G_ITEM_PRODUCE_REQ& request) {
    const auto& recipe = require(tables().GetItemMake(static_cast<Common::eRareItemType>(request.ProduceType)),
                                 ERR_ITEM_RACIPE_ISNOTFOUNT);
    const bool usesBooks = recipe.MaterialType1 == Common::eItemType::eSkillBook;
    C2G_ITEM_PRODUCE_ACK ack{.NewItem = (usesBooks ? combineBooks : improveEquipment)(world, user, recipe, request),
                             .DeleteItemDataList = {request.MaterialItemPK_First}};
    if (usesBooks) ack.DeleteItemDataList.push_back(request.MaterialItemPK_Second);
    const auto left = payStones(user, recipe, request);
    ack.MaterialItemPK = left.first.item_pk;
    ack.MaterialItemCount = left.first.itemcount;
    ack.MaterialItemPK2 = left.second.item_pk;
    ack.MaterialItemCount2 = left.second.itemcount;
    ack.ChangeMoney = pay(world, user, Goods::gold, recipe.MakeGold);
    announce(world, user, Gain::ITEM_GET_PRODUCE, ack.NewItem.item_code);
    return ack;
}

const Handler handlers[] = {enchant, advance, produce};
}
}
