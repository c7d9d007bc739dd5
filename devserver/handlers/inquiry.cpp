#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "devserver/handler.h"
#include "engine/assets.h"

namespace Server {
namespace {
constexpr std::size_t maxBytes = 8192;

// Saves an inquiry as a file in the server's folder, and sends it nowhere. The file's path has the id of the user who
// asked, whatever the text says.
C2G_USER_ZENDESK_ACK inquire(World& world, User& user, const C2G_USER_ZENDESK_REQ& request) {
    const auto text = request.data.value_or("");
    require(text.size() < maxBytes, ERR_ZENDESK_FAIL);
    const auto form = nlohmann::json::parse(text, nullptr, false);
    for (auto* key : {"title", "email", "comment"})
        require(form.contains(key) && form[key].is_string() && form[key] != "", ERR_ZENDESK_FAIL);
    require(Assets::write(fmt::format("inquiries/{}/{}.json", user.pk(), world.nextPk()), text), ERR_ZENDESK_FAIL);
    return {};
}

const Handler handler{inquire};
}
}
