#pragma once

// Implemented by windows that tell a story over the loading screen, with a picture and a text.
class TutorialStory {
public:
    virtual ~TutorialStory() = default;
    bool MemEndLoad = false;  // the scene has been loaded: the story may fade out
    virtual bool IsEndFadeOut() const = 0;
};

// Used by scenes that may start with a story.
struct SceneStory {
    const char* window;

    void onSceneLoaded() const;       // called instead of closeLoadingScreen
    bool IsTutoStoryFadeOut() const;  // false: the story is still shown, and the scene must wait; true: there is none
};
