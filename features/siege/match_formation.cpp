#include "features/siege/match_formation.h"

#include "battle/engine/char_mngr.h"
#include "data/text_marks.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
using Side = SiegeRules::Side;
constexpr int enginesOfSide = 4;

// The colours of an engine's place, taken or free.
struct Look {
    Colour taken, free;
    const char* popup;  // the popup that chooses the engine
};
constexpr Look engineLooks[] = {{{251, 108, 86}, {205, 86, 86, 100}, "CGUITownAttUnitSelectPopup"},
                                {{79, 114, 161}, {125, 130, 155, 150}, "CGUITownDefUnitSelectPopup"}};
const Look& engineLook(Side side) { return engineLooks[static_cast<int>(side)]; }
Side sideOf(int place) { return place < enginesOfSide ? Side::Siege : Side::Garrison; }

// The price of a siege for players without a key, in crystals.
std::int64_t priceWithoutKey() { return static_cast<std::int64_t>(NumberText(2610)()); }

const WindowClass<CGUIMatchFormationAttack> known{"CGUIMatchFormationAttack"};
}

CGUIMatchFormationAttack::CGUIMatchFormationAttack()
    : CGUIFormationBase({.slot = Common::eFormationSlot::TownAtt, .title = 192, .button = 237}) {}

bool CGUIMatchFormationAttack::questLeadsTo(Side side) {
    using enum eQuestNaviType;
    return navi().m_QuestNaviOn && navi().m_QuestNaviType == (side == Side::Siege ? Siege_Attack : Siege_Defence);
}

void CGUIMatchFormationAttack::Init() {
    CGUIFormationBase::Init();
    at("InvenBG/Soldier_Promotion/SiegeBtn")->onClick(opens("CGUISiegeUpgradeWin", 0));
    for (int place = 0; place < MemUnitSet.size(); ++place)
        MemUnitSet[place].MemUnitPlane->onClick([=, this] { UnitSlotTouch(place); });
}

void CGUIMatchFormationAttack::Open() {
    CGUIFormationBase::Open();
    Update();
    for (int place : {0, enginesOfSide})
        if (questLeadsTo(sideOf(place))) navi().SetQuestNaviOn(MemUnitSet[place].object());
}

// A new week, with the other kind of siege, can begin while the window is open.
void CGUIMatchFormationAttack::Update() { hint->showText(sieges().defends() ? 96624 : 96623); }

void CGUIMatchFormationAttack::Close() {
    navi().QuestNaviClear();
    for (auto& place : MemUnitSet)
        if (place.MemUnitObj) place.MemUnitObj->destroy();
    CGUIFormationBase::Close();
}

void CGUIMatchFormationAttack::onAction(Action action) {
    navi().QuestNaviClear();
    if (action != Action::automatic) return;
    auto& chooser = CAutoFomationMgr::GetInst();
    chooser.AttackUnitFormationSetting();
    chooser.DefenceUnitFormationSetting();
    CreateUnit();
}

// The engines

void CGUIMatchFormationAttack::CreateChar() {
    CGUIFormationBase::CreateChar();
    CreateUnit();
}

void CGUIMatchFormationAttack::CreateUnit() {
    auto& town = CTownUnitManager::GetInst();
    for (int place = 0; place < MemUnitSet.size(); ++place) {
        const auto side = sideOf(place);
        MemUnitSet[place].setEngine(side, town.unit(side, town.slots(side)[place % enginesOfSide]).UnitID);
    }
}

void CGUIMatchFormationAttack::EnginePlace::setEngine(Side side, std::uint32_t code) {
    MemUnitPlane->tint(code ? engineLook(side).taken : engineLook(side).free);
    if (MemUnitObj && MemUnitObj->name() == std::to_string(code)) return;
    if (MemUnitObj) MemUnitObj->destroy();
    MemUnitObj = code ? CCharMngr::GetInst().LobbyCharCreate(code, 0, true) : nullptr;
    if (!MemUnitObj) return;
    MemUnitObj->moveTo(*MemUnitPos);
    MemUnitObj->layer(object().layer());
    MemUnitObj->place(vec3(0));
    MemUnitObj->scale(CCharMngr::modelUnit);
}

void CGUIMatchFormationAttack::UnitSlotTouch(int place) {
    clearSelection();
    const auto side = sideOf(place);
    const int slot = place % enginesOfSide;
    if (slot != 0 || !questLeadsTo(side)) navi().QuestNaviClear();
    windows().OpenWindow(engineLook(side).popup, slot);
}

void CGUIMatchFormationAttack::SetNaviSettingCompelete() { navi().SetQuestNaviOn(*MemDownBtn); }

// The siege

void CGUIMatchFormationAttack::start() {
    navi().QuestNaviClear();
    auto& town = CTownUnitManager::GetInst();
    if (sieges().MatchInitTimeState()) {
        windows().ClouseWindow(MemClassName);
        notice(982, 2190);  // the sieges are closed for their weekly break
    } else if (roster().GetFormationCount2(kind.slot) == 0)
        notice(939, 950);  // the team is empty
    else if (!town.placed(Side::Siege) || !town.placed(Side::Garrison))
        notice(939, 952);  // each kind of week needs an engine
    else if (player().SiegeKeyValue < 1)
        question(906, filled(GetString(1779), "<v>", priceWithoutKey()), 836, SpendCaratDelegate);
    else
        MatchStart(0);
}

void CGUIMatchFormationAttack::SpendCaratDelegate() {
    if (player().SiegeKeyValue > 0)
        MatchStart(0);  // a key has been restored in the meantime
    else if (CPlayerManager::GetInst().MemPlayerData.Cash() < priceWithoutKey())
        navi().PopupOpen(Common::eNaviPopUpType::Cash);
    else
        MatchStart(1);
}
