#include "features/lobby/web_banner.h"

#include <algorithm>
#include <sstream>
#include <vector>

#include "engine/number.h"

namespace {
std::vector<std::string> fieldsOf(std::string entry) {
    std::erase_if(entry, [](char c) { return c == '\r' || c == '\n' || c == '['; });
    std::vector<std::string> fields;
    std::istringstream all(entry);
    for (std::string field; std::getline(all >> std::ws, field, ',');)
        fields.push_back(field.erase(field.find_last_not_of(" \t") + 1));
    return fields;
}

bool isWebAddress(std::string link) {
    std::ranges::transform(link, link.begin(), [](unsigned char c) { return std::tolower(c); });
    return link.starts_with("http://") || link.starts_with("https://");
}
}

std::map<int, WebBanner> WebBanner::read(std::string_view list) {
    if (list.starts_with("\xEF\xBB\xBF")) list.remove_prefix(3);
    std::map<int, WebBanner> banners;
    std::istringstream entries{std::string(list)};
    for (std::string entry; std::getline(entries, entry, ']');) {
        const auto fields = fieldsOf(entry);
        if (fields.size() < 3) continue;
        const auto number = parseNumber<int>(fields[0]), content = parseNumber<int>(fields[2]);
        if (!number || !content || *number < 1 || *number > columns * rows) continue;
        banners[*number] = {isWebAddress(fields[1]) ? fields[1] : "", static_cast<Common::eBannerLink>(*content)};
    }
    return banners;
}
