#pragma once
#include "engine/object.h"
#include "net/socket_client.h"
#include "protocol/frame.h"

// The link to the game server. It lives on the object "ServerManager" through all scenes, and so do the routines that
// watch it.
class CServerConverter : public Component {
public:
    SocketClient Client{std::string(endMarker)};

    void SocketConnect();  // to the chosen server
    void SocketDisconnect();

private:
    void update() override;
    void Client_OnConnect();
    void Client_OnClose();
    void closed();
    Routine giveUp();
    Running connecting;   // the wait for the server
    double begunAt = -1;  // when that began
    std::unique_ptr<Component> clone() const override { return std::make_unique<CServerConverter>(); }
};

// The frame of a scene that connects and logs in hears what comes of it: the title.
class ILoginFrame {
public:
    virtual ~ILoginFrame() = default;
    virtual void Connected() = 0;                // the player may log in
    virtual void LinkLost() = 0;                 // it did not come about, or broke off
    virtual void ConnectAnew() = 0;              // the link was given up on purpose
    virtual void LoginFailed() = 0;              // refused, or the data was; the player has read why, and may try again
    virtual void MarketChecked(bool again) = 0;  // the player is back from the market's page: look once more, or go on
    virtual void LoggedIn() = 0;                 // the account has a player: keep the account, and load the data

    static ILoginFrame* now();  // null in every other scene
};
