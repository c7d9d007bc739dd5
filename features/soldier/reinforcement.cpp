#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "features/lobby/running_lesson.h"
#include "features/quest/event_manager.h"
#include "features/soldier/inventory_packet.h"
#include "features/soldier/requests.h"
#include "features/soldier/soldier_upgrade.h"
#include "net/notice.h"
#include "player/in_formation.h"
#include "player/soldier_data_manager.h"

namespace {
// True for the made-up player of the first lessons. Their training is free, and isn't sent to the server.
bool isFirstTraining() {
    return runningLesson.MemBattleTutorialEnd &&
           runningLesson.MemTutorialState == Common::eTutorial::Battle_SoldierUpGrade;
}

constexpr float usualSpeed = 3;

// The text that says why a soldier can't be trained.
int refusalText(const Growth::Soldier& soldier) {
    if (soldier.enchant != Growth::enchantCap(soldier.transcend)) return 934;  // it is above its cap
    const bool canStillGrow = soldier.transcend < Growth::maxTranscends || Growth::mayEvolve(soldier);
    return canStillGrow ? 933 : 1696;  // it can still evolve or transcend, or neither
}

// Shows on a material's card how much experience it gives the target: more if both have the same role.
void showMaterialExp(SoldierCard& card, const CSoldierDataBase& material, const CSoldierDataBase& target) {
    const int exp = Growth::materialExp(growthOf(material), *target.MemMercenaryBase);
    const bool sameRole = material.MemMercenaryBase->MemType == target.MemMercenaryBase->MemType;
    card.name->text("");
    card.note->show();
    card.note->text(GetString(sameRole ? 3001 : 3000), exp ? grouped(exp) : "");
}

bool isValuable(const CSoldierDataBase& soldier) {
    const auto& kind = *soldier.MemMercenaryBase;
    return roster().CheckSoldierEquipItem(soldier.MemServerId) ||
           kind.MemSoldierType == eMercenaryBattleType::eAdventurer ||
           (kind.MemRank >= 5 && kind.MemSoldierType != eMercenaryBattleType::eExpAlly);
}
}

void CGUIReinforcement::Init() {
    MemTarget.onClick([this] {
        ClearIcon();
        window.sortList();
    });
    for (int i = 0; i < MemIcons.size(); ++i)
        MemIcons[i].onClick([=, this] {
            SelectMatPKs[i] = 0;
            refresh();
        });
    MemButton->onClick([this] { ButtonDelegate(); });
}

// The list

