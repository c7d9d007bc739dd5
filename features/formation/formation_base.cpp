#include "features/formation/formation_base.h"

#include "app/sound_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "engine/clock.h"
#include "features/formation/board_texts.h"
#include "features/soldier/look_at.h"
#include "net/notice.h"
#include "player/soldier_data_manager.h"
#include "ui/exit_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr auto upgradePopup = "CGUIFromationUpPopup";
constexpr std::uint32_t placeSound = 6015, takeOutSound = 6016;
constexpr float figureSize = CCharMngr::modelUnit, pickedSize = 1.2f * figureSize;

// Colours of places: taken, free, in a full line. Colours of bonuses: earned, not earned.
constexpr Colour MemInChrClr{243, 240, 238}, MemNotChrClr{150, 192, 138}, MemFormationClr{203, 251, 187};
constexpr Colour MemFormtClr{65, 55, 50}, MemNotFormtClr{185, 173, 165};
}

void CGUIFormationBase::Init() {
    closeOn(MemXBtn);
    MemBack->onClick([this] {
        onAction(Action::touched);
        clearSelection();
    });
    MemBack->quiet(!kind.backClicks);
    MemDownBtn->onClick([this] {
        clearSelection();
        roster().SaveFormationData();  // a battle leaves the scene without closing its windows
        start();
    });
    MemAutoFormationBtn->onClick([this] { AutoFormation(); });
    MemUpgradeBtn->onClick([this] { windows().OpenWindow(upgradePopup, board()); });
    MemSlotOutBt->onClick([this] {
        onAction(Action::touched);
        takeOut(selected.place);
    });
    for (int place = 0; place < MemSlotSet.size(); ++place)
        MemSlotSet[place].MemSlotPanel->onClick([=, this] { return FormationSlot(place); });

    MemScroll.Init(0, [this](CGUIBattleReadyBar& row, int index) {
        const auto soldier = MemScrollData[index];
        fillRow(row, *soldier);
        row.chosen->show(soldier->MemServerId == selected.listed);
        row.onClick([=, this] { return ScrollDelegate(*soldier); });
        row.object().onHold([=, this] {
            onAction(Action::touched);
            LookAt::soldier(soldier->MemServerId);
            clearSelection();
        });
    });

    if (const auto box = at("Drop/DropBox"))
        MemDropBox.emplace(box).Init([this](bool byLevel) {
            auto order = kind.order;
            order.enchantFirst = byLevel;
            std::ranges::sort(MemScrollData, order);
            MemScroll.ReSelectDataSavePos(std::ssize(MemScrollData));
        });
}

void CGUIFormationBase::LanguageSetting() {
    MemTitle->showText(kind.title);
    MemDownBtnTxt->showText(kind.button);
    MemTapBtn.Init({203, 204, 205}, [this](int tab) { TapDelegate(tab); });
    TapUpdate();
}

void CGUIFormationBase::Open() {
    MemBlock->show(BattleStart);
    refresh();
}

void CGUIFormationBase::HideWindow(bool hidden) {
    if (windows().isOpen(upgradePopup)) windows().find(upgradePopup)->Appear(!hidden);
    hidden ? EndDungeonEnter() : refresh();
}

void CGUIFormationBase::Close() {
    EndDungeonEnter();
    for (auto& place : MemSlotSet)
        if (place.MemCharObj) place.MemCharObj->destroy();
    roster().SaveFormationData();
}

// Soldiers may have come or gone since the window was last shown.
void CGUIFormationBase::refresh() {
    for (auto& pk : formation())
        if (const auto soldier = roster().FindSoldierPKData(pk); pk > 0 && !(soldier && isAllowed(*soldier))) pk = 0;
    MemScrollData.clear();
    for (auto& [pk, soldier] : roster().MemSoldierData) MemScrollData.push_back(soldier);
    MemScroll.ReSelectData(0);
    FormationCharLoad();
}

