#pragma once

// A window that tells a story over the loading screen, with a picture and a text.
class TutorialStory {
public:
    virtual ~TutorialStory() = default;
    bool MemEndLoad = false;  // the scene stands: the story may fade
    virtual bool IsEndFadeOut() const = 0;
};

// What a scene does with the story that may be open in it.
struct SceneStory {
    const char* window;

    void sceneStands() const;         // in place of closing the loading screen
    bool IsTutoStoryFadeOut() const;  // false: it is still being told, and the scene waits
};