// Sorts the best soldiers first. Once a target is chosen, the best materials come first: straw soldiers, then those
// with few stars, then those with the target's role.
std::optional<std::int64_t> CGUIReinforcement::sortKey(const CSoldierDataBase& soldier) const {
    const auto& kind = *soldier.MemMercenaryBase;
    const std::int64_t rank = kind.MemRank, enchant = soldier.MemLevel, family = kind.MemCode / 10;
    const auto target = findSoldier(SelectPK);
    if (!target) return -rank * 100'000'000 - enchant * 1'000'000 + family;
    if (soldier.MemServerId == SelectPK) return {};

    const bool defence = roster().CheckDefencePKCheck(soldier.MemServerId) != std::array<bool, 3>{};
    return (defence || !Growth::canBeMaterial(kind) ? 10'000'000'000 : 0) +
           (kind.MemSoldierType == eMercenaryBattleType::eExpAlly ? 0 : 1'000'000'000) + rank * 10'000'000 -
           (kind.MemType == target->MemMercenaryBase->MemType ? 5'000'000 : 0) - enchant * 100'000 + family;
}

bool CGUIReinforcement::Active(const CSoldierDataBase& soldier) const {
    const auto pk = soldier.MemServerId;
    if (!CheckMatpk(0) && !CheckMatpk(pk)) return false;
    if (!SelectPK) return !Growth::atEnchantCap(growthOf(soldier));
    return (!isLeader(pk) || pk == SelectPK) && Growth::canBeMaterial(*soldier.MemMercenaryBase);
}

void CGUIReinforcement::mark(SoldierCard& row, const CSoldierDataBase& soldier) const {
    if (const auto target = findSoldier(SelectPK)) showMaterialExp(row, soldier, *target);
    row.chosen->show(soldier.MemServerId == SelectPK);
    row.check->show(CheckMatpk(soldier.MemServerId));
}

// Choosing

bool CGUIReinforcement::CheckMatpk(std::int64_t pk) const { return std::ranges::count(SelectMatPKs, pk) > 0; }

std::vector<std::int64_t> CGUIReinforcement::materials() const {
    std::vector keys(SelectMatPKs.begin(), SelectMatPKs.end());
    std::erase(keys, 0);
    return keys;
}

void CGUIReinforcement::ClearIcon() {
    SelectPK = 0;
    UpdateInfo();
}

void CGUIReinforcement::preselect(const CSoldierDataBase& soldier) {
    ClearIcon();
    SelectPK = soldier.MemServerId;
    gaugeLevel = soldier.MemLevel;
    UpdateInfo();
}

void CGUIReinforcement::ScrollBarBtn(const CSoldierDataBase& soldier) {
    const auto pk = soldier.MemServerId;
    if (pk == SelectPK) return ClearIcon();
    if (CheckMatpk(pk)) {
        std::ranges::replace(SelectMatPKs, pk, 0);
        return UpdateInfo();
    }
    if (!CheckMatpk(0)) return void(notice(925, 928));  // no room for more

    if (SelectPK) {
        if (refuseProtected(pk)) return;
        if (!Growth::canBeMaterial(*soldier.MemMercenaryBase)) return void(notice(925, 2302));  // only for transcending
        if (isInAnyFormation(pk)) return ask(2106, [=, this] { add(pk); });
        if (isValuable(soldier)) return ask(2308, [=, this] { add(pk); });
        return add(pk);
    }
    if (!Active(soldier)) return void(notice(925, refusalText(growthOf(soldier))));
    preselect(soldier);
}

void CGUIReinforcement::add(std::int64_t pk) {
    if (!SelectPK || CheckMatpk(pk) || !CheckMatpk(0)) return;
    if (goal.level >= cap) return void(notice(925, 1088));  // the chosen materials already reach the cap
    *std::ranges::find(SelectMatPKs, 0) = pk;
    UpdateInfo();
    MemTimeDelay = goal.share() - gaugeFill + 0.1f + static_cast<float>(goal.level - gaugeLevel) * 1.2f;
}

// The preview

void CGUIReinforcement::UpdateInfo() {
    const auto target = fill(MemTarget, SelectPK);
    if (!target) {
        SelectMatPKs = {};
        goal = {};
        cap = gaugeLevel = 0;
        gaugeFill = 0;
        MemTimeDelay = usualSpeed;
    }

    std::vector<Growth::Soldier> given;
    for (int i = 0; i < MemIcons.size(); ++i)
        if (const auto material = fill(MemIcons[i], SelectMatPKs[i])) {
            if (material->MemLevel2) showMaterialExp(MemIcons[i], *material, *target);
            given.push_back(growthOf(*material));
        }

    float gold = 0;
    if (target) {
        rank = target->MemMercenaryBase->MemRank;
        const auto exp =
            Growth::enchantedExp(growthOf(*target), given, events().factor(EVENT_TYPE::ENCHANT_SOLDIER_EXP));
        goal = Growth::progressOf(exp, rank);
        cap = Growth::enchantCap(target->MemTranscend);
        gold = Growth::enchantGold(rank, given.size(), events().factor(EVENT_TYPE::ENCHANT_SOLDIER_GOLD));
    }
    MemLvTxt->text("+", target ? target->MemLevel : 0);
    MemSumMoney = static_cast<std::uint32_t>(gold);
    showGold(MemSumMoney, std::llround(gold));
    showReady(*MemButton, !given.empty());
    showGauge();
}

// The gauge rises level by level, but drops at once.
void CGUIReinforcement::Update() {
    if (!SelectPK) return;
    gaugeFill += Clock::dt() * MemTimeDelay;
    if (gaugeLevel < goal.level && gaugeFill >= 1) {
        ++gaugeLevel;
        gaugeFill = 0;
    }
    if (std::pair(gaugeLevel, gaugeFill) > std::pair(goal.level, goal.share())) {
        gaugeLevel = goal.level;
        gaugeFill = goal.share();
    }
    showGauge();
}

void CGUIReinforcement::showGauge() {
    const bool atCap = SelectPK && gaugeLevel >= cap;
    MemLvPlusTxt->text("[79BF55]+", std::min(gaugeLevel, cap));
    MemExpBar->fill(atCap ? 1 : gaugeFill);
    if (atCap || !SelectPK) return MemExpPerTxt->text(atCap ? "100%" : "0%");
    const auto needed = tables().GetMerCenaryExpData(gaugeLevel + 1, rank);
    const auto percent = fmt::format("{}%", static_cast<int>(gaugeFill * 100));
    if (needed)
        MemExpPerTxt->text(percent, " (", std::lround(gaugeFill * static_cast<float>(needed)), "/", needed, ")");
    else
        MemExpPerTxt->text(percent);
}

// The button

bool CGUIReinforcement::checkMaterials() const {
    if (materials().empty()) notice(925, SelectPK ? 936 : 935);  // choose materials, or a soldier
    return !materials().empty() && std::ranges::none_of(materials(), [](auto pk) { return refuseProtected(pk); });
}

void CGUIReinforcement::ButtonDelegate() {
    if (window.IsBluckPanel()) return;
    const auto shown = std::tuple(MemSumMoney, goal.level, goal.exp);
    UpdateInfo();
    // The values have changed since the player saw them, as an event has begun or ended: only show the new ones.
    if (shown != std::tuple(MemSumMoney, goal.level, goal.exp)) return;
    const bool free = isFirstTraining();
    if ((!free && refuseWithoutGold(MemSumMoney)) || !checkMaterials()) return;
    window.SetBluckPanel(true);
    if (free)
        CInventory_Packet::Tutorial_ReceiveEnchant();
    else
        SendSoldierEnchant(SelectPK, materials());
}
