#include "web.h"

#include <SDL.h>
#include <curl/curl.h>
#include <unistd.h>

#include <atomic>
#include <fstream>
#include <mutex>
#include <thread>

#include "log.h"
#include "world.h"

// The data of a reply. It is written on the main thread, except for the progress, which the worker updates.
struct Web::State {
    bool done = false;
    int status = 0;
    std::string text, error;
    std::atomic<double> progress{0};
};

namespace {
// Returns the file for a download that isn't complete.
std::filesystem::path partOf(std::filesystem::path file) { return file += ".part"; }

constexpr std::size_t maxTextBytes = 4u << 20;            // bytes of a response that is kept in memory
constexpr long connectTimeout = 15, silenceTimeout = 30;  // timeouts in seconds: to connect, and without any data

std::atomic<int> pendingCalls{0}, totalCalls{0};
std::string lastBrowsed;

// A request. It belongs to the worker until it has ended.
struct Call {
    std::shared_ptr<Web::State> state;
    std::string url, body;
    bool isPost = false;
    curl_slist* headers = nullptr;
    std::filesystem::path file, part;  // of a download; `part` until it is complete
    std::ofstream out;
    curl_off_t resumeFrom = 0;             // bytes from an earlier download
    std::int64_t size = 0, sizeLimit = 0;  // bytes so far, and at most
    bool cannotResume = false;             // the server can't continue after these bytes
    CURL* curl = nullptr;
    long status = 0;
    std::string text, error;

    ~Call() {
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers);
    }

    std::string header(const char* name) const {
        curl_header* found = nullptr;
        return curl_easy_header(curl, name, 0, CURLH_HEADER, -1, &found) == CURLHE_OK ? found->value : "";
    }

    // Opens the file when the response begins. Appends to it if the response continues there, else overwrites it.
    bool open() {
        if (status == 206 && !header("Content-Range").starts_with("bytes " + std::to_string(resumeFrom) + "-")) {
            cannotResume = resumeFrom > 0;
            error = "the server didn't send the part of the file that was requested";
            return false;
        }
        if (status != 206) resumeFrom = 0;
        size = resumeFrom;
        out.open(part, std::ios::binary | (resumeFrom ? std::ios::app : std::ios::trunc));
        return out.is_open();
    }

    bool receive(const char* bytes, std::size_t count) {
        if (!status) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        if (file.empty() || status < 200 || status > 299) {  // an error page must not get into the file
            if (text.size() + count > maxTextBytes) {
                error = fmt::format("the response is longer than {} bytes", maxTextBytes);
                return false;
            }
            text.append(bytes, count);
            return true;
        }
        if (!out.is_open() && !open()) return false;
        if ((size += static_cast<std::int64_t>(count)) > sizeLimit) {
            error = fmt::format("the file is longer than {} bytes", sizeLimit);
            return false;
        }
        return bool(out.write(bytes, static_cast<std::streamsize>(count)));
    }

    void end(CURLcode code) {
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        if (code != CURLE_OK && error.empty()) error = curl_easy_strerror(code);
        if (error.empty() && (status < 200 || status > 299))
            error = fmt::format("the server responded with HTTP status {}", status);
        if (file.empty()) return;
        cannotResume |= status == 416 && resumeFrom > 0;
        if (error.empty() && !out.is_open()) open();  // creates an empty file
        out.close();
        std::error_code fault;
        if (size > sizeLimit) std::filesystem::remove(part, fault);  // too long to be the expected file
        if (error.empty()) {
            if (out) std::filesystem::rename(part, file, fault);
            if (!out || fault) error = "the file can't be written";
        }
    }
};

