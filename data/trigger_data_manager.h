#pragma once
#include <map>
#include <optional>

#include "data/store.h"

// One step of a scripted camera. Each kind uses the fields that stand under its name.
struct ITrigger {
    enum Kind : std::int32_t { Start, Zoom, Animation, GUI, Shake, Follow, Wait, End };
    Kind MemType = Start;
    float MemTime = 0, MemGameSpeed = 0;

    // Zoom
    std::int32_t MemTarget = 0;
    float MemZoomValue = 0;
    glm::vec3 MemPos{};
    // Animation
    std::string_view MemAniName;
    // GUI
    std::string_view MemGUIName;
    bool MemState = false;
    // Shake
    glm::vec3 MemShakePos{};
    // Follow; Wait has the zoom too
    std::int32_t MemFollowTarget = 0, MemMissileNum = 0, MemEndTarget = 0, MemEndAction = 0;
    glm::vec3 MemAddPos{};
    float MemZoom = 0;

    static std::vector<Column> layout(Kind kind);  // empty for a kind that there isn't
};

// The scripted cameras of the battle: the table "Trigger", whose rows differ by their kind.
class CTriggerDataManager {
public:
    static CTriggerDataManager& Get();

    std::map<std::uint32_t, std::vector<std::optional<ITrigger>>> MemTriggerList;  // a slot that no step names is empty

    // A fault ends the reading; the sequences before it stay. Its row is the sequence.
    std::optional<Fault> Load(std::string bytes);

private:
    std::shared_ptr<const std::string> bytes_;
};
