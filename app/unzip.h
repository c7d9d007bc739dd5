#pragma once
#include <atomic>
#include <filesystem>
#include <thread>

// Unpacks a downloaded archive on a thread of its own. Names that lead out of the folder, and links, are refused before
// anything is written.
class UnZip {
public:
    void start(const std::filesystem::path& archive, const std::filesystem::path& into);
    int files() const { return files_; }        // in the archive
    int unpacked() const { return unpacked_; }  // so far; -1 when it failed
    bool ended() const { return ended_; }       // and everything is there

private:
    bool run(const std::filesystem::path& archive, const std::filesystem::path& into, std::stop_token stop);

    std::atomic<int> files_ = 0, unpacked_ = 0;
    std::atomic<bool> ended_ = false;
    std::jthread thread_;  // the last member: it is joined before the others go
};
