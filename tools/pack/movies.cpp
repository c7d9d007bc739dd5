// Packs the movies: content/movies/Summon.txt is a layout whose top object has clips. It is recorded to
// Movie/Summon.mp4 until its first clip has ended. That takes seconds, so each movie is kept beside the target until
// its sources change.
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <regex>

#include "engine/animator.h"
#include "engine/art.h"
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/screen.h"
#include "engine/world.h"
#include "tools/pack/pack.h"

namespace {
constexpr int width = 1280, height = 720, perSecond = 30;
constexpr int quantiser = 3;  // 1 (best) to 31
constexpr int maxFrames = 60 * perSecond;

// Writes frames to an MP4 file. The same frames always give the same bytes.
class Recorder {
public:
    explicit Recorder(const path& file) : name_(file) {}
    Recorder(const Recorder&) = delete;
    ~Recorder() {
        sws_freeContext(colours_);
        av_frame_free(&frame_);
        av_packet_free(&packet_);
        avcodec_free_context(&encoder_);
        if (file_) avio_closep(&file_->pb);
        avformat_free_context(file_);
    }

    void begin() {
        av_log_set_level(AV_LOG_ERROR);
        check(avformat_alloc_output_context2(&file_, nullptr, "mp4", name_.c_str()));
        file_->flags |= AVFMT_FLAG_BITEXACT;
        frame_->width = encoder_->width = width;
        frame_->height = encoder_->height = height;
        frame_->format = encoder_->pix_fmt = AV_PIX_FMT_YUV420P;
        frame_->quality = encoder_->global_quality = FF_QP2LAMBDA * quantiser;
        frame_->pts = 0;
        encoder_->time_base = {1, perSecond};
        encoder_->gop_size = perSecond;
        encoder_->thread_count = 1;
        encoder_->flags |= AV_CODEC_FLAG_QSCALE | AV_CODEC_FLAG_BITEXACT | AV_CODEC_FLAG_GLOBAL_HEADER;
        check(avcodec_open2(encoder_, nullptr, nullptr));
        check(av_frame_get_buffer(frame_, 0));

        track_ = avformat_new_stream(file_, nullptr);
        track_->time_base = encoder_->time_base;
        check(avcodec_parameters_from_context(track_->codecpar, encoder_));
        check(avio_open(&file_->pb, name_.c_str(), AVIO_FLAG_WRITE));
        AVDictionary* options = nullptr;
        av_dict_set(&options, "movflags", "faststart", 0);  // puts the index at the start
        const int result = avformat_write_header(file_, &options);
        av_dict_free(&options);
        check(result);
    }

    void add(const Image& picture) {
        const std::uint8_t* const planes[4] = {reinterpret_cast<const std::uint8_t*>(picture.pixels.data())};
        const int pitches[4] = {width * 4};
        check(av_frame_make_writable(frame_));
        sws_scale(colours_, planes, pitches, 0, height, frame_->data, frame_->linesize);
        encode(frame_);
        ++frame_->pts;
    }

    void end() {
        encode(nullptr);
        check(av_write_trailer(file_));
    }

private:
    void encode(const AVFrame* frame) {
        check(avcodec_send_frame(encoder_, frame));
        int result;
        while ((result = avcodec_receive_packet(encoder_, packet_)) >= 0) {
            packet_->duration = 1;
            av_packet_rescale_ts(packet_, encoder_->time_base, track_->time_base);
            check(av_interleaved_write_frame(file_, packet_));
        }
        if (result != AVERROR(EAGAIN) && result != AVERROR_EOF) check(result);
    }

    void check(int result) const {
        if (result >= 0) return;
        char reason[AV_ERROR_MAX_STRING_SIZE];
        av_strerror(result, reason, sizeof reason);
        throw std::runtime_error(fmt::format("the movie {} can't be written: {}", name_.string(), reason));
    }

    const path name_;
    AVFormatContext* file_ = nullptr;
    AVStream* track_ = nullptr;
    AVCodecContext* encoder_ = avcodec_alloc_context3(avcodec_find_encoder(AV_CODEC_ID_MPEG4));
    AVPacket* packet_ = av_packet_alloc();
    AVFrame* frame_ = av_frame_alloc();
    SwsContext* colours_ = sws_getContext(width, height, AV_PIX_FMT_RGB32, width, height, AV_PIX_FMT_YUV420P,
                                          SWS_BILINEAR | SWS_BITEXACT | SWS_ACCURATE_RND, nullptr, nullptr, nullptr);
};

void recordMovie(const Object& layout, const path& file) {
    Screen::open({.window = false, .width = width, .height = height});
    auto& camera = World::create("Camera").add<Camera>();
    camera.size = height / 2.f;
    const auto& animator = *layout.copy(camera.object()).get<Animator>();
    for (int i = 0; i < 3; ++i) World::step(1.f / perSecond);  // until everything has reached its first pose
    Recorder recorder(file);
    recorder.begin();
    for (int i = 0; i < maxFrames && animator.progress() < 1; ++i) {
        World::step(1.f / perSecond);
        Screen::draw();
        recorder.add(Screen::pixels());
    }
    recorder.end();
    World::reset();
    Screen::close();
}

// Returns everything that a movie depends on: its layout, its clips, and a sample of each picture.
std::string sourcesOf(const path& source, const std::string& text, const Layout& layout) {
    auto all = fmt::format("{}x{} {} {} {}\n{}", width, height, perSecond, quantiser, avcodec_version(), text);
    const std::regex clips(R"(\n[^#\n]* clips +(\w+))");
    for (std::sregex_iterator match(text.begin(), text.end(), clips), end; match != end; ++match)
        all += readFile(source / "clips" / (match->str(1) + ".txt"));
    std::set<std::string> names;
    for (auto& [line, name] : layout.pictures) names.insert(name);
    for (auto& name : names) {
        const auto pixels = Art::draw(name, 64, 36, 1).image.pixels;
        all.append(reinterpret_cast<const char*>(pixels.data()), pixels.size() * 4);
    }
    return all;
}
}

void packMovies(const path& source, const path& target) {
    Assets::setFolders(target, target);  // with the look and the clips that were just packed
    const auto cache = path(target) += ".movies";
    create_directories(cache);
    create_directories(target / "Movie");
    for (auto& file : files(source / "movies")) {
        const auto text = readFile(file);
        auto layout = Layout::read(file.stem().string(), text);
        for (auto& [line, name] : layout.pictures)
            if (!Art::has(name)) layout.faults.push_back({line, fmt::format("there is no picture \"{}\"", name)});
        if (!layout.object->get<Animator>())
            layout.faults.push_back({1, "a movie needs clips for its top object, such as \". clips movie_item\""});
        for (auto& fault : layout.faults) reportError(file, fault.line, fault.reason);
        if (!layout.faults.empty()) continue;

        const auto movie = cache / file.filename().replace_extension(".mp4");
        const auto sourcesFile = path(movie).replace_extension(".sources");
        if (const auto sources = sourcesOf(source, text, layout); !exists(movie) || readFile(sourcesFile) != sources) {
            remove(sourcesFile);
            recordMovie(*layout.object, movie);
            std::ofstream(sourcesFile, std::ios::binary) << sources;
        }
        copy_file(movie, target / "Movie" / movie.filename(), std::filesystem::copy_options::overwrite_existing);
    }
}
