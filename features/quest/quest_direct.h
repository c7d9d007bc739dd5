#pragma once
#include <deque>

#include "data/quest_tables.h"
#include "features/quest/portrait.h"
#include "ui/window.h"

// Plays a talk line by line. A touch completes a line that is being typed, and then leads to the next.
class CNGUIQuestDirect : public INGUIWin {
public:
    using Lines = std::vector<QuestTalkDirect>;

    // Opens the window for them; false: there are none, or the scene has no such window.
    // A touch on the words of a brief talk leads on at once.
    static bool play(const Lines& lines, bool isClearQuest = false, bool isBrief = false);
    void SettingQueue(const Lines& lines, bool isClearQuest);  // while one talk runs, the next waits for its end

private:
    Portrait m_LeftNPC, m_RightNPC;
    Ref<Object> m_TextBg = at("Text_Bg"), m_Pointer = at("Pointer"), m_QuestClearEffect = at("QuestClear");
    Ref<Label> m_NPCName = at("Label_Name"), m_Contents = at("Label_Contents");

    std::deque<QuestTalkDirect> m_TalkQueue, m_ReserveTalkQueue;
    bool m_isClearQuest = false, m_ReserveisClearQuest = false, m_isBrief = false;
    bool talking = false;          // a line is up
    bool m_LastNpcDirect = false;  // it was the right one who spoke last

    std::string text;               // of the line
    std::size_t m_StreamIndex = 0;  // so many of its bytes are typed
    bool m_TextStream = false;

    // Real seconds until it shows itself, takes a touch, and types its very first letter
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
