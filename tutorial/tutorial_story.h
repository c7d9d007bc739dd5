#pragma once

// What a scene knows of a story that is told over its loading screen, such as "CGUITutorial_story_2".
class TutorialStory {
public:
    virtual ~TutorialStory() = default;
    bool MemEndLoad = false;  // the scene stands: the story may fade
    virtual bool IsEndFadeOut() const = 0;
};
