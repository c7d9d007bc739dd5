#pragma once
#include <deque>

#include "data/quest_tables.h"
#include "features/quest/portrait.h"
#include "ui/window.h"

// Plays a talk line by line. A touch completes a line that is being typed, and then leads to the next.
class CNGUIQuestDirect : public INGUIWin {
public:
    using Lines = std::vector<QuestTalkDirect>;

    // Opens the window and plays these lines. Returns false if there are none, or if the scene has no such window. In a
    // brief talk, a touch on the text leads to the next line at once.
    static bool play(const Lines& lines, bool isClearQuest = false, bool isBrief = false);
    void SettingQueue(const Lines& lines, bool isClearQuest);  // if a talk is running, these lines wait for its end

private:
    Portrait m_LeftNPC, m_RightNPC;
    Ref<Object> m_TextBg = at("Text_Bg"), m_Pointer = at("Pointer"), m_QuestClearEffect = at("QuestClear");
    Ref<Label> m_NPCName = at("Label_Name"), m_Contents = at("Label_Contents");

    std::deque<QuestTalkDirect> m_TalkQueue, m_ReserveTalkQueue;
    bool m_isClearQuest = false, m_ReserveisClearQuest = false, m_isBrief = false;
    bool talking = false;          // a line is shown
    bool m_LastNpcDirect = false;  // the last speaker was the one on the right

    std::string text;               // of the current line
    std::size_t m_StreamIndex = 0;  // number of bytes that are typed
    bool m_TextStream = false;

    // Real seconds until the window shows, until it accepts a touch, and until the very first letter is typed
    float WaitForOpenWindow = 0, WaitForTouch = 0, m_ChatInterval = 0.15f;

    void Init() override;
    void Open() override;
    void Appear(bool on) override;
    void Update() override;
    void Close() override;
    void Destroy() override;

    void reveal();
    void NextStep();
    void showSpeaker(const QuestTalkDirect& line);
    void typeTo(std::size_t end);
    void Touch();
    void Skip();
    void finish();
};
