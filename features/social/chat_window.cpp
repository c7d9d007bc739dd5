#include "features/social/chat_window.h"

#include "data/help_tables.h"
#include "engine/literal.h"
#include "features/guild/guild_manager.h"
#include "features/social/line_pieces.h"
#include "features/social/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
constexpr auto className = "CGUIChatting";
const WindowClass<CGUIChatting> known{className};
constexpr std::size_t maxRows = 99;

std::string markupOf(const CChatData& line) {
    const auto name = literal(line.MemName), text = literal(line.MemText);
    const bool own = line.MemName == player().Nick;
    switch (line.MemType) {
        case CChatData::said: return (own ? "[3d9c18]" : "[aa632a]") + name + " [413732]: " + text;
        case CChatData::gain: return "[aa632a]" + name;
        case CChatData::guild:
            if (own) return "[8ae84c]" + name + " [e1decf]: " + text;
            if (chat().MemChatMode == CChatManager::guild) return "[c5f0a8]" + name + " [e1decf]: " + text;
            return "[5CD1E5]" + name + " [FFFFFA]: " + text;
        case CChatData::channel:
            return "[3d89be]" + name + "[413732]" + literal(line.MemWhatorwhere) + "[3d89be]" + text;
        case CChatData::tip: return "[b84dbc]" + name;
        case CChatData::rule: return "[c2410c]" + name;
        default: return "[3d89be]" + name + text;
    }
}
}

void CGUIChatItemList::SetData(const CChatData& line) {
    const bool gain = line.MemType == CChatData::gain;
    const float width = object().size().x;
    for (auto* part : {&MemOther1->object(), &MemGain->object(), &*MemStar, &MemRank->object(), &MemOther2->object()})
        part->show(gain);
    ChatLine::write(*MemName, markupOf(line), gain ? width / 4 : width);
    ChatLine::lineUp({&MemName->object()}, -width / 2, 0);
    if (gain) showGain(line);
}

void CGUIChatItemList::showGain(const CChatData& line) {
    const float width = object().size().x;
    const auto colour = COtherConverter::GetNameColor(line.MemRank);
    ChatLine::write(*MemOther1, GetString(1271) + line.MemWhatorwhere, width / 3);
    ChatLine::write(*MemGain, colour + line.MemGain, width / 3);
    ChatLine::write(*MemRank, fmt::format("{}X{}", colour, line.MemRank), width);
    ChatLine::write(*MemOther2, GetString(1270), width);
    ChatLine::lineUp({&MemName->object(), &MemOther1->object(), &MemGain->object(), &*MemStar, &MemRank->object(),
                      &MemOther2->object()},
                     -width / 2, 4);
    for (auto* part : {&MemGain->object(), &*MemStar, &MemRank->object()})
        part->onClick([line] { return ChatLine::lookAtGain(line); });
}

CGUIChatting* CGUIChatting::findListening() {
    auto* window = windows().find<CGUIChatting>(className);
    return window && window->listens ? window : nullptr;
}

void CGUIChatting::Init() {
    closeOn(at("Body/closebtn"));
    at("Body/helpbtn")->onClick(opens("CGUIHelp", Common::eHelpTextType::eChet));
    MemTabs.Init({507, 1294, 2721}, [this](int tab) { tabTapped(tab); });
    MemScrollView.Init(0, [this](CGUIChatItemList& row, int i) { row.SetData(MemChatList[MemScrollSelect][i]); });
    MemChannelInput->onSubmit([this] { chat().InputChannel(MemChannelInput->value()); });
    MemInputbtn->onSubmit([this] {
        const auto text = MemInputbtn->value();
        MemInputbtn->value("");
        chat().InputChatMessage(text);
        if (!text.empty()) MemInputbtn->focus();  // for the next line
    });
}

void CGUIChatting::Open(const Value& data) {
    if (data.number() != 1) return Open();
    listens = true;
    windows().ClouseWindow(className);
    chat().RenderTrash();
}

// Attaches the window's objects to the scene, which destroys them at its end. The lines are kept in this C++ object.
void CGUIChatting::Open() {
    if (!chat().MemIsSelectChannel) SendChatChannel();
    listens = MemIsUpdate = true;
    if (auto* anchor = INGUIWinMgr::anchor(MemCamIndex)) MemWin->moveTo(*anchor);
    MemWin->show(false);
    Update();
}

void CGUIChatting::Appear(bool on) {
    if (MemWin) MemWin->show(on && !MemIsUpdate);
}

