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
constexpr auto idOffset = PretendedState::idOffset;

// The amounts that the player has left after the request, from the quest's row
std::int32_t remainingGold(const Quest& quest) { return PretendedState::remaining(quest, Gold); }
std::int32_t remainingLight(const Quest& quest) { return PretendedState::remaining(quest, AurelLight); }

SMaterialItemData remainingStack(const Quest& quest, std::uint32_t code) {
    const auto at = std::ranges::find(quest.MaterialID, static_cast<std::int32_t>(code));
    if (at == quest.MaterialID.end()) return {};
    const auto i = at - quest.MaterialID.begin();
    return {quest.MaterialPK[i] + idOffset, quest.MaterialID[i], quest.ChangeMaterialCnt[i]};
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

SSoldierData soldierRecord(const CSoldierDataBase& soldier) {
    return {.soldier_pk = soldier.MemServerId,
            .soldier_code = static_cast<std::int32_t>(soldier.MemMercenaryBase->MemCode),
            .level = soldier.MemLevel2,
            .exp = static_cast<std::int32_t>(soldier.MemExp2),
            .transcend = static_cast<std::int8_t>(soldier.MemTranscend),
            .enchant = soldier.MemLevel,
            .enchantexp = static_cast<std::int32_t>(soldier.MemExp)};
}

std::vector<DELETE_SOLDIER> deletedSoldiers(const std::vector<std::int64_t>& soldiers) {
    std::vector<DELETE_SOLDIER> all;
    for (const auto pk : soldiers) all.push_back({pk, {}});
    return all;
}

// Soldiers

// The same result as in the window's preview
C2G_SOLDIER_ENCHANT_ACK SoldierEnchant(const Quest& quest, const C2G_SOLDIER_ENCHANT_REQ& request) {
    auto soldier = *roster().FindSoldierPKData(request.EnchantSoldierPK);
    std::vector<Growth::Soldier> materials;
    for (const auto pk : request.MaterialSoldierPKList) materials.push_back(growthOf(*roster().FindSoldierPKData(pk)));
    soldier.MemExp =
        Growth::enchantedExp(growthOf(soldier), materials, events().factor(EVENT_TYPE::ENCHANT_SOLDIER_EXP));
    soldier.MemLevel = Growth::progressOf(soldier.MemExp, soldier.MemMercenaryBase->MemRank).level;
    return {.SoldierData = soldierRecord(soldier),
            .DeleteSoldierDataList = deletedSoldiers(request.MaterialSoldierPKList),
            .ChangeMoney = remainingGold(quest)};
}

C2G_SOLDIER_EVOLUTION_ACK ReceiveEvolution(const Quest& quest, const C2G_SOLDIER_EVOLUTION_REQ& request) {
    const auto& kind = *roster().FindSoldierPKData(request.EvolutionSoldierPK)->MemMercenaryBase;
    std::array<SMaterialItemData, 3> stones;
    for (int i = 0; const auto& needed : Growth::evolveStones(kind)) stones[i++] = remainingStack(quest, needed.code);
    return {.SoldierData = {.soldier_pk = request.EvolutionSoldierPK,
                            .soldier_code = static_cast<std::int32_t>(kind.MemNextCode),
                            .level = 1},
            .MaterialItemPK_1 = stones[0].item_pk,
            .MaterialItemCount_1 = stones[0].itemcount,
            .MaterialItemPK_2 = stones[1].item_pk,
            .MaterialItemCount_2 = stones[1].itemcount,
            .MaterialItemPK_3 = stones[2].item_pk,
            .MaterialItemCount_3 = stones[2].itemcount,
            .ChangeMoney = remainingGold(quest)};
}

C2G_SOLDIER_COMBINE_ACK ReceiveCombineSoldier(const Quest& quest, const C2G_SOLDIER_COMBINE_REQ& request) {
    return {.SoldierData = {.soldier_pk = quest.AddSoldierPK.at(0) + idOffset,
                            .soldier_code = quest.AddSoldierID[0],
                            .level = quest.AddSoldierLv[0]},
            .DeleteSoldierDataList = deletedSoldiers({request.SoldierPK1, request.SoldierPK2}),
            .ChangeMoney = remainingLight(quest)};
}

C2G_SOLDIER_TRANSCEND_ACK ReceiveSoldierTranscend(const Quest& quest, const C2G_SOLDIER_TRANSCEND_REQ& request) {
    auto soldier = soldierRecord(*roster().FindSoldierPKData(request.SoldierPK1));
    ++soldier.transcend;
    return {.SoldierData = soldier,
            .DeleteSoldierDataList = deletedSoldiers({request.SoldierPK2}),
            .ChangeMoney = remainingGold(quest)};
}

C2G_SOLDIER_SALE_MULTI_ACK ReceiveSellSoldier(const Quest& quest, const C2G_SOLDIER_SALE_MULTI_REQ& request) {
    return {.SaleSoldierList = deletedSoldiers(request.SaleSoldierPK),
            .ChangeMoney = remainingGold(quest),
            .ChangeAurelLight = remainingLight(quest)};
}

// The stars are not sent to the soldier's real board.
C2G_MARK_SOLDIER_VISITORBOOK_ACK sendStars(const Quest&, const C2G_MARK_SOLDIER_VISITORBOOK_REQ&) {
    return {.MarkCount = board().MemMarkCount};
}

// Items

C2G_ITEM_EQUIP_ACK ItemEquip(const Quest& quest, const C2G_ITEM_EQUIP_REQ& request) {
    enum { putOn = 1, replaced, takenOff };
    constexpr int takingOff = 10;
    const bool takesOff = request.EquipType > takingOff;
    const auto replacedItem = takesOff ? nullptr : ownItems().DeleteEquipItemData(request.SoldierPK, request.EquipType);
    return {.ResultType = static_cast<std::uint8_t>(takesOff       ? takenOff
                                                    : replacedItem ? replaced
                                                                   : putOn),
            .ChangeItemPK = request.ItemPK,
            .DeleteItemPK = replacedItem ? replacedItem->ItemPk : 0,
            .SoldierPK = request.SoldierPK,
            .EquipType = request.EquipType,
            .ChangeAurelLight = remainingLight(quest)};
}

C2G_MATERIALITEM_COMBINE_ACK ReceiveMaterial(const Quest& quest, const C2G_MATERIALITEM_COMBINE_REQ& request) {
    const auto* used = tables().GetItemData(request.ItemCode);
    return {.MaterialItemDataList = {remainingStack(quest, request.ItemCode),
                                     remainingStack(quest, used ? used->UpGradeID : 0)},
            .ChangeMoney = remainingGold(quest)};
}

// The same result as in the window's preview
C2G_ITEM_ENCHANT_ACK ReceiveEnchantItem(const Quest& quest, const C2G_ITEM_ENCHANT_REQ& request) {
    const auto& item = *ownItems().GetAllItem(request.EnchantItemPK);
    std::vector<const CItemData*> materials;
    for (const auto pk : request.MaterialItemPKList) materials.push_back(ownItems().GetAllItem(pk)->BaseItem);
    const auto grown = ItemGrowth::strengthen(*item.BaseItem, item.Level, item.Expvalue, materials,
                                              {events().factor(EVENT_TYPE::ENCHANT_ITEM_EXP)});
    return {.ItemData = {.item_pk = item.ItemPk,
                         .item_code = static_cast<std::int32_t>(item.BaseItem->Code),
                         .mainoption = static_cast<std::int32_t>(item.OptionOne),
                         .mainvalue = item.OptionOneValue,
                         .enchant = static_cast<std::int8_t>(grown.level),
                         .enchant_exp = grown.exp},
            .DeleteItemPKList = request.MaterialItemPKList,
            .ChangeMoney = remainingGold(quest)};
}

C2G_ITEM_ADVANCE_ACK ReceivePromotionItem(const Quest& quest, const C2G_ITEM_ADVANCE_REQ& request) {
    return {.ChangeItem = madeItem(quest, request.ItemPK), .ChangeMoney = remainingGold(quest)};
}

C2G_ITEM_PRODUCE_ACK craftBook(const Quest& quest, const C2G_ITEM_PRODUCE_REQ& request) {
    const auto stones = ownItems().GetStoneItem(request.MaterialItemPK_Third);
    const auto left = remainingStack(quest, stones ? stones->BaseItem->Code : 0);
    return {.NewItem = madeItem(quest, quest.AddItemPK.at(0) + idOffset),
            .DeleteItemDataList = {request.MaterialItemPK_First, request.MaterialItemPK_Second},
            .MaterialItemPK = left.item_pk,
            .MaterialItemCount = left.itemcount,
            .ChangeMoney = remainingGold(quest)};
}

// Siege engines

SSiegeAtkWeapon grownEngine(int number) {
    using Side = SiegeRules::Side;
    const auto engine = CTownUnitManager::GetInst().unit(Side::Siege, number);
    const auto growth = SiegeRules::nextGrowth(engine.UnitID, engine.Enchant);
    return {static_cast<std::int8_t>(number), static_cast<std::int8_t>(growth ? growth->enchant : engine.Enchant),
            static_cast<std::int8_t>((growth ? growth->code : engine.UnitID) % 10)};
}

C2G_SIEGE_ATTACK_ENCHANT_ACK EnchantWeaponResult(const Quest& quest, const C2G_SIEGE_ATTACK_ENCHANT_REQ& request) {
    return {.SiegeAtkData = grownEngine(request.SiegeAtkCode), .ChangeGold = remainingGold(quest)};
}

C2G_SIEGE_ATTACK_ADVANCE_ACK EnchantAttackUnitRankUp(const Quest& quest, const C2G_SIEGE_ATTACK_ADVANCE_REQ& request) {
    C2G_SIEGE_ATTACK_ADVANCE_ACK ack{.SiegeAtkData = grownEngine(request.SiegeAtkCode),
                                     .ChangeGold = remainingGold(quest)};
    for (const auto code : quest.MaterialID) {
        const auto left = remainingStack(quest, code);
        ack.MaterialItemPKList.push_back(left.item_pk);
        ack.MaterialItemCountList.push_back(left.itemcount);
    }
    return ack;
}

// The crusade: the box contains the last piece of the second puzzle, which the player then trades in.

constexpr int lentPuzzle = 2, allPieces = 9;

C2G_BURNINGCRUSADE_BOXOPEN_ACK ReceiveBurningCrusade(const Quest& quest, const C2G_BURNINGCRUSADE_BOXOPEN_REQ&) {
    return {.ChangeGold = remainingGold(quest), .ItemType = lentPuzzle, .ChangeCount = allPieces};
}

C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK ReceiveRewardPuzzle(const Quest&, const C2G_BURNINGCRUSADE_REWARDPUZZLE_REQ&) {
    return {.ItemType = lentPuzzle};
}

using Handler = std::function<std::string(const Quest&, std::string_view body)>;
template <class Ack, class Request>
std::pair<const PACKET, Handler> handler(Ack (*answer)(const Quest&, const Request&)) {
    return {packetOf<Request>, [answer](const Quest& quest, std::string_view body) {
                return encode(answer(quest, decode<Request>(body)));
            }};
}
const std::map<PACKET, Handler> answers{
    handler(SoldierEnchant),
    handler(ReceiveEvolution),
    handler(ReceiveCombineSoldier),
    handler(ReceiveSellSoldier),
    handler(ReceiveSoldierTranscend),
    handler(sendStars),
    handler(ItemEquip),
    handler(ReceiveMaterial),
    handler(ReceiveEnchantItem),
    handler(ReceivePromotionItem),
    handler(craftBook),
    handler(EnchantWeaponResult),
    handler(ReceiveRewardPuzzle),
    handler(ReceiveBurningCrusade),
    handler(EnchantAttackUnitRankUp),
};

// The server may get these: they only read data, or concern the connection.
constexpr PACKET sentToServer[] = {PACKET::C2G_SERVER_TIME_REQ, PACKET::C2G_CLIENT_REPORT_REQ,
                                   PACKET::C2G_ACCOUNT_LOGIN_REQ, PACKET::C2G_REQUEST_SOLDIER_VISITORBOOK_REQ};
}

bool respondLocally(const CTutorialList& quest, PACKET request, const std::string& body) {
    if (std::ranges::count(sentToServer, request)) return false;
    const auto answer = answers.find(request);
    // Other requests are refused. The type of the response doesn't matter: they all begin with Result.
    const auto reply = answer != answers.end() ? answer->second(quest, body)
                                               : encode(C2G_USER_CREATE_ACK{.Result = ERR_NOT_NEXT_TUTORIAL});
    server().RecivePacket(PacketCombine(static_cast<std::int32_t>(answerOf(request)), reply));
    return true;
}
