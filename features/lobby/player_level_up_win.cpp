#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "engine/clock.h"
#include "engine/tween.h"
#include "features/lobby/lobby_manager.h"
#include "player/player_manager.h"
#include "ui/typed_text.h"
#include "ui/window_manager.h"

namespace {
// The guide slides in, and congratulates the player on a new level. The text appears letter by letter.
class CGUIPlayerLevelUpWin : public INGUIWin {
    Ref<Object> MemNpc = at("NPC");
    Ref<Label> MemContents = at("Text_Bg/Label_Contents"), MemNpcName = at("Text_Bg/Label_Name");
    Ref<Label> level = at("QuestClear/Coin/Level");

    static constexpr float MemChatInterval = 0.05f;  // seconds before the first letter, at the first opening only
    static constexpr float tapDelay = 0.5f;
    float MemPrintTime = 0, openTime = 0;
    std::string MemText;
    std::size_t MemStreamIndex = 0;  // bytes of the text that are shown

    void Init() override {
        at("Text_Bg")->onClick([this] {
            if (openTime < tapDelay) return Click::Ignored;  // the tap was meant for the victory board below
            windows().ClouseWindow(MemClassName);
            CLobbyManager::GetInst().MemPlayerLevelUpEftChcek = true;
            return Click::Done;
        });
    }

    void Open() override {
        for (auto& component : MemNpc->components())
            if (auto* motion = dynamic_cast<Motion*>(component.get())) {
                motion->rewind();
                motion->forward();
            }
        level->text(player().Level);
        MemNpcName->text(CStringManager::GetInst().GetLsmString(64));
        MemText = CStringManager::GetInst().GetLsmString(46);
        MemStreamIndex = 0;
        openTime = 0;
        MemContents->text("");
        FModManager::GetInst().PlaySoundUI(6014);
    }

    // Adds a letter in each frame.
    void Update() override {
        openTime += Clock::dt();
        if (MemStreamIndex >= MemText.size() || (MemPrintTime += Clock::dt()) < MemChatInterval) return;
        MemStreamIndex = endOfLetter(MemText, MemStreamIndex);
        MemContents->type(MemText, MemStreamIndex);
    }
};

const WindowClass<CGUIPlayerLevelUpWin> known{"CGUIPlayerLevelUpWin"};
}
