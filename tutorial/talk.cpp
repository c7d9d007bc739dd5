#include "tutorial/talk.h"

#include <set>

#include "data/tables.h"
#include "engine/log.h"
#include "features/quest/quest_direct.h"
#include "ui/window_manager.h"

// The dialogue ends at a row that is missing or has been shown before.
void CTalkTutorialManager::StartTalk(int talkNum_, bool brief) {
    CNGUIQuestDirect::Lines lines;
    std::set<int> said;
    for (int next = talkNum_; next;) {
        const bool repeated = !said.insert(next).second;
        const auto* line = repeated ? nullptr : tables().GetTutorialTalk(next);
        if (!line) {
            Log::error("the dialogue {} ends at row {}, which {}", talkNum_, next,
                       repeated ? "it has shown before" : "the table doesn't have");
            break;
        }
        lines.push_back({.m_ID = static_cast<std::uint32_t>(talkNum_),
                         .m_PortraitResourceName = line->TexName,
                         .m_PortraitPos = line->Pos,
                         .m_NextID = static_cast<std::uint32_t>(line->Order),
                         .m_PortraitName = line->NpcName,
                         .m_ContentText = line->Talk});
        next = line->Order;
    }
    CNGUIQuestDirect::play(lines, false, brief);
}

bool CTalkTutorialManager::IsTalk() const {
    constexpr auto talk = "CNGUIQuestDirect";
    return !windows().isOpen(talk) && !windows().waiting(talk);
}

Object* CTalkTutorialManager::tapTarget() {
    const auto* talk = windows().find("CNGUIQuestDirect");
    auto* text = talk && talk->MemOpen && talk->MemWin ? talk->MemWin->child("Text_Bg") : nullptr;
    return text && text->visible() ? text : nullptr;
}
