#pragma once
#include <array>

#include "engine/camera.h"
#include "engine/singleton.h"

class CBattleChr;
class CCameraZoom;

namespace Common {
enum class eEndBattleEffect { None, DelayDamage, SlowDamage, MoveCenter, ViectoryPose, Reward };
}

// Controls the cameras of a battle: the close-ups of actions, the zooms, and the view of the victory.
class CTriggerManager : public CSingleton<CTriggerManager> {
public:
    static constexpr vec3 home{0, 22.6f, 30};  // the main camera's usual place in its group

    // Null in raids and sieges, where the field's layout has the camera.
    Ref<Object> CamRoot, MemCamGroup, MemCamBase;
    vec3 MemRootCamBase{0};
    Ref<Camera> MemCamChr;  // the main camera
    std::array<Ref<Camera>, 3> MemCams;

    void Init();    // called at the start of each battle, after FieldLayout::Init
    void Update();  // called every frame
    void fit();     // called when the screen's shape has changed; shows the whole field again

    // Starts (`act`) or ends the close-up of a fighter's action. `cri`: the full close-up; `bSkill`: the action is a
    // skill. Ending returns false if there was nothing to end. The zoom on a fighter that helps its own side ends with
    // the second call, or with the first one if both `cri` and `bSkill` are set.
    bool BattleCameraEffect(CBattleChr& chr, bool act, bool cri, bool bSkill);
    bool IsEffectCam() const;                           // a close-up is still open, and the next action has to wait
    bool IsEffectBuffCam(const CBattleChr& chr) const;  // the camera is zoomed in on this fighter, which helps its side
    void SetBattleMoveCamera(bool active);              // switches the slow sway of the view

    // Queues of zooms and moves. Each starts after its delay, at most one zoom and one move a frame.
    struct DelayITweenCamZoom {
        Ref<Object> Obj;  // ignored: only the main camera zooms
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

    void CenterSkillCamera();  // centres the view again after StartSkillCamera

    // Called after the last blow: slow motion, then the drops, then the winners.
    void StartEndBattleEffect(CBattleChr& tar);
    Common::eEndBattleEffect MemEndBattle{};
    Ref<Object> MemEndTarget;
    static void cheer();  // surviving allies cheer; one of them speaks

    // Not called by the game:
    void StartSkillCamera(const CBattleChr& chr);  // the view follows the caster's height
    // Selects a sequence of the table "Trigger", for these fighters.
    void StartTrigger(std::uint32_t id, Object* atk, Object* tar, float delayTime);
    std::uint32_t MemID = 0;
    int MemNowIndex = 0;
    Ref<Object> MemAttack, MemTarget;
    float MemDelayTime = 0;

private:
    struct SceneChanges {  // what has been changed for a fighter's action, to be undone at its end
        Ref<Object> of;
        bool full = false, supportive = false, filmed = false;  // filmed: by an effect camera
        std::vector<std::int64_t> MemEfcCamOffChr;              // keys of the bystanders that were hidden
    };
    bool beginAction(CBattleChr& chr, bool full, bool skill);
    bool endAction(CBattleChr& chr, bool endsZoom);
    void hideSurroundings(CBattleChr& chr, SceneChanges& changes, bool act);
    void zoomAndMove(float size, vec3 place);
    void zoom(float from, float to, float seconds);
    void move(Object& object, vec3 to, float seconds);
    void runQueues();
    void slowMotion();
    void moveToCentre();
    void victoryPose();

    std::vector<SceneChanges> MemOldEfcChr;
    double movesUntil = 0;       // game time when the last movement ends
    float MemEndBattleTime = 0;  // real seconds since MemEndBattle changed
    Ref<CCameraZoom> MemCamHeight;
};
inline CTriggerManager& director() { return CTriggerManager::GetInst(); }
