#pragma once
#include <httplib.h>

#include "engine/web.h"
#include "tests/game/lobby.h"

// Runs a local web server in place of the publisher's web service and of the item market. Its responses come from
// respondWith().
struct WebService : Lobby {
    ServerManager& server = ServerManager::GetInst();
    httplib::Server http;
    std::thread thread;
    std::mutex mutex;
    std::string responseBody;
    std::vector<httplib::Request> requests;

    WebService() {
        setenv("HEARTHMARCH_MARKET_TOKEN", "token", 1);
        World::create("Main");
        server.SetAccountData("a>?~");
        server.MemBazzoHome[0] = "http://127.0.0.1";
        const auto serve = [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard lock(mutex);
            requests.push_back(request);
            response.set_content(responseBody, "application/json");
        };
        http.Get(".*", serve).Post(".*", serve).set_keep_alive_max_count(1).set_tcp_nodelay(true);
        server.MemBazzoAdress[0] = fmt::format("http://127.0.0.1:{}/", http.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { http.listen_after_bind(); });
        while (!http.is_running()) std::this_thread::yield();
    }
    ~WebService() override {
        http.stop();
        thread.join();
        unsetenv("HEARTHMARCH_MARKET_TOKEN");
    }

    // Runs `sendRequests`, and returns once the game has applied the responses, which all have this body.
    void respondWith(std::string body, const std::function<void()>& sendRequests) {
        std::unique_lock lock(mutex);
        responseBody = std::move(body);
        sendRequests();
        lock.unlock();
        for (int i = 0; i < 3; ++i) {  // a response can cause another request
            while (!Web::idle()) std::this_thread::sleep_for(std::chrono::microseconds(100));
            World::step(1 / 30.f);
        }
    }
};
