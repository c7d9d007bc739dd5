#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

// The movies that come before a summon's result.
class CMediaPlayerMngr : public CSingleton<CMediaPlayerMngr> {
public:
    void Init() { notBuiltYet("movies"); }
};
