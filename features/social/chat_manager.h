#pragma once
#include "engine/log.h"
#include "engine/singleton.h"
#include "protocol/records.h"

class CChatManager : public CSingleton<CChatManager> {
public:
    bool MemDisplaySetting = true;  // the player wants to see notices
    void Chack() {}                 // shows the next notice
    void CloseDisplay() {}
    void InputChatMessage() { notBuiltYet("chat"); }
    void InputChannel() { notBuiltYet("chat channels"); }

    int channel = 0;
    std::vector<SGuildChat> guildLines;
    std::int64_t guildSeq = 0;  // of the newest line
    void AllClearChat(bool /*restart*/) { guildLines.clear(); }
    void SetChannel(const C2G_CHAT_CHANNEL_SETTING_ACK& ack) { channel = ack.Channel; }
    void SetGuildChatUserLoad(const C2G_USER_DATA_GUILDMESSAGE_ACK& ack) {
        guildLines = ack.ChatMsg;
        guildSeq = ack.NewSeq;
    }
};
