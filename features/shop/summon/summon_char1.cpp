#include "features/shop/summon/summon_char1.h"

#include "app/asset_bundle.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "data/tables.h"
#include "engine/letters.h"
#include "features/soldier/look_at.h"

namespace {
void setTransform(Object& object, const Object& parent, vec3 place, vec3 turn, vec3 size) {
    object.layer(parent.layer());
    object.place(place);
    object.turn(turn.z);
    object.scale(size);
}

const WindowClass<CUISummonChar1UI> normal{"CUISummonChar1UI_N"}, precious{"CUISummonChar1UI_R"};
}

void CUISummonChar1UI::Init() {
    MemBackground->onClick([this] {
        if (MemAniGo) closeWindow();
    });
    at("Btn_Info")->onClick([this] { LookAt::soldierKind(MemCode); });
}

void CUISummonChar1UI::Open(const Value& value) {
    MemInfo->show(false);
    MemAniGo = false;
    const auto* soldier = value.as<SSoldierData>();
    MemSumm11 = !soldier;
    MemCode = soldier ? soldier->soldier_code : value.get<std::uint32_t>();
    if (soldier) {
        playMovie("Summon.mp4");
        addToInventory(*soldier);
    }

    clear();
    const auto* kind = tables().GetMercenaryData(MemCode);
    if (!kind) return;
    showFigure(*kind);
    if (rare()) showArt(*kind);
    showNames(*kind);
    showStars(*kind);
}

void CUISummonChar1UI::showFigure(const MercenaryBase& kind) {
    MemObj = CCharMngr::GetInst().LobbyCharCreate(MemCode, 0, true);
    if (!MemObj) return;
    MemObj->moveTo(*MemNameObj);
    MemObj->get<LobbyChr>()->MemDropVoiceIdx = kind.Gacha_Voice;
    setTransform(*MemObj, *MemNameObj, kind.Gacha_3D_Pos, kind.Gacha_3D_Rot, kind.Gacha_3D_Size);
}

void CUISummonChar1UI::showArt(const MercenaryBase& kind) {
    const auto* graphic = tables().GetFriendGraphicData(MemCode);
    const auto* drawing =
        graphic ? CLoadAssetBundle::GetInstance().LoadEffect(lower(std::string(graphic->LobbyTexName))) : nullptr;
    if (!drawing) return;
    art = &drawing->copy(*MemChrTex);
    CCharMngr::showRank(art->child("Body"), kind.MemVariation);
    setTransform(*art, *MemChrTex, kind.Gacha_Pos, kind.Gacha_Rot, kind.Gacha_Size);
}

// Places title and name side by side, centred together.
void CUISummonChar1UI::showNames(const MercenaryBase& kind) {
    for (auto& label : MemName)
        label->text(&label == MemName.begin() ? kind.MemTitle.localized() : kind.MemName.localized());
    const float title = MemName[0]->textSize().x, name = MemName[1]->textSize().x, half = (title + name + 24) / 2;
    const float places[] = {title / 2 - half, half - name / 2, half - name / 2};
    for (int i = 0; i < MemName.size(); ++i) MemName[i]->object().place(places[i], MemName[i]->object().place().y);
}

void CUISummonChar1UI::showStars(const MercenaryBase& kind) {
    const int frames = std::min<int>(kind.MemMaxRank, MemStarBG.size());
    for (int i = 0; i < MemStarBG.size(); ++i) {
        MemStarBG[i].show(i < frames);
        MemStarBG[i].object().place(90.f * i - 45.f * (frames - 1), 0);
        MemStarBG[i].lit->show(std::cmp_less(i, kind.MemRank));
    }
}

void CUISummonChar1UI::updateVisible() {
    if (!ended(*MemAni)) return;
    if (MemAni->clip() == "fade_out") {
        if (std::exchange(MemSumm11, false)) windows().ClouseWindow(MemClassName);
        return;
    }
    if (std::exchange(MemAniGo, true)) return;
    MemInfo->show();
    if (auto* figure = MemObj ? MemObj->get<LobbyChr>() : nullptr) {
        figure->SetAnimationState(AniState::Victory);
        figure->MemAnimator->play("Victory");
    }
}

void CUISummonChar1UI::Close() {
    if (MemHideObj) MemHideObj->show(false);
    clear();
    SummonResult::Close();
}

void CUISummonChar1UI::clear() {
    if (MemObj) MemObj->destroy();
    if (art) art->destroy();
}
