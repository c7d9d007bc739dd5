#include "data/trigger_data_manager.h"

std::vector<Column> ITrigger::layout(Kind kind) {
    if (kind < Start || kind > End) return {};
    const ITrigger r;
    Columns c(&r);
    const auto addPosition = [&](const glm::vec3& field) {
        c("x", field.x);
        c("y", field.y);
    };
    if (kind == Follow) {
        c("target", r.MemFollowTarget);
        addPosition(r.MemAddPos);
        c("missile", r.MemMissileNum);
        c("endTarget", r.MemEndTarget);
        c("endAction", r.MemEndAction);
        c("zoom", r.MemZoom);
    }
    c("time", r.MemTime);
    if (kind == Zoom) {
        c("target", r.MemTarget);
        c("zoom", r.MemZoomValue);
        addPosition(r.MemPos);
    }
    if (kind == Animation) c("name", r.MemAniName);
    if (kind == GUI) {
        c("name", r.MemGUIName);
        c("shown", r.MemState);
    }
    if (kind == Shake) addPosition(r.MemShakePos);
    if (kind != End) c("speed", r.MemGameSpeed);
    if (kind == Wait) c("zoom", r.MemZoom);
    return std::move(c.all);
}

CTriggerDataManager& CTriggerDataManager::Get() {
    static auto& instance = *new CTriggerDataManager;
    return instance;
}

std::optional<Fault> CTriggerDataManager::Load(std::string bytes) {
    if (!bytes_ || bytes != *bytes_) keepForever(bytes_ = std::make_shared<const std::string>(std::move(bytes)));
    ByteReader reader(*bytes_);
    int row = 0;
    for (const int sequences = reader.int32(); row < sequences && !reader.fault();) {
        ++row;
        const auto id = reader.number<std::uint32_t>();
        std::vector<std::optional<ITrigger>> steps(reader.count());
        for (auto left = steps.size(); left && !reader.fault(); --left) {
            const auto slot = reader.number<std::uint32_t>();
            ITrigger step;
            step.MemType = reader.number<ITrigger::Kind>();
            const auto columns = ITrigger::layout(step.MemType);
            if (slot >= steps.size() || columns.empty()) reader.fail("a step has an invalid slot or an unknown kind");
            readRow(reader, columns, &step, 0);
            if (!reader.fault()) steps[slot] = step;
        }
        if (!reader.fault()) MemTriggerList[id] = std::move(steps);
    }
    return reader.fault() ? std::optional(Fault{row, reader.fault()}) : std::nullopt;
}
