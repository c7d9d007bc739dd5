#include "movie.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <utility>

#include "assets.h"
#include "clock.h"
#include "log.h"
#include "painter.h"

// Decodes the pictures of a file in order.
class Movie::Decoder {
public:
    Decoder(std::string name, std::string bytes) : name_(std::move(name)), bytes_(std::move(bytes)) {}
    Decoder(const Decoder&) = delete;
    ~Decoder() {
        sws_freeContext(colours_);
        av_frame_free(&shown_);
        av_frame_free(&next_);
        av_packet_free(&packet_);
        avcodec_free_context(&codec_);
        avformat_close_input(&file_);
        if (source_) av_freep(&source_->buffer);
        avio_context_free(&source_);
    }

    bool open() {
        av_log_set_level(AV_LOG_QUIET);
        constexpr int bufferSize = 1 << 15;
        source_ = avio_alloc_context(static_cast<std::uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, this, read,
                                     nullptr, seek);
        file_ = avformat_alloc_context();
        file_->pb = source_;
        if (!check(avformat_open_input(&file_, nullptr, av_find_input_format("mp4"), nullptr))) return false;

        const AVCodec* codec = nullptr;
        const int found = av_find_best_stream(file_, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
        if (!check(found)) return false;
        track_ = file_->streams[found];
        const double frameRate = av_q2d(track_->avg_frame_rate);
        rate_ = frameRate >= 1 ? std::min(frameRate, 120.) : 30;

        codec_ = avcodec_alloc_context3(codec);
        codec_->max_pixels = 4096 * 2304;
        codec_->err_recognition = AV_EF_EXPLODE;
        return check(avcodec_parameters_to_context(codec_, track_->codecpar)) &&
               check(avcodec_open2(codec_, codec, nullptr));
    }

    // Decodes up to the picture at this time. Returns false if there is none.
    bool decodeUntil(double time) {
        while (count_ <= time * rate_)
            if (!decode()) return false;
        return true;
    }

    // Converts the current picture to RGB. Returns false if it is still the one that was converted last.
    bool convertTo(Image& into) {
        if (!std::exchange(fresh_, false)) return false;
        const int w = shown_->width, h = shown_->height;
        colours_ = sws_getCachedContext(colours_, w, h, AVPixelFormat(shown_->format), w, h, AV_PIX_FMT_RGB32,
                                        SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!colours_) return false;
        // The converter writes whole blocks of pixels, hence the extra room.
        into.width = w;
        into.height = h;
        into.pixels.resize(std::size_t(w) * h + 64);
        std::uint8_t* const planes[4] = {reinterpret_cast<std::uint8_t*>(into.pixels.data())};
        const int pitches[4] = {w * 4};
        sws_scale(colours_, shown_->data, shown_->linesize, 0, h, planes, pitches);
        return true;
    }

private:
    bool decode() {
        int result;
        while ((result = avcodec_receive_frame(codec_, next_)) == AVERROR(EAGAIN))
            if (!check(feed())) return false;
        if (result == AVERROR_EOF && count_ < track_->nb_frames) return check(result);  // the file was cut off
        if (result == AVERROR_EOF || !check(result)) return false;
        std::swap(shown_, next_);
        ++count_;
        return fresh_ = true;
    }

    int feed() {
        int result = av_read_frame(file_, packet_);
        if (result == AVERROR_EOF) return avcodec_send_packet(codec_, nullptr);
        if (result >= 0 && packet_->stream_index == track_->index) result = avcodec_send_packet(codec_, packet_);
        av_packet_unref(packet_);
        return result;
    }

    bool check(int result) const {
        if (result >= 0) return true;
        char reason[AV_ERROR_MAX_STRING_SIZE];
        av_strerror(result, reason, sizeof reason);
        Log::error("the movie {} is damaged: {}", name_, reason);
        return false;
    }

    static int read(void* decoder, std::uint8_t* into, int size) {
        auto& self = *static_cast<Decoder*>(decoder);
        const auto got = self.bytes_.copy(reinterpret_cast<char*>(into), size, self.at_);
        self.at_ += got;
        return got ? static_cast<int>(got) : AVERROR_EOF;
    }

    static std::int64_t seek(void* decoder, std::int64_t to, int whence) {
        auto& self = *static_cast<Decoder*>(decoder);
        if (whence == AVSEEK_SIZE) return std::ssize(self.bytes_);
        if (whence != SEEK_SET || to < 0 || to > std::ssize(self.bytes_)) return AVERROR(EINVAL);
        self.at_ = to;
        return to;
    }

    const std::string name_, bytes_;
    std::size_t at_ = 0;
    AVIOContext* source_ = nullptr;
    AVFormatContext* file_ = nullptr;
    AVStream* track_ = nullptr;
    AVCodecContext* codec_ = nullptr;
    SwsContext* colours_ = nullptr;
    AVPacket* packet_ = av_packet_alloc();
    AVFrame *shown_ = av_frame_alloc(), *next_ = av_frame_alloc();
    double rate_ = 0;     // pictures per second
    int count_ = 0;       // pictures decoded so far
    bool fresh_ = false;  // the current picture hasn't been converted yet
};

Movie::Movie() = default;
Movie::~Movie() = default;

void Movie::play(const std::string& name) {
    release();
    playing_ = true;
    time_ = 0;
    auto bytes = Assets::read("Movie/" + name);
    if (!bytes) return Log::error("there is no movie {}", name);
    decoder_ = std::make_unique<Decoder>(name, std::move(*bytes));
    if (!decoder_->open() || !decoder_->decodeUntil(0)) decoder_.reset();
}

void Movie::release() {
    stop();
    decoder_.reset();
    picture_ = {};
}

void Movie::update() {
    if (!playing_) return;
    time_ += Clock::realDt();
    if (decoder_ && decoder_->decodeUntil(time_)) return;
    stop();
    if (onEnd_) onEnd_();
}

void Movie::draw(Painter& painter) {
    const bool fresh = decoder_ && decoder_->convertTo(picture_);
    if (picture_.width) painter.stream(*this, picture_, fresh);
}

static const ComponentClass<Movie> known{"Movie"};