Formation& CGUIFormationBase::formation() const { return roster().GetFormation(kind.slot); }

bool CGUIFormationBase::checkTeamSize() const {
    const int count = roster().GetFormationCount2(kind.slot);
    if (count > kind.limit) notice(1843, 2207, 1844);  // five at most
    if (count == 0) notice(838, 840);                  // nobody is ready
    return count > 0 && count <= kind.limit;
}

// Editing. A tap that only cancels a selection makes no sound.

Click CGUIFormationBase::ScrollDelegate(const CSoldierDataBase& soldier) {
    const int place = roster().GetFormationNum(soldier.MemServerId, kind.slot);
    const bool refused = !isAllowed(soldier);
    onAction(refused ? Action::refused : Action::touched);
    if (refused || selected.listed || (place < 0 && selected.place >= 0)) {
        clearSelection();
        return Click::Ignored;
    }
    place >= 0 ? takeOut(place) : select({.listed = soldier.MemServerId});
    return Click::Done;
}

Click CGUIFormationBase::FormationSlot(int place) {
    onAction(Action::touched);
    if (FormationRules::ChackState(formation(), kind.limit, selected) == Common::eFormationState::None) {
        if (formation()[place] == Define::FRIEND) friendTapped();
        if (formation()[place] <= 0) return Click::Ignored;
        select({.place = place});
    } else if (FormationRules::moveSelection(formation(), kind.limit, selected, place)) {
        FModManager::GetInst().PlaySoundUI(placeSound);
        FormationCharLoad();
    } else {
        clearSelection();
        return Click::Ignored;
    }
    return Click::Done;
}

void CGUIFormationBase::takeOut(int place) {
    formation()[place] = 0;
    FModManager::GetInst().PlaySoundUI(takeOutSound);
    FormationCharLoad();
}

void CGUIFormationBase::MoveFreind() { select({.place = roster().GetFormationNum(Define::FRIEND, kind.slot)}); }

void CGUIFormationBase::AutoFormation() {
    formation() = (CAutoFomationMgr::GetInst().*kind.automatic)(MemScrollData);
    FormationCharLoad();
    onAction(Action::automatic);
}

// Highlights what the player has selected, and the places to which it can go.
void CGUIFormationBase::select(FormationRules::Selection selection) {
    selected = selection;
    const auto targets = FormationRules::targets(formation(), kind.limit, selected);
    for (int i = 0; auto& place : MemSlotSet) {
        place.MemSlotEffect->show(targets[i]);
        if (place.MemCharObj) place.MemCharObj->scale(i == selected.place ? pickedSize : figureSize);
        ++i;
    }
    for (auto* row : MemScroll.shown()) row->chosen->show(MemScrollData[row->index]->MemServerId == selected.listed);
    MemSlotOutBt->show(selected.place >= 0 && formation()[selected.place] > 0);
    if (MemSlotOutBt->shown()) MemSlotOutBt->place(MemSlotSet[selected.place].object().place() + vec3(0, -44, 0));
}

void CGUIFormationBase::FormationCharLoad() {
    CreateChar();
    if (MemDropBox) MemDropBox->reset();
    std::ranges::sort(MemScrollData, kind.order);
    MemScroll.ReSelectDataSavePos(std::ssize(MemScrollData));
    showLines();
    clearSelection();
}

void CGUIFormationBase::CreateChar() {
    for (int i = 0; auto& place : MemSlotSet) {
        if (place.MemCharObj) place.MemCharObj->destroy();
        const auto pk = formation()[i++];
        const auto soldier = roster().FindSoldierPKData(pk);
        auto* figure = soldier ? CCharMngr::GetInst().LobbyCharCreate(soldier->MemMercenaryBase->MemCode, 0, true)
                       : pk == Define::FRIEND ? friendFigure()
                                              : nullptr;
        place.MemCharObj = figure;
        if (!figure) continue;
        figure->moveTo(*place.MemSlotCharPos);
        figure->layer(place.object().layer());
        figure->place(vec3(0));
        figure->scale(figureSize);
    }
}

