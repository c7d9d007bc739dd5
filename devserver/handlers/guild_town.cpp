// Requests of members in their guild's town.
#include "devserver/guild.h"

#include "devserver/handler.h"
#include "devserver/keys.h"
#include "devserver/rules.h"

using namespace Common;

namespace Server {
namespace {
constexpr int upgradeSwitch = 37;  // number of a content switch; while it is on, sub-masters can upgrade buildings too
constexpr std::chrono::seconds upgradeLockTime{10};

C2G_GUILD_AGIT_ATTENDANCE_ACK attend(World& world, User& user, const C2G_GUILD_AGIT_ATTENDANCE_REQ&) {
    auto& guild = guildOf(world, user);
    if (auto& member = memberOf(guild, user.pk()); member.attendedAt == DateTime())
        registerAttendance(world, guild, member);
    C2G_GUILD_AGIT_ATTENDANCE_ACK ack{.CheckMemberList = membersOf(world, guild)};
    std::erase_if(ack.CheckMemberList, [](auto& member) { return member.attendance_time == DateTime(); });
    return ack;
}

C2G_GUILD_GOLD_DONATE_ACK donateGold(World& world, User& user, const C2G_GUILD_GOLD_DONATE_REQ& request) {
    auto& guild = guildOf(world, user);
    auto& member = memberOf(guild, user.pk());
    require(request.Gold >= GuildRules::minDonation, ERR_USER_WANT_MONEY);
    const auto gold = pay(world, user, Goods::gold, request.Gold);
    donate(guild, member, request.Gold, world.now);
    return {.User_DonateGold = member.donated, .Guild_DonateGold = guild.fund, .Gold = gold};
}

// Upgrades a building, and tells all members. For some seconds after that, other officers can't upgrade it: they may
// have sent their request before their game received the new level.
C2G_GUILD_AGIT_UPGRADE_ACK upgradeBuilding(World& world, User& user, const C2G_GUILD_AGIT_UPGRADE_REQ& request) {
    using GuildRules::Obstacle;
    auto& guild = guildOf(world, user);
    const auto& member = requireOfficer(guild, user);
    require(member.isMaster() || user.flags.ContentsFlags >> (upgradeSwitch - 1) & 1, ERR_GUILD_NOT_POWER);
    auto& building = require(buildingOf(guild, request.Type), ERR_GUILD_AGIT_MAX_LEVEL);
    const bool justUpgraded = building.upgradedAt <= world.now && world.now < building.upgradedAt + upgradeLockTime;
    require(building.upgradedBy == user.pk() || !justUpgraded, ERR_GUILD_GOODS_GET_NOT_TIME);

    const auto obstacle = GuildRules::upgradeObstacle(building.level, guild.level, guild.fund);
    require(obstacle != Obstacle::lastLevel, ERR_GUILD_AGIT_MAX_LEVEL);
    require(obstacle != Obstacle::fund, ERR_GUILD_BUILD_SPEND_LACK);
    require(obstacle == Obstacle::none, ERR_GUILD_LEVEL_OVER);
    upgrade(guild, building);
    building.upgradedBy = user.pk();
    building.upgradedAt = world.now;

    const C2G_GUILD_AGIT_UPGRADE_ACK ack{
        .Gold = guild.fund,
        .Use_Gold = building.spent,
        .Type = request.Type,
        .Level = building.level,
        .MaxMember = static_cast<std::int16_t>(GuildRules::memberLimit(guild.castle.level))};
    sendToMembers(world, guild, ack, user.pk());
    return ack;
}

C2G_GUILD_SKILL_EQUIP_ACK chooseSkills(World& world, User& user, const C2G_GUILD_SKILL_EQUIP_REQ& request) {
    auto& guild = guildOf(world, user);
    const std::array skills{request.Skill_1, request.Skill_2, request.Skill_3, request.Skill_4};
    for (int slot = 0; slot < std::ssize(skills); ++slot) {
        if (!skills[slot]) continue;
        require(slot < GuildRules::openSkillSlots(guild.altar.level), ERR_GUILD_SKILL_OVER);
        const auto& skill = require(tables().GetGuildSkillData(skills[slot]), ERR_GUILD_SKILL_NOT_EQUIP);
        require(skill.UnlockLevel <= guild.altar.level, ERR_GUILD_SKILL_LAB_LEVEL_OVER);
        require(std::ranges::count(skills, skills[slot]) == 1, ERR_GUILD_SKILL_NOT_EQUIP);
    }
    auto& member = memberOf(guild, user.pk());
    std::tie(member.skill_1, member.skill_2, member.skill_3, member.skill_4) = std::tuple_cat(skills);
    return {};
}

// Turns soldiers and items into gallons. Items that these soldiers wear are lost too, but add nothing.
C2G_GUILD_COIN_MAKE_ACK refine(World& world, User& user, const C2G_GUILD_COIN_MAKE_REQ& request) {
    auto& guild = guildOf(world, user);
    const GuildRules::Refinery refinery{guild.refinery.level, guild.level};
    C2G_GUILD_COIN_MAKE_ACK ack;
    int gallons = 0;
    for (const auto pk :
         {request.SoldierPK_1, request.SoldierPK_2, request.SoldierPK_3, request.SoldierPK_4, request.SoldierPK_5}) {
        if (!pk) continue;
        const auto soldier = soldierOf(user, pk);
        const auto& kind = soldierKind(soldier.soldier_code);
        require(GuildRules::canRefine(kind), ERR_SOLDIER_TRANSCEND_IN_ENCHANT);
        gallons += GuildRules::gallonsOf(
            {&kind, soldier.enchant, static_cast<std::uint32_t>(soldier.enchantexp), soldier.transcend}, refinery);
        const auto worn = dismiss(user, pk).DeleteEquipItemPK;
        ack.SoldierPKList.push_back(pk);
        ack.ItemPKList.insert(ack.ItemPKList.end(), worn.begin(), worn.end());
    }
    for (const auto pk : {request.ItemPK_1, request.ItemPK_2, request.ItemPK_3, request.ItemPK_4, request.ItemPK_5}) {
        if (!pk) continue;
        const auto item = itemOf(user, pk);
        require(!item.equiped_soldier, ERR_ITEM_EQUIPED_OTHERCHAR);
        gallons += GuildRules::gallonsOf(itemKind(item.item_code), item.enchant, item.enchant_exp, refinery);
        std::erase_if(user.data.ItemDataList, [&](auto& one) { return one.item_pk == pk; });
        ack.ItemPKList.push_back(pk);
    }
    require(!ack.SoldierPKList.empty() || !ack.ItemPKList.empty(), ERR_ITEM_ENCHANT_MATERIALITEMCOUNT_EMPTY);

    const auto full = GuildRules::refineryBarSize(refinery.level);
    const bool paysBonus = guild.refineryExp >= full;
    guild.refineryExp = paysBonus ? 0 : std::min(guild.refineryExp + gallons, full);
    if (paysBonus) gallons += GuildRules::bonusGallons(gallons, refinery.level);
    ack.Coin = grant(world, user, {Goods::gallons, gallons}).total;
    ack.Exp = guild.refineryExp;
    return ack;
}

Gift guildGoods(const COther_GuildMarket& offer) {
    switch (ShopItemType(offer.Type)) {
        case ShopItemType::Gold: return {Goods::gold, offer.Value};
        case ShopItemType::Key: return {Goods::keys, offer.Value};
        case ShopItemType::SoldierGacha: return {Goods::summon, offer.ItemValue, offer.Value};
        case ShopItemType::ItemGacha: return {Goods::chest, offer.ItemValue, offer.Value};
        case ShopItemType::MatrialCode: return {Goods::item, offer.ItemValue, offer.Value};
        default: throw Refusal(ERR_SHOPBASE_NONEXISTENT);
    }
}

// The response contains what was paid and bought. It has new totals only for keys and for a stack of stones.
C2G_GUILD_MARKET_BUY_ACK buyFromGuild(World& world, User& user, const C2G_GUILD_MARKET_BUY_REQ& request) {
    const auto& offer = require(tables().GetGuildMarketData(request.Index), ERR_SHOPBASE_NONEXISTENT);
    require(offer.UnlockLevel <= guildOf(world, user).market.level, ERR_GUILD_LEVEL_OVER);
    const auto gift = guildGoods(offer);
    const bool isBook = gift.goods == Goods::item && itemKind(gift.code).IsSkillBook();
    requireRoom(user, gift.goods == Goods::summon, gift.goods == Goods::chest || isBook);
    pay(world, user, Goods::gallons, offer.CostValue);
    const auto got = grant(world, user, gift);
    for (auto& soldier : got.soldiers) announce(world, user, Gain::SOLDIER_GET_SUMMON, soldier.soldier_code);
    for (auto& item : got.items) announce(world, user, Gain::ITEM_GET_SUMMON, item.item_code);
    const auto keys = keysOf(user, world.now);
    return {.Cost_Type = static_cast<std::int8_t>(offer.CostType),
            .Cost_Value = offer.CostValue,
            .Reward_Type = static_cast<std::int8_t>(offer.Type),
            .Reward_Value = gift.amount,
            .SoldierData = got.soldier(),
            .ItemData = got.item(),
            .MaterialItemData = got.stack,
            .KeyMaxTime = keys.key_Max_time,
            .KeyCount = keys.key_count};
}

// Draws one of the sixteen puzzle pieces, perhaps one that was found before. The last missing one rewards all members.
C2G_GUILD_PUZZLE_DRAW_ACK drawPiece(World& world, User& user, const C2G_GUILD_PUZZLE_DRAW_REQ&) {
    auto& guild = guildOf(world, user);
    auto& draws = guildDays.edit(world, user).draws;
    require(std::ranges::count(guild.pieces, 0), ERR_GUILD_AGIT_ALL_PUZZLE_DRAW);
    const auto gallons = pay(world, user, Goods::gallons, GuildRules::puzzlePrice(draws++));
    const int piece = world.dice.between(1, static_cast<int>(guild.pieces.size()));
    addPuzzlePiece(world, guild, user.pk(), piece);
    return {.Draw_Num = static_cast<std::int8_t>(piece),
            .PuzzleInfo = puzzleOf(guild),
            .Coin = gallons,
            .UserDraw_Count = draws};
}

const Handler handlers[] = {attend, donateGold, upgradeBuilding, chooseSkills, refine, buyFromGuild, drawPiece};
}
}
