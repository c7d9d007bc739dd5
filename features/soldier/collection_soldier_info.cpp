#include "app/define.h"
#include "app/frame_manager.h"
#include "app/loose_files.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "features/social/soldier_board_manager.h"
#include "features/soldier/soldier_pieces.h"
#include "player/content_open_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/cards.h"
#include "ui/window_manager.h"

namespace {

void setTransform(Object& object, vec3 place, vec3 degrees, vec3 size) {
    object.place(place);
    object.turn(glm::quat(glm::radians(degrees)));
    object.scale(size);
}

// Shows any soldier or monster of the table: its figure, stats, skills and story. It is opened with a
// CollectionSoilderData.
class CGUICollectionSoldierInfo : public INGUIWin {
    static constexpr int MemMaxLevel = 30;  // the stats are those of this level

    Ref<Object> MemModelPos = at("Stage/Feet/3D_Point");
    Ref<Object> MemShadow = at("Stage/Shadow");  // receives the touches on the figure
    Ref<Picture> MemChrTex = at("Body/Portrait/Texture");
    Ref<Label> MemSoldierName = at("Name/Name_Text");
    StarRow MemRank = at("Name/Stars");
    Ref<Label> MemInfoValueText = at("Info/InfoNumber_Text");
    SkillRow MemSkills = at("Skill");
    Ref<Label> MemStoryText = at("Story_Label");
    Ref<Label> MemLabelActor = at("Label_actor");
    Ref<Object> MemBoardBtn = at("Btn_Board");

    const MercenaryBase* MemDataConverter = nullptr;
    Ref<Object> MemModelObject;
    float rotation = 0;  // how far the figure is turned about its vertical axis, in degrees

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemBoardBtn->onClick([this] { BoardBtnDelegate(); });
        MemShadow->onClick([this] { ModelTouchBtn(); });
        MemShadow->onDrag([this](vec2 by) {
            rotation -= by.x * Define::ModelRotSpeed * Clock::dt();
            if (MemModelObject) turnFlat(*MemModelObject, rotation);
        });
    }

    void Open() override {
        releaseModel();
        MemDataConverter = tables().GetMercenaryData(MemParamData.get(CollectionSoilderData{}).SoilderCode);
        if (!MemDataConverter) return;
        const auto& kind = *MemDataConverter;

        if (MemName_NotCode)
            MemSoldierName->text(fullName(kind));
        else
            MemSoldierName->text(kind.MemName.localized(), "(", kind.MemCode, ")");
        MemRank.set(kind);
        MemChrTex->name(kind.MemPortrait);
        MemStoryText->text(kind.MemStory.localized());
        MemLabelActor->text(kind.Character_Voice ? GetString(kind.Character_Voice) : "");
        MemSkills.set(kind);
        SelectState(kind);
        CharModelSetting(kind);
        MemBoardBtn->show(CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::SoldierBoard) &&
                          frames().GetNowSceneID() == Common::eSceneID::Frame_Lobby);
    }

    void Close() override { releaseModel(); }

    void SelectState(const MercenaryBase& kind) {
        using Stats = CSoldierDataManager;
        MemInfoValueText->text(MemMaxLevel, "\n", numberOrEmpty(Stats::GetSoldierAttack(kind, 0, MemMaxLevel, false)),
                               "\n", numberOrEmpty(Stats::GetSoldierDefence(kind, 0, MemMaxLevel, false)), "\n",
                               numberOrEmpty(Stats::GetSoldierMaxHp(kind, 0, MemMaxLevel, false)), "\n",
                               numberOrEmpty(kind.MemAttackSpeed));
    }

    void CharModelSetting(const MercenaryBase& kind) {
        static const CFriendGraphic defaults{.ColSize = vec3(1), .ColShadowSize = vec3(1), .ColTexSize = vec3(1)};
        const auto* row = tables().GetFriendGraphicData(static_cast<std::int32_t>(kind.MemCode));
        const auto& graphic = row ? *row : defaults;
        setTransform(*MemModelPos, graphic.ColPos, graphic.ColRot, graphic.ColSize);
        setTransform(*MemShadow, graphic.ColShadowPos, graphic.ColShadowRot, graphic.ColShadowSize);
        setTransform(MemChrTex->object(), graphic.ColTexPos, vec3(0), graphic.ColTexSize);

        MemModelObject = CCharMngr::GetInst().LobbyCharCreate(kind.MemCode, 0, true);
        if (!MemModelObject) return;
        MemModelObject->moveTo(*MemModelPos);
        MemModelObject->layer(MemModelPos->layer());
        MemModelObject->place(vec3(0));
        MemModelObject->scale(216);
        rotation = 0;
    }

    void ModelTouchBtn() {
        auto* figure = MemModelObject ? MemModelObject->get<LobbyChr>() : nullptr;
        if (!figure || !figure->MemAnimator) return;
        auto& clips = *figure->MemAnimator;
        const bool cheering = clips.clip() == "Victory" && clips.progress() < 0.8f;
        figure->SetAnimationState(AniState::Victory);
        if (!cheering && clips.has("Victory")) clips.play("Victory");
    }

    // Removes the figure, and unloads its files unless the leader needs them.
    void releaseModel() {
        if (MemModelObject) MemModelObject->destroy();
        const auto* kind = std::exchange(MemDataConverter, nullptr);
        const auto leader = roster().FindSoldierPKData(roster().MemLeaderServerID);
        if (!kind || !leader || leader->MemMercenaryBase->MemCode == kind->MemCode) return;
        CCharMngr::GetInst().DeleteUnUsingCharAsset(*kind);
        CLoadAssetTexture::GetInst().DestoryTex(std::string(kind->MemPortrait));
        MemChrTex->name("");
    }

    void BoardBtnDelegate() const {
        if (MemDataConverter) board().requestBoard(*MemDataConverter);
    }
};

const WindowClass<CGUICollectionSoldierInfo> known{"CGUICollectionSoldierInfo"};
}
