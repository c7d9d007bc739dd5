#pragma once
#include "image.h"
#include "widgets.h"

// Plays an MP4 file from the folder "Movie" in its object's box, in real time and without sound. Layouts add it with
// "+Movie". Only programs that link the CMake library `movies` have it.
class Movie : public Widget {
public:
    Movie();
    ~Movie() override;

    // Plays a file from the start. A missing or damaged file is logged, and the movie ends with the next frame.
    void play(const std::string& name);
    void stop() { playing_ = false; }                               // the last picture stays visible, as after the end
    void release();                                                 // stops and shows nothing
    void onEnd(std::function<void()> f) { onEnd_ = std::move(f); }  // not called from within play(), nor after stop()

    void draw(Painter& painter) override;

protected:
    void update() override;

private:
    class Decoder;
    std::unique_ptr<Decoder> decoder_;
    Image picture_;
    double time_ = 0;
    bool playing_ = false;
    std::function<void()> onEnd_;
};
