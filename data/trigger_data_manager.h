#pragma once
#include <map>
#include <optional>

#include "data/store.h"

// A step of a scripted camera. Each kind uses the fields listed under its name.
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
    // Follow; Wait uses MemZoom too
    std::int32_t MemFollowTarget = 0, MemMissileNum = 0, MemEndTarget = 0, MemEndAction = 0;
    glm::vec3 MemAddPos{};
    float MemZoom = 0;

    static std::vector<Column> layout(Kind kind);  // empty for an unknown kind
};

// The scripted cameras of battles, from the table "Trigger". The columns of its rows depend on their kind.
class CTriggerDataManager {
public:
    static CTriggerDataManager& Get();

    // The steps of each sequence. Unused slots are empty.
    std::map<std::uint32_t, std::vector<std::optional<ITrigger>>> MemTriggerList;

    // Reading ends at the first error, which is returned with the number of its sequence. The sequences before it are
    // kept.
    std::optional<Fault> Load(std::string bytes);

private:
    std::shared_ptr<const std::string> bytes_;
};