bool CGUIFormationBase::Place::taken() const { return MemCharObj && MemCharObj->get<LobbyChr>(); }

// Boards and their bonuses

Common::eFormationTab CGUIFormationBase::board() const { return roster().GetFormationTap(kind.slot); }

void CGUIFormationBase::TapDelegate(int tab) {
    onAction(Action::touched);
    clearSelection();
    if (tab == static_cast<int>(board())) return;
    roster().SetFormationTap(kind.slot, static_cast<Common::eFormationTab>(tab));
    TapUpdate();
}

void CGUIFormationBase::TapUpdate() {
    using BoardTexts::GetOptionName;
    const auto bonuses = BoardTexts::bonuses(board(), BoardTexts::levelOf(board()));
    MemTapBtn.choose(static_cast<int>(board()));
    MemFormationName->text(BoardTexts::title(board()));
    MemFormationTitle->text(GetString(288), GetOptionName(bonuses[0].type), " ", bonuses[0].value, GetString(289));
    for (int i = 0; i < MemLines.size(); ++i) {
        MemLines[i].MemFormationStateName->text(GetOptionName(bonuses[i + 1].type));
        MemLines[i].MemformationStateValue->text(bonuses[i + 1].value, " %");
    }
}

void CGUIFormationBase::showLines() {
    using enum FormationKind::Lines;
    const auto full = FormationRules::fullLines(formation());
    for (int i = 0; auto& place : MemSlotSet) {
        const bool inLine = full.places[i++] && kind.lines == tinted;
        if (kind.marksByAlpha)
            place.MemSlotPanel->alpha(place.taken() ? 200 / 255.f : 100 / 255.f);
        else
            place.MemSlotPanel->tint(inLine ? MemFormationClr : place.taken() ? MemInChrClr : MemNotChrClr);
    }
    for (int i = 0; i < MemLines.size(); ++i) {
        auto& line = MemLines[i];
        line.show(kind.lines == tinted || (kind.lines == twoLabels && i < 2 && full.kinds[i]));
        for (auto& label : {line.MemFormationPosName, line.MemFormationStateName, line.MemformationStateValue})
            label->tint(full.kinds[i] ? MemFormtClr : MemNotFormtClr);
    }
    MemFormationGrid->arrange();
}

// The march

void CGUIFormationBase::BattleChackOK() {
    if (std::exchange(BattleStart, true)) return;
    if (kind.marchSeconds == 0 || !MemWin || !MemWin->visible()) return EndDungeonEnter();
    MemBlock->show();
    CExitManager::GetInst().SetCloseFlag(true);
    marching = MemWin->start(CharMove());
}

Routine CGUIFormationBase::CharMove() {
    for (auto& place : MemSlotSet)
        if (place.taken())
            Ref<Animator>(place.MemCharObj)->play("Move");
        else if (place.MemCharObj)
            place.MemCharObj->show(false);  // the placeholder for a friend's soldier
    for (float seconds = 0; seconds < kind.marchSeconds;) {
        co_await nextFrame();
        seconds += Clock::realDt();
        for (int i = 0; i < MemSlotSet.size(); ++i) {
            if (!MemSlotSet[i].taken()) continue;
            auto spot = MemSlotSet[i].MemSlotCharPos->worldPlace();
            spot.x = std::lerp(spot.x, MemDestPoint[i]->worldPlace().x, seconds / Define::CharMoveTime);
            MemSlotSet[i].MemCharObj->worldPlace(spot);
        }
    }
    co_await nextFrame();
    marching = {};
    EndDungeonEnter();
}

// The entry has been paid for, so the battle starts even if the march is interrupted.
void CGUIFormationBase::EndDungeonEnter() {
    if (!std::exchange(BattleStart, false)) return;
    marching.stop();
    CExitManager::GetInst().SetCloseFlag(false);
    enterBattle();
}
