#include "devserver/handler.h"
#include "engine/log.h"

namespace Server {
namespace {
using enum Session::State;

C2G_SERVER_TIME_ACK time(World& world, Session&, const C2G_SERVER_TIME_REQ&) {
    return {.CurrentServerTime = world.now};
}

C2G_CLIENT_REPORT_ACK report(World&, Session&, const C2G_CLIENT_REPORT_REQ& request) {
    Log::note("a game reports: {}", request.Report.value_or("").substr(0, 200));
    return {};
}

C2G_PROCESS_EVENT_ACK events(World& world, Session&, const C2G_PROCESS_EVENT_REQ&) { return world.eventsOfToday(); }

const Handler handlers[] = {{time, connected}, {report, loggedIn}, {events, loggedIn}};
}
}
