#include "tutorial/pretended_answers.h"

#include <map>

#include "data/item_growth.h"
#include "data/tables.h"
#include "features/quest/event_manager.h"
#include "features/social/soldier_board_manager.h"
#include "features/soldier/upgrade_panel.h"
#include "net/server_manager.h"
#include "protocol/codec.h"
#include "protocol/frame.h"
#include "tutorial/pretended_state.h"

namespace {
using Quest = CTutorialList;
using enum Common::ShopCostType;
constexpr auto keys = PretendedState::keys;

// The amounts that the player has left after the request, from the quest's row
std::int32_t gold(const Quest& quest) { return PretendedState::left(quest, Gold); }
std::int32_t light(const Quest& quest) { return PretendedState::left(quest, AurelLight); }

SMaterialItemData stack(const Quest& quest, std::uint32_t code) {
    const auto at = std::ranges::find(quest.MaterialID, static_cast<std::int32_t>(code));
    if (at == quest.MaterialID.end()) return {};
    const auto i = at - quest.MaterialID.begin();
    return {quest.MaterialPK[i] + keys, quest.MaterialID[i], quest.ChangeMaterialCnt[i]};
}

SItemData madeItem(const Quest& quest, std::int64_t pk) {
    constexpr int secondOption = 4, secondValue = 26;
    if (quest.AddItemID.empty()) return {};
    return {.item_pk = pk,
            .item_code = quest.AddItemID[0],
            .mainoption = quest.AddItemOption[0],
            .mainvalue = quest.AddItemValue[0],
            .suboption1 = secondOption,
            .suboption1value = secondValue,
            .enchant = static_cast<std::int8_t>(quest.AddItemEnchant[0])};
}

SSoldierData told(const CSoldierDataBase& soldier) {
    return {.soldier_pk = soldier.MemServerId,
            .soldier_code = static_cast<std::int32_t>(soldier.MemMercenaryBase->MemCode),
            .level = soldier.MemLevel2,
            .exp = static_cast<std::int32_t>(soldier.MemExp2),
            .transcend = static_cast<std::int8_t>(soldier.MemTranscend),
            .enchant = soldier.MemLevel,
            .enchantexp = static_cast<std::int32_t>(soldier.MemExp)};
}

std::vector<DELETE_SOLDIER> gone(const std::vector<std::int64_t>& soldiers) {
    std::vector<DELETE_SOLDIER> all;
    for (const auto pk : soldiers) all.push_back({pk, {}});
    return all;
}

// Soldiers

// The same result as in the window's preview
C2G_SOLDIER_ENCHANT_ACK SoldierEnchant(const Quest& quest, const C2G_SOLDIER_ENCHANT_REQ& asked) {
    auto soldier = *roster().FindSoldierPKData(asked.EnchantSoldierPK);
    std::vector<Growth::Soldier> given;
    for (const auto pk : asked.MaterialSoldierPKList) given.push_back(growthOf(*roster().FindSoldierPKData(pk)));
    soldier.MemExp = Growth::enchantedExp(growthOf(soldier), given, events().factor(EVENT_TYPE::ENCHANT_SOLDIER_EXP));
    soldier.MemLevel = Growth::progressOf(soldier.MemExp, soldier.MemMercenaryBase->MemRank).level;
    return {.SoldierData = told(soldier),
            .DeleteSoldierDataList = gone(asked.MaterialSoldierPKList),
            .ChangeMoney = gold(quest)};
}

C2G_SOLDIER_EVOLUTION_ACK ReceiveEvolution(const Quest& quest, const C2G_SOLDIER_EVOLUTION_REQ& asked) {
    const auto& kind = *roster().FindSoldierPKData(asked.EvolutionSoldierPK)->MemMercenaryBase;
    std::array<SMaterialItemData, 3> stones;
    for (int i = 0; const auto& needed : Growth::evolveStones(kind)) stones[i++] = stack(quest, needed.code);
    return {.SoldierData = {.soldier_pk = asked.EvolutionSoldierPK,
                            .soldier_code = static_cast<std::int32_t>(kind.MemNextCode),
                            .level = 1},
            .MaterialItemPK_1 = stones[0].item_pk,
            .MaterialItemCount_1 = stones[0].itemcount,
            .MaterialItemPK_2 = stones[1].item_pk,
            .MaterialItemCount_2 = stones[1].itemcount,
            .MaterialItemPK_3 = stones[2].item_pk,
            .MaterialItemCount_3 = stones[2].itemcount,
            .ChangeMoney = gold(quest)};
}

C2G_SOLDIER_COMBINE_ACK ReceiveCombineSoldier(const Quest& quest, const C2G_SOLDIER_COMBINE_REQ& asked) {
    return {.SoldierData = {.soldier_pk = quest.AddSoldierPK.at(0) + keys,
                            .soldier_code = quest.AddSoldierID[0],
                            .level = quest.AddSoldierLv[0]},
            .DeleteSoldierDataList = gone({asked.SoldierPK1, asked.SoldierPK2}),
            .ChangeMoney = light(quest)};
}

C2G_SOLDIER_TRANSCEND_ACK ReceiveSoldierTranscend(const Quest& quest, const C2G_SOLDIER_TRANSCEND_REQ& asked) {
    auto soldier = told(*roster().FindSoldierPKData(asked.SoldierPK1));
    ++soldier.transcend;
    return {.SoldierData = soldier, .DeleteSoldierDataList = gone({asked.SoldierPK2}), .ChangeMoney = gold(quest)};
}

C2G_SOLDIER_SALE_MULTI_ACK ReceiveSellSoldier(const Quest& quest, const C2G_SOLDIER_SALE_MULTI_REQ& asked) {
    return {.SaleSoldierList = gone(asked.SaleSoldierPK), .ChangeMoney = gold(quest), .ChangeAurelLight = light(quest)};
}

// The stars are not sent to the soldier's real board.
C2G_MARK_SOLDIER_VISITORBOOK_ACK sendStars(const Quest&, const C2G_MARK_SOLDIER_VISITORBOOK_REQ&) {
    return {.MarkCount = board().MemMarkCount};
}

// Items

C2G_ITEM_EQUIP_ACK ItemEquip(const Quest& quest, const C2G_ITEM_EQUIP_REQ& asked) {
    enum { putOn = 1, replaced, takenOff };
    constexpr int takingOff = 10;
    const bool off = asked.EquipType > takingOff;
    const auto rival = off ? nullptr : store().DeleteEquipItemData(asked.SoldierPK, asked.EquipType);
    return {.ResultType = static_cast<std::uint8_t>(off     ? takenOff
                                                    : rival ? replaced
                                                            : putOn),
            .ChangeItemPK = asked.ItemPK,
            .DeleteItemPK = rival ? rival->ItemPk : 0,
            .SoldierPK = asked.SoldierPK,
            .EquipType = asked.EquipType,
            .ChangeAurelLight = light(quest)};
}

C2G_MATERIALITEM_COMBINE_ACK ReceiveMaterial(const Quest& quest, const C2G_MATERIALITEM_COMBINE_REQ& asked) {
    const auto* used = tables().GetItemData(asked.ItemCode);
    return {.MaterialItemDataList = {stack(quest, asked.ItemCode), stack(quest, used ? used->UpGradeID : 0)},
            .ChangeMoney = gold(quest)};
}

// The same result as in the window's preview
C2G_ITEM_ENCHANT_ACK ReceiveEnchantItem(const Quest& quest, const C2G_ITEM_ENCHANT_REQ& asked) {
    const auto& item = *store().GetAllItem(asked.EnchantItemPK);
    std::vector<const CItemData*> given;
    for (const auto pk : asked.MaterialItemPKList) given.push_back(store().GetAllItem(pk)->BaseItem);
    const auto grown = ItemGrowth::strengthen(*item.BaseItem, item.Level, item.Expvalue, given,
                                              {events().factor(EVENT_TYPE::ENCHANT_ITEM_EXP)});
    return {.ItemData = {.item_pk = item.ItemPk,
                         .item_code = static_cast<std::int32_t>(item.BaseItem->Code),
                         .mainoption = static_cast<std::int32_t>(item.OptionOne),
                         .mainvalue = item.OptionOneValue,
                         .enchant = static_cast<std::int8_t>(grown.level),
                         .enchant_exp = grown.exp},
            .DeleteItemPKList = asked.MaterialItemPKList,
            .ChangeMoney = gold(quest)};
}

C2G_ITEM_ADVANCE_ACK ReceivePromotionItem(const Quest& quest, const C2G_ITEM_ADVANCE_REQ& asked) {
    return {.ChangeItem = madeItem(quest, asked.ItemPK), .ChangeMoney = gold(quest)};
}

C2G_ITEM_PRODUCE_ACK craftBook(const Quest& quest, const C2G_ITEM_PRODUCE_REQ& asked) {
    const auto stones = store().GetStoneItem(asked.MaterialItemPK_Third);
    const auto left = stack(quest, stones ? stones->BaseItem->Code : 0);
    return {.NewItem = madeItem(quest, quest.AddItemPK.at(0) + keys),
            .DeleteItemDataList = {asked.MaterialItemPK_First, asked.MaterialItemPK_Second},
            .MaterialItemPK = left.item_pk,
            .MaterialItemCount = left.itemcount,
            .ChangeMoney = gold(quest)};
}

// Siege engines

SSiegeAtkWeapon grownEngine(int number) {
    using Side = SiegeRules::Side;
    const auto engine = CTownUnitManager::GetInst().unit(Side::Siege, number);
    const auto growth = SiegeRules::nextGrowth(engine.UnitID, engine.Enchant);
    return {static_cast<std::int8_t>(number), static_cast<std::int8_t>(growth ? growth->enchant : engine.Enchant),
            static_cast<std::int8_t>((growth ? growth->code : engine.UnitID) % 10)};
}

C2G_SIEGE_ATTACK_ENCHANT_ACK EnchantWeaponResult(const Quest& quest, const C2G_SIEGE_ATTACK_ENCHANT_REQ& asked) {
    return {.SiegeAtkData = grownEngine(asked.SiegeAtkCode), .ChangeGold = gold(quest)};
}

C2G_SIEGE_ATTACK_ADVANCE_ACK EnchantAttackUnitRankUp(const Quest& quest, const C2G_SIEGE_ATTACK_ADVANCE_REQ& asked) {
    C2G_SIEGE_ATTACK_ADVANCE_ACK ack{.SiegeAtkData = grownEngine(asked.SiegeAtkCode), .ChangeGold = gold(quest)};
    for (const auto code : quest.MaterialID) {
        const auto left = stack(quest, code);
        ack.MaterialItemPKList.push_back(left.item_pk);
        ack.MaterialItemCountList.push_back(left.itemcount);
    }
    return ack;
}

// The crusade: the box contains the last piece of the second puzzle, which the player then trades in.

constexpr int lentPuzzle = 2, allPieces = 9;

C2G_BURNINGCRUSADE_BOXOPEN_ACK ReceiveBurningCrusade(const Quest& quest, const C2G_BURNINGCRUSADE_BOXOPEN_REQ&) {
    return {.ChangeGold = gold(quest), .ItemType = lentPuzzle, .ChangeCount = allPieces};
}

C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK ReceiveRewardPuzzle(const Quest&, const C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ&) {
    return {.ItemType = lentPuzzle};
}

using Answerer = std::function<std::string(const Quest&, std::string_view body)>;
template <class Ack, class Request>
std::pair<const PACKET, Answerer> with(Ack (*answer)(const Quest&, const Request&)) {
    return {packetOf<Request>, [answer](const Quest& quest, std::string_view body) {
                return encode(answer(quest, decode<Request>(body)));
            }};
}
const std::map<PACKET, Answerer> answers{
    with(SoldierEnchant),
    with(ReceiveEvolution),
    with(ReceiveCombineSoldier),
    with(ReceiveSellSoldier),
    with(ReceiveSoldierTranscend),
    with(sendStars),
    with(ItemEquip),
    with(ReceiveMaterial),
    with(ReceiveEnchantItem),
    with(ReceivePromotionItem),
    with(craftBook),
    with(EnchantWeaponResult),
    with(ReceiveRewardPuzzle),
    with(ReceiveBurningCrusade),
    with(EnchantAttackUnitRankUp),
};

// The server may get these: they only read data, or concern the connection.
constexpr PACKET real[] = {PACKET::C2G_SERVER_TIME_REQ, PACKET::C2G_CLIENT_REPORT_REQ, PACKET::C2G_ACCOUNT_LOGIN_REQ,
                           PACKET::C2G_REQUEST_SOLDIER_VISITORBOOK_REQ};
}

bool answerInPlace(const CTutorialList& quest, PACKET request, const std::string& body) {
    if (std::ranges::count(real, request)) return false;
    const auto answer = answers.find(request);
    // Other requests are refused. The type of the response doesn't matter: they all begin with Result.
    const auto reply = answer != answers.end() ? answer->second(quest, body)
                                               : encode(C2G_USER_CREATE_ACK{.Result = ERR_NOT_NEXT_TUTORIAL});
    server().RecivePacket(PacketCombine(static_cast<std::int32_t>(answerOf(request)), reply));
    return true;
}
