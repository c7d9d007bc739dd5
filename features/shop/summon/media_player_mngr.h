#pragma once
#include "engine/movie.h"
#include "engine/singleton.h"

// Plays the movie before a summon's result. It covers the screen, and the background music pauses.
class CMediaPlayerMngr : public CSingleton<CMediaPlayerMngr> {
public:
    void Init();
    void Load(const std::string& name);  // loads a movie and plays it
    void Stop();                         // skips the rest
    void UnLoad();                       // removes the last picture from the screen
    bool IsPlay() const { return MembPlay; }

private:
    void OnEnd();

    Ref<Movie> MemMedia;
    bool MembPlay = false;
};
