#pragma once
#include "engine/widgets.h"

// The player's name, level and experience, and the time until the daily reset.
class PlayerInfo : public Piece {
public:
    explicit PlayerInfo(Ref<Object> object) { put(std::move(object)); }
    void Init();
    void Update();  // called every frame

private:
    Ref<Label> MemLevel = at("player_level"), MemName = at("player_name");
    Ref<Picture> MemExpBar = at("Exp/exp_bar");
    Ref<Label> MemResetTime = at("ResetTime/TimeValue");
};
