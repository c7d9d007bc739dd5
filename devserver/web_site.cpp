#include "devserver/web_site.h"

#include <fmt/format.h>
#include <httplib.h>
#include <zip.h>

#include <cstdlib>
#include <future>
#include <list>

#include "devserver/rules.h"
#include "devserver/world.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/log.h"

namespace fs = std::filesystem;
using httplib::Request;
using httplib::Response;
using nlohmann::json;

namespace Server {
namespace {
constexpr auto loopback = "127.0.0.1";

// Gives each connection its own thread. With a fixed number of threads, a few idle connections would block all others.
class ThreadPerConnection : public httplib::TaskQueue {
    using EnqueueResult = decltype(std::declval<TaskQueue>().enqueue({}));  // void or, in newer versions, bool

    EnqueueResult enqueue(std::function<void()> connection) override {
        running.remove_if([](auto& one) { return one.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
        try {
            running.push_back(std::async(std::launch::async, connection));
        } catch (const std::system_error&) {  // no more threads: the others wait for this one
            connection();
        }
        return EnqueueResult(true);
    }
    void shutdown() override { running.clear(); }

    std::list<std::future<void>> running;
};

// Returns the patch archives, such as "1.0.2_towers.zip", from old to new.
std::map<std::array<int, 3>, fs::directory_entry> patches() {
    std::map<std::array<int, 3>, fs::directory_entry> all;
    std::error_code none;
    for (auto& file : fs::directory_iterator(Assets::saveFolder() / "patches", none))
        if (std::array<int, 3> version;
            file.path().extension() == ".zip" &&
            std::sscanf(file.path().filename().c_str(), "%d.%d.%d_", &version[0], &version[1], &version[2]) == 3)
            all[version] = file;
    return all;
}

// Serves a file. If the request asks for a range, the library cuts it out.
void serve(Response& response, const std::string& file, const char* type) {
    if (const auto bytes = Assets::read(file))
        response.set_content(*bytes, type);
    else
        response.status = 404;
}

// Writes an archive with one file into the save folder.
void pack(const std::string& archive, const std::string& name, const std::string& bytes) {
    const auto file = Assets::saveFolder() / archive;
    fs::create_directories(file.parent_path());
    auto* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    auto* source = zip ? zip_source_buffer(zip, bytes.data(), bytes.size(), 0) : nullptr;
    if (source && zip_file_add(zip, name.c_str(), source, 0) >= 0 && zip_close(zip) == 0) return;
    if (zip) zip_discard(zip);
    throw std::runtime_error(file.string() + " can't be written");
}
}

WebSite::WebSite(int wanted, int gamePort, Service service, Command command, bool inStep)
    : http(std::make_unique<httplib::Server>()) {
    http->new_task_queue = [] { return new ThreadPerConnection; };
    http->set_payload_max_length(1 << 20);
    http->set_tcp_nodelay(true).set_keep_alive_max_count(std::numeric_limits<int>::max());
    // Seconds that an idle connection stays open. Walks can draw or compute for long between two requests. With a fixed
    // port, friends may connect through ssh, where a request arrives a round trip after its connection. Otherwise this
    // is short, since a browser's spare connection would delay the end of the server.
    http->set_keep_alive_timeout(inStep ? 600 : wanted ? 5 : 1);
    http->set_socket_options([](int socket) {  // the library's default would share the port
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    port = !wanted ? http->bind_to_any_port(loopback) : http->bind_to_port(loopback, wanted) ? wanted : -1;
    if (port < 0)
        throw std::runtime_error(fmt::format(
            "the web port {} can't be used. Perhaps another program uses it. Choose another one with --web-port",
            wanted));
    // The game's days begin at the server's midnight.
    const auto zone = std::chrono::duration_cast<std::chrono::hours>(Clock::zone()).count();
    entry = {{"index", 1},     {"name", "dev"}, {"ip", loopback}, {"port", gamePort}, {"cdn", address() + "cdn"},
             {"bzo", 1},       {"plug", "F"},   {"clause", "T"},  {"gglogin", "F"},   {"fblogin", "F"},
             {"gelogin", "T"}, {"time", zone},  {"country", "JP"}};
    gameVer = fmt::format("1.{}", fmt::join(gameVersion(), "."));

    http->set_pre_routing_handler([this](const Request& request, Response& response) {
        using enum httplib::Server::HandlerResponse;
        const bool compressed = request.has_header("Content-Encoding"), severalRanges = request.ranges.size() > 1;
        if (compressed || severalRanges) {  // a small request could unpack to, or ask for, more than the memory holds
            response.status = compressed ? 415 : 416;
            response.set_header("Connection", "close");
            return Handled;
        }
        if (request.path.starts_with("/dev/")) return Unhandled;
        response.set_header("Connection", "close");  // an idle one would delay the server's end
        if (down) response.status = 503;
        return down ? Handled : Unhandled;
    });
    servePages("/in/");
    servePages("/jp/");
    servePatches();
    serveCalls(service);
    if (command) serveCommands(command);
    thread = std::thread([this] {
        if (http->listen_after_bind()) return;
        Log::error("the web port no longer accepts connections, so the server ends");
        std::quick_exit(EXIT_FAILURE);  // the game that has started the server restarts it
    });
    while (!http->is_running()) std::this_thread::yield();  // until then, stop() has no effect
}

WebSite::~WebSite() {
    http->stop();
    thread.join();
}

std::string WebSite::address() const { return fmt::format("http://{}:{}/", loopback, port); }

void WebSite::setListEntry(const std::string& key, const json& value) {
    const std::lock_guard lock(guard);
    (key == "another" ? secondName : entry.at(key)) = value;
}

void WebSite::setVersion(std::optional<std::string> text) {
    const std::lock_guard lock(guard);
    gameVer = std::move(text);
}

void WebSite::servePages(const std::string& base) {
    http->Get(base + R"(a[\d.]+\.txt)", [this](const Request&, Response& response) {
        const std::lock_guard lock(guard);
        json list{{{"index", 0}, {"name", "-"}}, entry};
        if (!secondName.is_null())
            list.emplace_back(entry).update({{"index", 2}, {"name", secondName}, {"country", ""}});
        response.set_content(list.dump(), "application/json");
    });
    const auto page = [](const char* name) {
        return [name](const Request&, Response& response) {
            response.set_content(serverContent(name), "text/html; charset=utf-8");
        };
    };
    http->Get(base + R"((terms/android|terms_1)\.html)", page("terms.html"));
    http->Get(base + R"((privacy_policy/android|terms_2)\.html)", page("privacy.html"));
    http->Get(base + R"((\w+\.(png|txt)))", [](const Request& request, Response& response) {
        auto file = "web/" + request.matches.str(1);
        if (request.has_param("lang") && file.ends_with("_ja.png")) file.replace(file.size() - 6, 2, "en");
        serve(response, file, request.matches[2] == "png" ? "image/png" : "text/plain");
    });
}

void WebSite::serveCalls(Service service) {
    const auto call = [this, service](const Request& request, Response& response) {
        const auto answer = service({request.method,
                                     request.path,
                                     request.get_header_value("Authorization"),
                                     request.body,
                                     {request.params.begin(), request.params.end()}});
        response.status = answer.status;
        if (loseNext.exchange(false))
            response.set_content_provider(answer.body.size(), answer.type.c_str(),
                                          [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
        else
            response.set_content(answer.body, answer.type.c_str());
    };
    http->Get("/(api|ott)/.{1,200}", call);
    http->Post("/api/.{1,200}", call);
}

void WebSite::serveCommands(Command command) {
    // Limits the depth of a command, since copying JSON recurses as deep.
    static constexpr auto limitDepth = [](int depth, json::parse_event_t, json&) {
        return depth < 16 ? true : throw std::invalid_argument("the JSON of the command is nested too deeply");
    };
    http->Post(R"(/dev/(\w+))", [command](const Request& request, Response& response) {
        try {
            if (request.get_header_value("Content-Type") != "application/json")  // a page in a browser can't send this
                throw std::invalid_argument("a command must have the content type application/json");
            response.set_content(command(request.matches[1], json::parse(request.body, limitDepth))
                                     .dump(-1, ' ', false, json::error_handler_t::replace),
                                 "application/json");
        } catch (const std::exception& fault) {
            response.status = 400;
            response.set_content(fault.what(), "text/plain");
        }
    });
}

// All platforms get the same patches.
void WebSite::servePatches() {
    http->Get(R"(/cdn/\w+/GameVer\.txt)", [this](const Request&, Response& response) {
        const std::lock_guard lock(guard);
        if (gameVer)
            response.set_content(*gameVer, "text/plain");
        else
            response.status = 404;
    });
    http->Get(R"(/cdn/\w+/VerDir\.dat)", [](const Request&, Response& response) {
        std::string lines;
        for (auto& [version, file] : patches())
            lines += fmt::format("{},{}\r\n", file.path().filename().string(), file.file_size());
        response.set_content(lines, "text/plain");
    });
    http->Get(R"(/cdn/\w+/([\w.-]+\.zip))", [this](const Request& request, Response& response) {
        if (wasCut.exchange(false) && request.ranges.empty())
            Log::warning("a download that broke off begins from the start again instead of continuing");
        serve(response, "patches/" + request.matches.str(1), "application/zip");
        if (response.body.empty() || !cutNext.exchange(false)) return;
        wasCut = true;
        const auto all = std::exchange(response.body, {});
        response.set_content_provider(
            all.size(), "application/zip",
            [half = all.substr(0, all.size() / 2)](std::size_t at, std::size_t, httplib::DataSink& to) {
                return at < half.size() && to.write(half.data() + at, half.size() - at);
            });
    });
}

void WebSite::addPatch(bool cut) {
    const auto english = Bundle::open(Assets::read("Global/global_1.assetbundle").value_or(""));
    const auto* texts = english ? english->get<std::string>("global_1") : nullptr;
    if (!texts) throw std::runtime_error("the built content has no English texts");
    const auto archive = fmt::format("patches/1.0.{}_texts.zip", patches().size() + 1);
    pack(archive, "global_7.bytes", *texts);
    pack(archive, "Global/global_7.assetbundle", Assets::read(archive).value());
    cutNext = cut;
}

}
