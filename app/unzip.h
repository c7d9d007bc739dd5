#pragma once
#include <atomic>
#include <filesystem>
#include <thread>

// Unpacks a downloaded archive on a thread of its own. An archive with links, or with names that lead out of the
// folder, is refused before anything is written.
class UnZip {
public:
    void start(const std::filesystem::path& archive, const std::filesystem::path& into);
    int files() const { return files_; }           // number of files in the archive
    int unpacked() const { return unpacked_; }     // number of files unpacked so far; -1 if it has failed
    bool succeeded() const { return succeeded_; }  // true once all files are in their places

private:
    bool run(const std::filesystem::path& archive, const std::filesystem::path& into, std::stop_token stop);

    std::atomic<int> files_ = 0, unpacked_ = 0;
    std::atomic<bool> succeeded_ = false;
    std::jthread thread_;  // must be the last member, so that the thread ends before the members it uses are destroyed
};
