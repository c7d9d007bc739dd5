// Checks that what the player pays was shown on the screen when they asked for it.
#include <regex>

#include "app/news.h"
#include "app/time_manager.h"
#include "engine/inspection.h"
#include "engine/log.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "tools/walk/walker.h"
#include "tutorial/quests.h"
#include "ui/price.h"

namespace Walk {
namespace {
// Used in place of an icon's number:
constexpr int inText = -2;     // the amount is in the text of a question, or was typed by the player
constexpr int singleKey = -3;  // the button shows a key without a number: the price is 1

struct Currency {
    const char* name;
    int icon;
    std::int64_t (*balance)();
};
constexpr Currency currencies[] = {
    {"keys", Price::keys, [] { return std::int64_t{player().KeyValue}; }},
    {"siege keys", singleKey, [] { return std::int64_t{player().SiegeKeyValue}; }},
    {"gold", Price::gold, [] { return std::int64_t{player().Gold}; }},
    {"crystals", Price::crystals, [] { return player().Cash(); }},
    {"honor", Price::honor, [] { return std::int64_t{player().Honor}; }},
    {"aurel light", Price::aurelLight, [] { return std::int64_t{player().AurelLight}; }},
    {"tickets", Price::tickets, [] { return std::int64_t{player().DG_Ticket}; }},
    {"gallons", Price::gallons, [] { return std::int64_t{player().Gallon}; }},
    {"arena medals", Price::arenaMedals, [] { return std::int64_t{player().ArenaPoint}; }},
    {"trophies", Price::trophies, [] { return std::int64_t{player().WarfareTrophy}; }}};

using Prices = std::set<std::pair<int, std::string>>;  // the icon beside an amount, and the text of the amount
Prices shownPrices;                                    // on the screen now
std::map<PACKET, Prices> pricesAtRequest;              // on the screen at the time of each request that isn't paid yet
bool fromCommand = false;                              // the request comes from a command, not from a tap
bool totalsReloaded = false;                           // all totals were sent again, so a difference is no payment

const Listener login{News::playerLoaded, [](const auto&) { totalsReloaded = true; }};

const Listener request{News::sendingRequest, [](PACKET id, const auto&, bool&) {
                           std::erase_if(pricesAtRequest,
                                         [](auto& one) { return !server().MemDisconnectCheck.contains(one.first); });
                           pricesAtRequest[id] = shownPrices;
                           pricesAtRequest[id].emplace(singleKey, "1");
                           fromCommand = false;
                       }};

void readPrices(const Object& tree, bool question = false) {
    if (tree.isDestroyed() || !tree.shown()) return;
    question |= tree.name() == "PopupBg";
    const Label* label = nullptr;
    for (auto& component : tree.components()) {
        question |= Inspection::as<TextInput>(*component) != nullptr;
        if (!label) label = Inspection::as<Label>(*component);
    }
    if (label && tree.parent() && label->text().find_first_of("0123456789") != std::string::npos) {
        if (question) shownPrices.emplace(inText, label->text());
        for (auto& beside : tree.parent()->children())
            if (const auto* icon = beside->get<Picture>(); icon && beside->shown())
                shownPrices.emplace(icon->cell(), label->text());
    }
    for (auto& child : tree.children()) readPrices(*child, question);
}

bool showsPrice(const Prices& prices, const Currency& currency, std::int64_t price) {
    static const std::regex marks(R"(\[[-0-9A-Fa-f]*\]|,)");
    const std::regex amount(fmt::format(R"((^|\D){}(\D|$))", price));
    return std::ranges::any_of(prices, [&](auto& one) {
        return (one.first == currency.icon || one.first == inText) &&
               std::regex_search(std::regex_replace(one.second, marks, ""), amount);
    });
}
}

void expectUnseenPayment() { fromCommand = true; }

void checkPayments() {
    static std::array<std::int64_t, std::size(currencies)> before;
    const bool isLending = CTutorialMngr::GetInst().lendingQuest();
    // A message from before a pause can arrive after it, and briefly sets the clock back. A frame later, the number of
    // keys falls too, since it is calculated from the clock. That is no payment.
    static DateTime latest;
    static bool setBack = false;
    latest = std::max(latest, serverNow());
    const bool wasSetBack = std::exchange(setBack, serverNow() + std::chrono::minutes(1) < latest);
    const bool shouldCompare = !std::exchange(totalsReloaded, isLending) && !isLending && !setBack && !wasSetBack;
    std::set<PACKET> paid;  // each request pays only once
    for (std::size_t i = 0; i < before.size(); ++i) {
        const auto& one = currencies[i];
        const auto balance = one.balance(), price = std::exchange(before[i], balance) - balance;
        if (!shouldCompare || price <= 0) continue;
        const auto paidRequest =
            std::ranges::find_if(pricesAtRequest, [&](auto& entry) { return showsPrice(entry.second, one, price); });
        if (paidRequest != pricesAtRequest.end())
            paid.insert(paidRequest->first);
        else if (!std::exchange(fromCommand, false))
            Log::warning("{} {} are taken, but the screen didn't show this price before", price, one.name);
    }
    for (const auto id : paid) pricesAtRequest.erase(id);
    shownPrices.clear();
    readPrices(World::root());
}
}
