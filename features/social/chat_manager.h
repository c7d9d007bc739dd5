#pragma once
#include <deque>
#include <memory>
#include <optional>

#include "engine/singleton.h"
#include "features/social/chat_line.h"
#include "protocol/records.h"

class CGUIDisplay;

// All that is said in the player's channel and guild, who has gained what, and the server's notices.
class CChatManager : public CSingleton<CChatManager> {
public:
    enum Mode { normal, guild, notices };  // the tabs of its window
    using Lines = std::deque<CChatData>;
    static constexpr std::size_t MemChatmaxcount = 50;

    int MemChatMode = normal;
    int MemNChannelnum = 0;
    bool MemIsSelectChannel = false;                // the server has given one
    bool MemDisplaySetting = true;                  // the player wants to see new lines outside of the window
    std::optional<std::int64_t> MemGuildChatIndex;  // of the guild line that came last

    // What the player types
    void InputChatMessage(const std::string& text) const;
    void InputChannel(std::string_view text) const;
    static std::string CheckBannedWord(std::string text);

    // What the server tells
    void ReceivePacket(const C2G_CHAT_MESSAGE_ACK& ack);
    void ReceivePacket_GuildChat(const C2G_GUILDCHAT_MESSAGE_ACK& ack);
    void SetGuildChat(const C2G_REQUEST_GUILDMESSAGE_ACK& ack);
    void SetGuildChatUserLoad(const C2G_USER_DATA_GUILDMESSAGE_ACK& ack) { addGuildLines(ack.ChatMsg); }
    void SetChannel(const C2G_CHAT_CHANNEL_SETTING_ACK& ack);

    void AddChat(int type_, const std::string& text_, const std::string& nick_);  // what makes no sense is dropped
    void AddGuildChat(const std::string& text_, const std::string& nick_);
    void AllClearChat();
    void GuildChatDataClear();  // the player has no guild any more; the window forgets its rows too

    void RenderChat();                             // hands the window what is new in its tab
    void RenderTrash();                            // all of that tab
    std::vector<std::string> GetTownText() const;  // the guild's last three lines, ready for a label

    // The display: the newest line, while the window is out of sight. A scene sets it up.
    void InitDisplayWin();
    void OnDisplay(const CChatData& line);
    void CloseDisplay();
    void showNewest();  // as soon as it can be seen

    // The server's notices, each kind one after the other
    void Type1TextInput(std::string InfoTxt_, int FontSize_) { SystemString.push_back({InfoTxt_, FontSize_}); }
    void Type2TextInput(std::string InfoTxt_, int FontSize_) { MoveString.push_back({InfoTxt_, FontSize_}); }
    void Chack();  // every frame

private:
    struct Family {
        Lines all, waiting;  // oldest first; waiting: for the window
        void add(const CChatData& line);
    };
    struct Notice {
        std::string text;
        int letters;
    };

    void addGuildLines(const std::vector<SGuildChat>& lines);
    Family& shownFamily();

    Family MemChatData, MemGuildChatData, MemNoticeChatData;
    std::shared_ptr<CGUIDisplay> MemDisplay;
    std::optional<CChatData> newest;              // that the display has yet to show
    std::deque<Notice> SystemString, MoveString;  // that stand, and that pass by
};
inline CChatManager& chat() { return CChatManager::GetInst(); }

// Closes the display when it's covered or has been seen long enough. In the arena, sieges and raids no time counts.
class RunTimeCount : public CSingleton<RunTimeCount> {
public:
    void Update();
    void Setupdate_display() {
        MemDisplayon = true;
        MemDisplaytime = 0;
    }
    void Stopupdate_display() { MemDisplayon = false; }

private:
    static constexpr float MemDisplaytimelimit = 10;
    bool MemDisplayon = false;
    float MemDisplaytime = 0;
};
