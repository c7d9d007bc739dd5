#pragma once
#include "engine/movie.h"
#include "engine/singleton.h"

// The movies that come before a summon's result. They cover the screen, and the music waits for them.
class CMediaPlayerMngr : public CSingleton<CMediaPlayerMngr> {
public:
    void Init();
    void Load(const std::string& name);  // and plays it
    void Stop();                         // skips the rest
    void UnLoad();                       // takes the last picture off the screen
    bool IsPlay() const { return MembPlay; }

private:
    void OnEnd();

    Ref<Movie> MemMedia;
    bool MembPlay = false;
};
