#pragma once
#include <array>

#include "engine/camera.h"
#include "engine/singleton.h"

class CBattleChr;
class CCameraZoom;

namespace Common {
enum class eEndBattleEffect { None, DelayDamage, SlowDamage, MoveCenter, ViectoryPose, Reward };
}

// Directs the cameras of a battle: the close-up of an action, the zooms between, and the view of the victory.
class CTriggerManager : public CSingleton<CTriggerManager> {
public:
    static constexpr vec3 rest{0, 22.6f, 30};  // of the main camera in its group

    // Raids and sieges have no CamRoot, and so no group and no base: their layout holds the camera.
    Ref<Object> CamRoot, MemCamGroup, MemCamBase;
    vec3 MemRootCamBase{0};
    Ref<Camera> MemCamChr;  // the main camera
    std::array<Ref<Camera>, 3> MemCams;

    void Init();    // at the start of each battle, after the layout's
    void Update();  // once a frame
    void fit();     // when the screen has changed its shape: the whole field is seen again

    // An action begins (act) or ends. `cri` asks for the full cut-in; an end with `cri` and `bSkill` closes whatever is
    // open. An end undoes what its beginning did, and gives true when there was something to undo.
    bool BattleCameraEffect(CBattleChr& chr, bool act, bool cri, bool bSkill);
    bool IsEffectCam() const;  // the next action has to wait
    bool IsEffectBuffCam(const CBattleChr& chr) const;
    void SetBattleMoveCamera(bool active);  // the slow sway of the view

    // One zoom and one move start in a frame, each after its delay.
    struct DelayITweenCamZoom {
        Ref<Object> Obj;  // it is the main camera that zooms, whatever stands here
        float From, To, DelayTime, Time;
    };
    struct DelayITweenCamMove {
        Ref<Object> Obj;
        vec3 Pos;
        float DelayTime, Time;
    };
    std::vector<DelayITweenCamZoom> MemDelayCamZoom;
    std::vector<DelayITweenCamMove> MemDelayCamMove;
    void BuffZoomCamera(const CBattleChr& chr);
    void BuffOutCamera();
    void TutorialZoomCamera();

    void StartSkillCamera(const CBattleChr& chr);  // the view follows its height,
    void CenterSkillCamera();                      // until this

    // The last blow has fallen: slow motion, the drops, the winners.
    void StartEndBattleEffect(CBattleChr& tar);
    Common::eEndBattleEffect MemEndBattle{};
    Ref<Object> MemEndTarget;
    static void cheer();  // all of the team who stand; one of them is heard

    // Chooses a sequence of the table "Trigger".
    void StartTrigger(std::uint32_t id, Object* atk, Object* tar, float delayTime);
    std::uint32_t MemID = 0;
    int MemNowIndex = 0;
    Ref<Object> MemAttack, MemTarget;
    float MemDelayTime = 0;

private:
    struct Treatment {  // of one character's action, while it is open
        Ref<Object> of;
        bool full = false, supportive = false, filmed = false;  // filmed: by an effect camera
        std::vector<std::int64_t> MemEfcCamOffChr;              // the bystanders that it has hidden
    };
    bool beginAction(CBattleChr& chr, bool full, bool skill);
    bool endAction(CBattleChr& chr, bool forGood);
    void clearStage(CBattleChr& chr, Treatment& treatment, bool act);
    void lookAtOnce(float size, vec3 place);
    void zoom(float from, float to, float seconds);
    void move(Object& object, vec3 to, float seconds);
    void runQueues();
    void slowMotion();
    void moveToCentre();
    void victoryPose();

    std::vector<Treatment> MemOldEfcChr;
    double movesUntil = 0;       // in game time
    float MemEndBattleTime = 0;  // real seconds in this phase
    Ref<CCameraZoom> MemCamHeight;
};
inline CTriggerManager& director() { return CTriggerManager::GetInst(); }
