#pragma once
#include "engine/log.h"
#include "engine/singleton.h"
#include "protocol/records.h"

class CChatManager : public CSingleton<CChatManager> {
public:
    bool MemDisplaySetting = true;                       // the player wants to see notices
    void Chack() { notBuiltYet("the chat's notices"); }  // shows the next notice
    void InitDisplayWin_Lobby() { notBuiltYet("the strip of notices"); }
    void InitDisplayWin_Battle() { notBuiltYet("the strip of notices"); }
    void CloseDisplay() { notBuiltYet("the chat's display"); }
    void InputChatMessage() { notBuiltYet("chat"); }
    void InputChannel() { notBuiltYet("chat channels"); }

    int MemChatMode = 0;  // the tab of its window
    int channel = 0;
    bool MemIsSelectChannel = false;  // the server has given one
    std::vector<SGuildChat> guildLines;
    std::int64_t guildSeq = 0;  // of the newest line
    void AllClearChat(bool restart) {
        guildLines.clear();
        if (restart) MemIsSelectChannel = false;
    }
    void SetChannel(const C2G_CHAT_CHANNEL_SETTING_ACK& ack) { channel = ack.Channel, MemIsSelectChannel = true; }
    void SetGuildChatUserLoad(const C2G_USER_DATA_GUILDMESSAGE_ACK& ack) {
        guildLines = ack.ChatMsg;
        guildSeq = ack.NewSeq;
    }
};

// Closes the strip of notices when it has been seen long enough.
class RunTimeCount : public CSingleton<RunTimeCount> {
public:
    void Update() { notBuiltYet("the strip of notices"); }
};
