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

// Something that the shell tells without knowing who cares. A feature listens in its own file:
//   static const Listener bar{News::covered, [](bool covered) { ... }};
template <class... What>
class Topic {
public:
    void tell(What... what) const {
        for (const auto* listener = first; listener; listener = listener->next) listener->hear(what...);
    }

private:
    friend Listener<What...>;
    const Listener<What...>* first = nullptr;
};

// Lives as long as the program. Where the order matters, a lower turn hears first.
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
inline constinit Topic<> sceneLeft;                    // its objects are about to go
inline constinit Topic<> sceneLoads;                   // the game's speed is 1 again
inline constinit Topic<Common::eSceneID> sceneStands;  // its frame comes next
inline constinit Topic<> sceneFadesIn;
inline constinit Topic<> frameRan;         // every frame, but not while scenes change
inline constinit Topic<float> timePassed;  // real seconds, every frame; the server's clock has moved

// Windows
inline constinit Topic<const std::string&> switchedOff;  // a window of this class was asked for in vain
inline constinit Topic<bool> covered;                    // a full window hides the scene; false: none does any more
inline constinit Topic<> windowOpened;                   // a full one
inline constinit Topic<Object*> windowOnTop;             // its tree; null: the one before has lost that place

// The back key
inline constinit Topic<> backKeyPressed;        // in the lobby or the town; nothing has closed yet
inline constinit Topic<bool&> doesTutorialRun;  // who runs one sets it
inline constinit Topic<bool&> guideMayBegin;    // in the lobby, before all else; who begins one sets it

// The player and the link
enum class Currency { keys, gold, cash, honor, gallon, aurelLight, tickets, medals, trophies };
inline constinit Topic<Currency> currencyChanged;
inline constinit Topic<> keysCounted;  // by the server, and a while ago: some may have come back since
inline constinit Topic<> boardRose;
inline constinit Topic<float> answerAwaited;    // for so many seconds already; every frame of the wait overlay
inline constinit Topic<PACKET> requestGivenUp;  // its answer won't come
// With its body. A lesson answers in the server's place, and keeps it.
inline constinit Topic<PACKET, const std::string&, bool&> requestLeaves;
inline constinit Topic<bool> serverSpeaks;     // true: its message is about to be applied; false: it has been
inline constinit Topic<bool&> allIsPretended;  // what the player has now: nothing of it may be told or stored
inline constinit Topic<> linkIsLost;           // the player is about to be asked for a new one
inline constinit Topic<> battleIsCutOff;       // it can't go on without a link, and the player is told
inline constinit Topic<> linkIsBack;           // and the player's data is up to date
inline constinit Topic<bool> cameBack;         // after a pause, to a scene that is no battle; false: the link is gone

// What the server tells of the player: soldiers and items are there. Each feature takes its share: first the cleared
// stages (turn -1), last what shows on the screen (turn 1).
inline constinit Topic<const ServerNet::Protocol::Tcp::C2G_USER_DATA_ACK&> playerLoaded;
inline constinit Topic<const ServerNet::Protocol::Tcp::C2G_DAILY_CLEAR_INFO_ACK&> dayBegan;
}
