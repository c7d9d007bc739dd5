#pragma once
#include "engine/widgets.h"

// Who the player is, how far they are into their level, and how long the day still lasts.
class PlayerInfo : public Piece {
public:
    explicit PlayerInfo(Ref<Object> object) { put(std::move(object)); }
    void Init();
    void Update();  // every frame

private:
    Ref<Label> MemLevel = at("player_level"), MemName = at("player_name");
    Ref<Picture> MemExpBar = at("Exp/exp_bar");
    Ref<Label> MemResetTime = at("ResetTime/TimeValue");
};
