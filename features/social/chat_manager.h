#pragma once
#include <deque>
#include <memory>
#include <optional>

#include "engine/singleton.h"
#include "features/social/chat_line.h"
#include "protocol/records.h"

class CGUIDisplay;

// The chat: the lines of the player's channel and guild, what other players gain, and the server's notices.
class CChatManager : public CSingleton<CChatManager> {
public:
    enum Mode { normal, guild, notices };  // the tabs of the chat window
    using Lines = std::deque<CChatData>;
    static constexpr std::size_t MemChatmaxcount = 50;

    int MemChatMode = normal;
    int MemNChannelnum = 0;
    bool MemIsSelectChannel = false;                // the server has assigned a channel
    bool MemDisplaySetting = true;                  // new lines are also shown outside the chat window
    std::optional<std::int64_t> MemGuildChatIndex;  // number of the guild's last line that was received

    // The player's input
    void InputChatMessage(const std::string& text) const;
    void InputChannel(std::string_view text) const;
    static std::string CheckBannedWord(std::string text);

    // Messages from the server
    void ReceivePacket(const C2G_CHAT_MESSAGE_ACK& ack);
    void ReceivePacket_GuildChat(const C2G_GUILDCHAT_MESSAGE_ACK& ack);
    void SetGuildChat(const C2G_REQUEST_GUILDMESSAGE_ACK& ack);
    void SetGuildChatUserLoad(const C2G_USER_DATA_GUILDMESSAGE_ACK& ack) { addGuildLines(ack.ChatMsg); }
    void SetChannel(const C2G_CHAT_CHANNEL_SETTING_ACK& ack);

    void AddChat(int type_, const std::string& text_, const std::string& nick_);  // drops invalid lines
    void AddGuildChat(const std::string& text_, const std::string& nick_);
    void AllClearChat();
    void GuildChatDataClear();  // called when the player has left the guild; also clears the window's guild lines

    void RenderChat();                             // passes the new lines of the chosen tab to the window
    void RenderTrash();                            // passes all lines of that tab
    std::vector<std::string> GetTownText() const;  // the last three lines of the guild, as markup

    // The display, which shows the newest line while the chat window is closed. Each scene sets up its own.
    void InitDisplayWin();
    void OnDisplay(const CChatData& line);
    void CloseDisplay();
    void showNewest();  // shows the newest line as soon as nothing covers it

    // The server's notices. Notices of the same kind are shown one after the other.
    void Type1TextInput(std::string InfoTxt_, int FontSize_) { SystemString.push_back({InfoTxt_, FontSize_}); }
    void Type2TextInput(std::string InfoTxt_, int FontSize_) { MoveString.push_back({InfoTxt_, FontSize_}); }
    void Chack();  // shows the next notices; call it every frame

private:
    struct History {
        Lines all, waiting;  // oldest first; `waiting`: not passed to the window yet
        void add(const CChatData& line);
    };
    struct Notice {
        std::string text;
        int fontSize;
    };

    void addGuildLines(const std::vector<SGuildChat>& lines);
    History& shownHistory();

    History MemChatData, MemGuildChatData, MemNoticeChatData;
    std::shared_ptr<CGUIDisplay> MemDisplay;
    std::optional<CChatData> newest;              // the line that the display hasn't shown yet
    std::deque<Notice> SystemString, MoveString;  // notices that stand still; notices that move past
};
inline CChatManager& chat() { return CChatManager::GetInst(); }

// Closes the display when something covers it, or after ten seconds. The time in the arena, sieges and raids doesn't
// count.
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