// Runs all requests on one thread.
class Worker {
public:
    static Worker& get() {
        static Worker one;
        return one;
    }
    Worker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = curl_multi_init();
        thread_ = std::thread([this] { run(); });
    }
    ~Worker() {
        stop_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void add(std::shared_ptr<Call> call) {
        ++pendingCalls;
        ++totalCalls;
        {
            std::lock_guard lock(mutex_);
            queued_.push_back(std::move(call));
        }
        curl_multi_wakeup(multi_);
    }

private:
    void run() {
        while (!stop_) {
            std::vector<std::shared_ptr<Call>> queued;
            {
                std::lock_guard lock(mutex_);
                queued.swap(queued_);
            }
            for (auto& call : queued) begin(std::move(call));
            int running = 0;
            curl_multi_perform(multi_, &running);
            for (int left = 0; auto* message = curl_multi_info_read(multi_, &left);)
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        for (auto& [curl, call] : calls_) curl_multi_remove_handle(multi_, curl);
        calls_.clear();
    }

    void begin(std::shared_ptr<Call> call) {
        curl_easy_cleanup(std::exchange(call->curl, curl_easy_init()));
        call->status = 0;
        call->resumeFrom = 0;
        call->cannotResume = false;
        call->text.clear();
        call->error.clear();
        auto* curl = call->curl;
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
        set(CURLOPT_URL, call->url.c_str());
        for (auto* here : {"http://127.", "http://localhost"})
            if (call->url.starts_with(here)) set(CURLOPT_PROXY, "");  // a proxy can't reach this machine
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_CONNECTTIMEOUT, connectTimeout);
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, silenceTimeout);
        set(CURLOPT_HTTPHEADER, call->headers);
        set(CURLOPT_WRITEDATA, call.get());
        set(
            CURLOPT_WRITEFUNCTION, +[](char* bytes, std::size_t, std::size_t count, Call* call) {
                return call->receive(bytes, count) ? count : 0;
            });
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFODATA, call.get());
        set(
            CURLOPT_XFERINFOFUNCTION, +[](Call* call, curl_off_t all, curl_off_t now, curl_off_t, curl_off_t) {
                if (all > 0) call->state->progress = double(call->resumeFrom + now) / double(call->resumeFrom + all);
                return 0;
            });
        if (call->isPost) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call->body.size()));
            set(CURLOPT_POSTFIELDS, call->body.c_str());
        }
        if (!call->file.empty()) {
            std::error_code none;
            const auto size = std::filesystem::file_size(call->part, none);
            if (!none && size > 0) {
                call->resumeFrom = static_cast<curl_off_t>(size);
                set(CURLOPT_RANGE, (std::to_string(size) + "-").c_str());
            }
        }
        curl_multi_add_handle(multi_, curl);
        calls_[curl] = std::move(call);
    }

    void end(CURL* curl, CURLcode code) {
        const auto call = calls_.at(curl);
        std::error_code fault;
        calls_.erase(curl);
        call->end(code);
        curl_multi_remove_handle(multi_, curl);
        if (call->cannotResume && std::filesystem::remove(call->part, fault)) return begin(call);
        World::post([call] {
            auto& state = *call->state;
            state.status = static_cast<int>(call->status);
            state.text = std::move(call->text);
            state.error = std::move(call->error);
            state.done = true;
        });
        --pendingCalls;
    }

    CURLM* multi_ = nullptr;
    std::thread thread_;
    std::atomic<bool> stop_{false};
    std::mutex mutex_;
    std::vector<std::shared_ptr<Call>> queued_;  // protected by mutex_
    std::map<CURL*, std::shared_ptr<Call>> calls_;
};

bool isHttp(const std::string& url) { return url.starts_with("http://") || url.starts_with("https://"); }

Web::Reply begin(std::shared_ptr<Call> call, const Web::Headers& headers) {
    call->state = std::make_shared<Web::State>();
    for (auto& [name, value] : headers)
        if ((name + value).find_first_of("\r\n") == std::string::npos)
            call->headers = curl_slist_append(call->headers, (name + ": " + value).c_str());
    Web::Reply reply(call->state);
    if (isHttp(call->url)) {
        Worker::get().add(std::move(call));
    } else {
        call->state->error = "the address doesn't begin with http:// or https://";
        call->state->done = true;
    }
    return reply;
}
}

bool Web::Reply::done() const { return state_ && state_->done; }
bool Web::Reply::ok() const { return done() && state_->error.empty(); }
const std::string& Web::Reply::text() const {
    static const std::string none;
    return state_ ? state_->text : none;
}
const std::string& Web::Reply::error() const {
    static const std::string none;
    return state_ ? state_->error : none;
}
double Web::Reply::progress() const { return state_ ? state_->progress.load() : 0; }

Web::Reply Web::get(const std::string& url, const Headers& headers) {
    auto call = std::make_shared<Call>();
    call->url = url;
    return begin(std::move(call), headers);
}

Web::Reply Web::post(const std::string& url, const std::string& body, const Headers& headers) {
    auto call = std::make_shared<Call>();
    call->url = url;
    call->body = body;
    call->isPost = true;
    return begin(std::move(call), headers);
}

Web::Reply Web::download(const std::string& url, const std::filesystem::path& file, std::int64_t bytes) {
    // Two downloads into one file would overwrite each other.
    static std::map<std::filesystem::path, std::weak_ptr<State>> downloads;
    if (const auto other = downloads[file].lock(); other && !other->done) return Reply(other);
    std::error_code fault;
    std::filesystem::create_directories(file.parent_path(), fault);
    auto call = std::make_shared<Call>();
    call->url = url;
    call->file = file;
    call->part = partOf(file);
    call->sizeLimit = std::min(bytes, largestFile);
    auto reply = begin(call, {});
    downloads[file] = call->state;
    return reply;
}

std::int64_t Web::downloadedBytes(const std::filesystem::path& file) {
    std::error_code none;
    for (auto& one : {file, partOf(file)})
        if (const auto size = std::filesystem::file_size(one, none); !none) return static_cast<std::int64_t>(size);
    return 0;
}

void Web::browse(const std::string& url) {
    const auto* screen = SDL_GetCurrentVideoDriver();
    const bool hasDisplay = screen && std::string_view(screen) != "offscreen" && std::string_view(screen) != "dummy";
    if (!isHttp(url) && !url.starts_with("mailto:"))
        return Log::note("an address wasn't opened: only http, https and mailto are allowed");
    Log::note("opening {}", isHttp(url) ? "a web page" : "a new mail");
    lastBrowsed = url;
    if (!hasDisplay) return;
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);  // else a browser that stays open would keep the player online
    SDL_OpenURL(url.c_str());
}

const std::string& Web::browsed() { return lastBrowsed; }

std::string Web::escaped(const std::string& text) {
    char* made = curl_easy_escape(nullptr, text.c_str(), static_cast<int>(text.size()));
    const std::string copy = made ? made : "";
    curl_free(made);
    return copy;
}

bool Web::idle() { return pendingCalls == 0; }
int Web::calls() { return totalCalls; }

// Not called by the game

int Web::Reply::status() const { return state_ ? state_->status : 0; }
