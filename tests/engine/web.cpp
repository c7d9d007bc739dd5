#include "engine/web.h"

#include <gtest/gtest.h>
#include <httplib.h>
#include <unistd.h>

#include "engine/world.h"

namespace {
// Runs a web server on this machine, and waits for the responses.
struct WebCalls : testing::Test {
    httplib::Server server;
    std::string address;
    std::thread thread;
    std::filesystem::path file = testing::TempDir() + "web_" + std::to_string(getpid()) + "/file";
    std::string requestedRange;  // the range that the last download requested

    WebCalls() {
        setenv("http_proxy", "http://127.0.0.1:9", 1);  // this proxy must not be used for addresses on this machine
        server.Get("/file", [this](const httplib::Request& request, httplib::Response& response) {
            requestedRange = request.get_header_value("Range");
            response.set_content("0123456789", "text/plain");  // the library cuts it to the requested range
        });
        server.Get("/whole", [](const httplib::Request& request, httplib::Response& response) {
            const_cast<httplib::Request&>(request).ranges.clear();  // a server that can't resume downloads
            response.set_content("0123456789", "text/plain");
        });
        server.Get("/gone", [](const httplib::Request&, httplib::Response& response) {
            response.status = 404;
            response.set_content("not here", "text/html");
        });
        server.Post("/say", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_header_value("Who") + request.body, "text/plain");
        });
        server.set_keep_alive_max_count(1);
        address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~WebCalls() override {
        server.stop();
        thread.join();
        World::reset();
        std::filesystem::remove_all(file.parent_path());
    }

    static Web::Reply await(Web::Reply reply) {
        EXPECT_FALSE(reply.done() && reply.status());  // a response never arrives before the next frame
        for (int i = 0; i < 1000 && !Web::idle(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        World::step(0);
        EXPECT_TRUE(reply.done());
        return reply;
    }
    std::string saved() const {
        std::ifstream in(file);
        return {std::istreambuf_iterator<char>(in), {}};
    }
    void writePart(const std::string& part) const {
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file.string() + ".part") << part;
    }
};
}

TEST_F(WebCalls, ResponsesArriveOnTheMainThread) {
    const auto posted = await(Web::post(address + "/say", " you", {{"Who", "to"}}));
    EXPECT_TRUE(posted.ok());
    EXPECT_EQ(posted.text(), "to you");

    const auto gone = await(Web::get("http://localhost" + address.substr(address.rfind(':')) + "/gone"));
    EXPECT_FALSE(gone.ok());
    EXPECT_EQ(gone.status(), 404);
    EXPECT_EQ(gone.text(), "not here");

    EXPECT_NE(await(Web::get("http://127.0.0.1:1")).error(), "");
    EXPECT_NE(await(Web::get("file:///etc/passwd")).error(), "");
}

TEST_F(WebCalls, DownloadsContinueWhereTheyBrokeOff) {
    writePart("01234");
    EXPECT_TRUE(await(Web::download(address + "/file", file)).ok());
    EXPECT_EQ(requestedRange, "bytes=5-");
    EXPECT_EQ(saved(), "0123456789");
    EXPECT_FALSE(std::filesystem::exists(file.string() + ".part"));
}

TEST_F(WebCalls, DownloadsRestartIfTheServerCannotResume) {
    writePart("abcde");
    EXPECT_EQ(await(Web::download(address + "/whole", file)).error(), "");
    EXPECT_EQ(saved(), "0123456789");
}

TEST_F(WebCalls, ErrorPagesAreNeverWrittenToTheFile) {
    writePart("01234");
    EXPECT_FALSE(await(Web::download(address + "/gone", file)).ok());
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(await(Web::download(address + "/file", file)).error(), "");
    EXPECT_EQ(saved(), "0123456789");
}

TEST_F(WebCalls, DownloadsRespectTheirSizeLimit) {
    writePart("01234567");
    EXPECT_FALSE(await(Web::download(address + "/file", file, 9)).ok());
    EXPECT_EQ(Web::downloadedBytes(file), 0)
        << "a download of the wrong length must be deleted, so that it isn't resumed";
}

TEST_F(WebCalls, PartsLongerThanTheFileAreDropped) {
    writePart("0123456789abc");
    EXPECT_EQ(await(Web::download(address + "/file", file)).error(), "");
    EXPECT_EQ(saved(), "0123456789");
}
