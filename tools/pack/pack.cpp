// The packer converts the content that people edit into the files that the game reads.
#include <fmt/core.h>
#include <zip.h>

#include <stdexcept>

#include "tools/pack/pack.h"

namespace {
constexpr auto help =
    "pack SOURCE SOUNDS TARGET\n\n"
    "Converts the content that people edit into the files that the game reads. The build runs it.\n"
    "  SOURCE   the folder content/ of the project\n"
    "  SOUNDS   the folder into which the program orchestra has rendered the sounds\n"
    "  TARGET   the folder to write\n";

void check(bool success, const path& file) {
    if (!success) throw std::runtime_error(file.string() + " can't be written; is the disk full?");
}

// Music gets separate files, since the game reads it while it plays. Effects are part of the built-in bundle.
void packSounds(const path& sounds, Bundles& bundles) {
    for (auto [folder, bundle] : {std::pair{"music", ""}, {"effects", "builtin"}})
        for (auto& file : files(sounds / folder))
            bundles.add(bundle, "Sound" / file.lexically_relative(sounds / folder), readFile(file));
}
}

void Bundles::add(const std::string& bundle, const std::string& entry, std::string bytes) {
    if (!bundles_[bundle].emplace(entry, std::move(bytes)).second)
        throw std::runtime_error(
            fmt::format("two files would become {} in the bundle \"{}\": rename one of them", entry, bundle));
}

void Bundles::write(const path& target) const {
    for (auto& [name, entries] : bundles_) {
        if (name.empty()) {
            for (auto& [entry, bytes] : entries) writeFile(target / entry, bytes);
            continue;
        }
        const auto file = target / (name + ".assetbundle");
        const auto temporary = path(file) += ".new";
        create_directories(file.parent_path());
        const auto zip = zip_open(temporary.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        check(zip, temporary);
        for (auto& [entry, bytes] : entries) {
            const auto source = zip_source_buffer(zip, bytes.data(), bytes.size(), 0);
            const auto index = zip_file_add(zip, entry.c_str(), source, ZIP_FL_ENC_UTF_8);
            check(index >= 0, temporary);
            // Not compressed, so that the game starts faster. The date is fixed, so that the same content gives the
            // same file.
            zip_set_file_compression(zip, index, ZIP_CM_STORE, 0);
            zip_file_set_dostime(zip, index, 0, 0x21, 0);
        }
        check(zip_close(zip) == 0, temporary);
        rename(temporary, file);
    }
}

int main(int count, char** arguments) {
    if (count == 2 && (arguments[1] == std::string_view("--help") || arguments[1] == std::string_view("-h"))) {
        fmt::print("{}", help);
        return 0;
    }
    if (count != 4) {
        fmt::print(stderr, "pack: three folders are needed\n\n{}", help);
        return 2;
    }
    const path source = arguments[1], sounds = arguments[2], target = arguments[3];
    try {
        if (!is_directory(source)) throw std::runtime_error("there is no folder " + source.string());
        Bundles bundles;
        packTables(source, bundles);
        packLayouts(source, packTexts(source, bundles), bundles);
        packServer(source, bundles);
        packClips(source, bundles);
        packSounds(sounds, bundles);
        if (!hasErrors()) bundles.write(target);
        if (!hasErrors()) packWeb(source, target);
        if (!hasErrors()) packMovies(source, target);
    } catch (const std::exception& fault) {
        fmt::print(stderr, "pack: {}\n", fault.what());
        return 1;
    }
    return hasErrors() ? 1 : 0;
}
