#pragma once
#include "image.h"
#include "widgets.h"

// Plays an MP4 file of the folder "Movie" on its object's box, by real time and without sound: "+Movie" in a layout.
// Only a program that links `movies` can have one.
class Movie : public Widget {
public:
    Movie();
    ~Movie() override;

    // From its start. A file that is missing or damaged is logged, and ends with the next frame.
    void play(const std::string& name);
    void stop() { playing_ = false; }                               // its picture stays, as it does at the end
    void release();                                                 // it shows nothing
    void onEnd(std::function<void()> f) { ended_ = std::move(f); }  // never from within play, nor after a stop

    void draw(Painter& painter) override;

protected:
    void update() override;

private:
    class Reel;
    std::unique_ptr<Reel> reel_;
    Image picture_;
    double time_ = 0;
    bool playing_ = false;
    std::function<void()> ended_;
};
