#pragma once
#include <cstdint>
#include <string>
#include <type_traits>

class Object;
namespace Common {
enum class eSceneID;
}
enum class PACKET : std::int32_t;
namespace ServerNet::Protocol::Tcp {
struct C2G_USER_DATA_ACK;
struct C2G_DAILY_CLEAR_INFO_ACK;
}

template <class... What>
class Listener;

// An event that common code announces without knowing who needs it. A feature listens in a file of its own:
//   static const Listener bar{News::sceneCovered, [](bool covered) { ... }};
template <class... What>
class Topic {
public:
    void announce(What... what) const {
        for (const auto* listener = first; listener; listener = listener->next) listener->hear(what...);
    }

private:
    friend Listener<What...>;
    const Listener<What...>* first = nullptr;
};

// A listener must exist until the program ends. Where the order matters, those with a lower `turn` are called first.
template <class... What>
class Listener {
public:
    using Hear = void (*)(What...);
    Listener(Topic<What...>& topic, std::type_identity_t<Hear> hear, int turn = 0) : hear(hear), turn(turn) {
        auto* place = &topic.first;
        while (*place && (*place)->turn <= turn) place = &(*place)->next;
        next = *place;
        *place = this;
    }
    Listener(const Listener&) = delete;

private:
    friend Topic<What...>;
    Hear hear;
    int turn;
    mutable const Listener* next;
};

namespace News {
// Scenes and time
inline constinit Topic<> sceneLeft;                    // its objects are about to be destroyed
inline constinit Topic<> sceneLoading;                 // loading begins; the game's speed is 1 again
inline constinit Topic<Common::eSceneID> sceneLoaded;  // the scene is loaded; its frame is created next
inline constinit Topic<> sceneFadesIn;
inline constinit Topic<> frameRan;         // every frame, but not while scenes change
inline constinit Topic<float> timePassed;  // every frame, in real seconds; the server's time has been updated

// Windows
inline constinit Topic<const std::string&> switchedOff;  // a window of this class can't open: it is disabled
inline constinit Topic<bool> sceneCovered;    // true: a window (not a popup) now hides the scene; false: none does
inline constinit Topic<> windowOpened;        // a window (not a popup) has opened
inline constinit Topic<Object*> windowOnTop;  // tree of the window on top; null: listeners must forget the last one

// The back key and guides
inline constinit Topic<> backKeyPressed;        // in the intro, the lobby or the town, before the key closes a window
inline constinit Topic<bool&> doesTutorialRun;  // a listener sets this while a tutorial runs
inline constinit Topic<bool&> guideMayBegin;    // the lobby is idle; a guide that begins now sets this

// The player and the connection
enum class Currency { keys, gold, cash, honor, gallon, aurelLight, tickets, medals, trophies };
inline constinit Topic<Currency> currencyChanged;
inline constinit Topic<> keysCounted;    // the server has sent the keys; more may have been restored since
inline constinit Topic<> boardUpgraded;  // a formation board has gained a level
// In every frame while the wait overlay awaits a response, but not in the title and loading scenes: the seconds so far
inline constinit Topic<float> waitingForResponse;
inline constinit Topic<PACKET> requestGivenUp;  // there will be no response to this request
// `Ask` is about to send this request body. A lesson that responds in the server's place sets the flag to stop it.
inline constinit Topic<PACKET, const std::string&, bool&> sendingRequest;
inline constinit Topic<bool> applyingMessage;  // true: a message is about to be applied; false: it has been applied
// A listener sets this while the player's data is made up, as in a lesson. Such data must not be sent or stored.
inline constinit Topic<bool&> isDataSimulated;
inline constinit Topic<> connectionLost;  // the player is about to be asked whether to reconnect
inline constinit Topic<> battleAborted;   // the battle can't go on without a connection; the player is being told
inline constinit Topic<> reconnected;     // the connection is back, and the player's data is up to date
inline constinit Topic<bool> resumed;     // a pause has ended, and the scene didn't handle it; false: not logged in

// The server has sent the player's data; soldiers and items are stored already. Each feature takes its own part: first
// the cleared stages (turn -1), last whatever updates the screen (turn 1).
inline constinit Topic<const ServerNet::Protocol::Tcp::C2G_USER_DATA_ACK&> playerLoaded;
inline constinit Topic<const ServerNet::Protocol::Tcp::C2G_DAILY_CLEAR_INFO_ACK&> dayBegan;
}
