// Turns the content that people edit into the files that the game reads: pack SOURCE TARGET
#include <fmt/core.h>
#include <zip.h>

#include <iterator>
#include <set>
#include <stdexcept>

#include "tools/pack/pack.h"

namespace {
int faults = 0;

void check(bool fine, const path& file) {
    if (!fine) throw std::runtime_error("can't write " + file.string());
}
}

void complain(const path& file, int line, const std::string& reason) {
    static std::set<std::string> told;  // a line that stands for many rows is wrong once
    const auto [words, fresh] = told.insert(fmt::format("{}:{}: {}\n", file.string(), line, reason));
    if (fresh) fmt::print(stderr, "{}", *words);
    ++faults;
}

std::string readFile(const path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in && exists(file)) complain(file, 1, "it can't be read");
    return {std::istreambuf_iterator(in), {}};
}

std::vector<path> files(const path& folder) {
    std::vector<path> all;
    if (!exists(folder)) return all;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        const auto name = file.path().filename().string();
        if (file.is_regular_file() && name[0] != '.' && name[0] != '#' && name.back() != '~') all.push_back(file);
    }
    std::ranges::sort(all);
    return all;
}

void Bundles::add(const std::string& bundle, const std::string& entry, std::string bytes) {
    if (!bundles_[bundle].emplace(entry, std::move(bytes)).second)
        throw std::runtime_error(fmt::format("{} would hold {} twice", bundle, entry));
}

void Bundles::write(const path& target) const {
    for (auto& [name, entries] : bundles_) {
        if (name.empty()) {
            for (auto& [entry, bytes] : entries) {
                create_directories((target / entry).parent_path());
                check(!!(std::ofstream(target / entry, std::ios::binary) << bytes).flush(), target / entry);
            }
            continue;
        }
        const auto file = target / (name + ".assetbundle");
        const auto beside = path(file) += ".new";
        create_directories(file.parent_path());
        const auto zip = zip_open(beside.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        check(zip, beside);
        for (auto& [entry, bytes] : entries) {
            const auto source = zip_source_buffer(zip, bytes.data(), bytes.size(), 0);
            const auto index = zip_file_add(zip, entry.c_str(), source, ZIP_FL_ENC_UTF_8);
            check(index >= 0, beside);
            // Stored as they are, so that the game starts sooner; always of the same date, so that the same content
            // gives the same file.
            zip_set_file_compression(zip, index, ZIP_CM_STORE, 0);
            zip_file_set_dostime(zip, index, 0, 0x21, 0);
        }
        check(zip_close(zip) == 0, beside);
        rename(beside, file);
    }
}

int main(int count, char** words) {
    if (count != 3) {
        fmt::print(stderr, "pack SOURCE TARGET\n");
        return 2;
    }
    const path source = words[1], target = words[2];
    try {
        Bundles bundles;
        packTables(source, bundles);
        packLayouts(source, packTexts(source, bundles), bundles);
        packServer(source, bundles);
        packClips(source, bundles);
        packSounds(source, bundles);
        if (!faults) bundles.write(target);
        if (!faults) packWeb(source, target);
        if (!faults) packMovies(source, target);
    } catch (const std::exception& fault) {
        fmt::print(stderr, "{}\n", fault.what());
        return 1;
    }
    return faults ? 1 : 0;
}
