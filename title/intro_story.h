#pragma once
#include "engine/animator.h"
#include "engine/sound.h"
#include "engine/tween.h"
#include "engine/widgets.h"

// Not used by the game: tells its backstory in five pictures, over and over. This needs the layout "intro_story", and a
// call of Update() in every frame.
class CIntroStory : Holder {
public:
    enum eUpdateState { eScene_1, eNext_1, eScene_2, eNext_2, eScene_3, eNext_3, eScene_4, eNext_4, eScene_5, eNext_5 };
    eUpdateState MemState = eScene_1;

    void Init(Object& root);
    void Update();
    void Distroy();

private:
    struct Slide : Piece {
        Ref<Object> MemPanel = at("Panel");
        Ref<Label> MemText = at("Panel/Stroy");
        Ref<Motion> MemTween = at("Texture");
        Ref<Object> MemEffectObj = at("Texture/Effect");
        Ref<Animator> MemAnimator = at("");
        Ref<Source> MemSound = at("");  // the narrator's recording; null if there is none
    };

    Object* top() const override { return MemObj.get(); }
    void narrate(Slide& slide);
    void changeSlide(int from, int to);
    void startSlide(Slide& slide);
    void resetClip(int slide);

    Ref<Object> MemObj;
    Pieces<Slide, 5> slides{at("{}"), 1};
    float MemDeltaTime = 0;  // seconds in this state
    bool entered = false, MemFirst = true;
};
