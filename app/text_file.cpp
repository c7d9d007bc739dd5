#include "app/text_file.h"

#include "engine/assets.h"
#include "engine/log.h"

namespace fs = std::filesystem;

namespace {
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
bool isControl(char c) { return static_cast<unsigned char>(c) < ' ' && c != '\t' && c != '\r' && c != '\n'; }
}

bool TextFile::exists(const std::string& name) {
    std::error_code fault;
    return fs::exists(Assets::saveFolder() / name, fault);
}

std::optional<std::vector<std::string>> TextFile::read(const std::string& name) {
    if (!exists(name)) return {};
    const auto text = Assets::read(name);
    if (!text || std::ranges::any_of(*text, isControl)) {
        setAside(name);
        return {};
    }
    std::vector<std::string> lines;
    std::size_t at = text->starts_with(byteOrderMark) ? byteOrderMark.size() : 0;
    while (at < text->size()) {
        const auto end = std::min(text->find_first_of("\r\n", at), text->size());
        lines.push_back(text->substr(at, end - at));
        at = end + (text->compare(end, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

bool TextFile::write(const std::string& name, const std::string& text) {
    return Assets::write(name, exists(name) ? std::string(byteOrderMark) + text : text);
}

void TextFile::setAside(const std::string& name) {
    std::error_code fault;
    fs::rename(Assets::saveFolder() / name, Assets::saveFolder() / (name + ".damaged"), fault);
    Log::error("{0} is damaged; it is kept as {0}.damaged", name);
}