void CGUIChatting::Update() {
    if (!MemWin) return windows().ClouseWindow(className);
    if (MemIsUpdate && chat().MemIsSelectChannel) reveal();
    showHints();
}

void CGUIChatting::reveal() {
    MemIsUpdate = false;
    MemWin->show();
    showTab(chat().MemChatMode);
    if (!std::exchange(isstart, true) && chat().MemChatMode != CChatManager::guild) SetChannelTitle();
    chat().CloseDisplay();
    chat().RenderChat();
}

void CGUIChatting::tabTapped(int tab) {
    if (tab == CChatManager::guild && !guild().exists()) {
        notice(1843, 2101, 1844);  // the player has no guild
        return MemTabs.choose(MemScrollSelect);
    }
    if (std::exchange(chat().MemChatMode, tab) == tab && tab == CChatManager::guild) return;
    MemChatList[tab].clear();
    showTab(tab);
    if (tab == CChatManager::guild && chat().MemGuildChatIndex)
        SendRequestGuildChat(*chat().MemGuildChatIndex);
    else
        chat().RenderTrash();
}

void CGUIChatting::showTab(int tab) {
    MemScrollSelect = tab;
    MemTabs.choose(tab);
    MemChannelInput->show(tab == CChatManager::normal);
    MemNChannelBtnTxt->show(tab != CChatManager::normal);
    MemGround->name(tab == CChatManager::guild ? "well" : "card");
    MemEmpty->showText(tab == CChatManager::notices ? 96451 : 96450);
    // While the channel tab is chosen, a tap on it is for its input, which asks for another channel.
    MemTabs[CChatManager::normal].onClick(
        tab == CChatManager::normal ? OnClick() : OnClick([this] { tabTapped(CChatManager::normal); }));
    MemInputbtn->onClick(tab == CChatManager::notices ? OnClick() : OnClick([this] { MemInputbtn->focus(); }));
    if (tab == CChatManager::notices) {
        MemInputbtn->leave();
        MemInputbtn->value("");
    }
    showRows();
}

void CGUIChatting::showHints() {
    const auto channel = std::to_string(chat().MemNChannelnum) + GetString(507);
    MemNChannelBtnTxt->text(channel);
    if (TextInput::focused() != MemChannelInput.get()) {
        MemChannelInput->value("");
        Ref<Label>(MemChannelInput)->text(channel);
    }
    if (TextInput::focused() != MemInputbtn.get() && MemInputbtn->value().empty())
        Ref<Label>(MemInputbtn)->text("[8A92C4]", GetString(MemScrollSelect == CChatManager::notices ? 2723 : 1292));
}

void CGUIChatting::RenderChat(const CChatManager::Lines& chatdatas_, bool reset_) {
    MemChatList[CChatManager::guild].clear();
    if (reset_) MemChatList[chat().MemChatMode].clear();
    for (auto& line : chatdatas_) {
        auto& rows = MemChatList[line.MemType == CChatData::gain    ? CChatManager::notices
                                 : line.MemType == CChatData::guild ? CChatManager::guild
                                                                    : CChatManager::normal];
        rows.push_back(line);
        if (rows.size() > maxRows) rows.pop_front();
    }
    showRows();
}

// Refreshes the list, and scrolls to the newest line.
void CGUIChatting::showRows() {
    if (!MemWin) return;
    const int count = isopen() ? static_cast<int>(MemChatList[MemScrollSelect].size()) : 0;
    MemScrollView.ReSelectData(count);
    if (count) MemScrollView.show(count - 1);
}

void CGUIChatting::SetChannelTitle() {
    chat().AddChat(CChatData::channel, std::to_string(chat().MemNChannelnum), "");
    chat().RenderChat();
}

// Called at a login, which starts without a channel. If the window is open, it requests one and waits for it.
void CGUIChatting::ClearChatList() {
    isstart = false;
    MemChatList = {};
    showRows();
    if (!MemOpen) return;
    MemIsUpdate = true;
    SendChatChannel();
}

// Also discards a message that was being typed to the guild.
void CGUIChatting::GuildChatDataClear() {
    MemChatList[CChatManager::guild].clear();
    if (!isopen() || !MemWin) return;
    if (MemScrollSelect == CChatManager::guild) {
        MemInputbtn->leave();
        MemInputbtn->value("");
        notice(1843, 2101, 1844);  // the player has no guild
    }
    showTab(chat().MemChatMode);
}
