#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/entry.h"
#include "features/dungeon/requests.h"
#include "features/dungeon/stage_cards.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/images_icon.h"
#include "ui/navi_popup_manager.h"
#include "ui/price.h"
#include "ui/window_manager.h"

namespace {
using Common::eFormationSlot;

// Shows a stage's story, its monsters and what may be found there, and leads into the battle.
class CGUIDungeonPopup : public INGUIWin {
    Ref<Label> MemTitleNameTxt = at("PopupBg/Title/Title_text");
    Ref<Picture> MemNpcTexture = at("PopupBg/NPC");
    Ref<Label> MemStoryTxt = at("PopupBg/StoryPanel/Story_text");
    Ref<UIImagesIcon> difficultyPlate = at("PopupBg/StoryPanel/Story_Title");
    Ref<Label> MemDungeonDifficultText = at("PopupBg/StoryPanel/Story_Title/DungeonDifficult");
    Ref<Object> MemDungeonInfo = at("PopupBg/DungeonInfo");
    StageCards DungeonMemMonsterIconSet = at("PopupBg/DungeonInfo/Grid_Soldier");
    StageCards DungeonMemItemIconSet = at("PopupBg/DungeonInfo/Grid_Item");
    Ref<Object> MemHellDungeonInfo = at("PopupBg/HellInfo");
    StageCards HellMemItemIconSet = at("PopupBg/HellInfo/Grid_Item");
    Ref<Object> MemEnterBt = at("PopupBg/ReadyBtn");
    Price MemFastBtKeyTxt = at("PopupBg/OkBtn/key");

    std::uint32_t MemMapCode = 0;
    bool hell = false;

    void Init() override {
        closeOn(at("PopupBg/Button"));
        at("PopupBg/OkBtn")->onClick([this] { FastDungeonEnter(); });
        MemEnterBt->onClick([this] { DungeonLobbyEnter(); });
    }

    void Open() override { SetPopupData(MemParamData.get(StageId::of(1))); }

    void Update() override { MemFastBtKeyTxt.set(Price::keys, Entry::keyCost(MemMapCode)); }

    void Close() override {
        navi().QuestNaviOff();
        navi().QuestNaviClear();
    }

    void SetPopupData(std::uint32_t code) {
        static const DungeonBase unknown{};
        const auto* found = tables().GetDungeonBaseData(code);
        const auto& stage = found ? *found : unknown;
        MemMapCode = code;
        hell = stage.Type == Common::eMapType::Hell;

        MemTitleNameTxt->text(stage.DungeonName.localized());
        MemStoryTxt->text(stage.Story.localized());
        MemNpcTexture->name(stage.MemNpcTextures);
        DifficultText(DungeonDataMgr::GetDungoenLevel(code));
        Update();
        if (code && code == navi().m_DunID) navi().SetQuestNaviOn(*MemEnterBt);

        MemDungeonInfo->show(!hell);
        MemHellDungeonInfo->show(hell);
        DungeonMemMonsterIconSet.showMonsters(stage);
        (hell ? HellMemItemIconSet : DungeonMemItemIconSet).showItems(stage);
        if (!hell) arrangeCards();
    }

    // Puts monsters and finds side by side, scaled down so that both fit.
    void arrangeCards() {
        constexpr float card = 104, gap = 20, available = 810;
        const float monstersWidth = card * float(DungeonMemMonsterIconSet.count);
        const float itemsWidth = card * float(DungeonMemItemIconSet.count);
        const float scale = std::min(1.f, (available - gap) / (monstersWidth + itemsWidth));
        const float halfWidth = (scale * (monstersWidth + itemsWidth) + gap) / 2;
        for (auto [cards, x] : {std::pair(&DungeonMemMonsterIconSet, scale * monstersWidth / 2 - halfWidth),
                                {&DungeonMemItemIconSet, halfWidth - scale * itemsWidth / 2}}) {
            cards->object().place(x, cards->object().place().y);
            cards->object().scale(scale);
        }
    }

    void DifficultText(int level) {
        constexpr int names[] = {266, 267, 268, 2325};
        const bool valid = level >= 0 && level < std::ssize(names);
        difficultyPlate->show(valid);
        if (!valid) return;
        difficultyPlate->sellectIconNum(level);
        MemDungeonDifficultText->showText(names[level]);
    }

    // The popup stays open, so that the player sees it again when they come back from the formation.
    void DungeonLobbyEnter() const {
        navi().QuestNaviOff();
        dungeonRun().SelectDungeon = MemMapCode;
        windows().OpenWindow(hell ? "CGUIBattleReadyWin_Hell" : "CGUIBattleReadyWin");
    }

    // Enters the stage at once, with the formation as it is and without a friend's soldier.
    void FastDungeonEnter() const {
        navi().QuestNaviOff();
        if (!server().MemDunEnterSendable) return;
        dungeonRun().FormationSlot = eFormationSlot::Dungeon;
        if (!ChackDungeonEnter(dungeonRun().FormationSlot)) return;
        dungeonRun().SelectDungeon = MemMapCode;
        dungeonRun().SelectFriend.reset();
        server().MemDunEnterSendable = false;
        SendDungeonEnterReq(static_cast<int>(MemMapCode), 0, {});
    }

    bool ChackDungeonEnter(eFormationSlot slot) const {
        if (!(hell ? Entry::checkRewardSpace() : Entry::ChackDungeonEnter(MemMapCode))) return false;
        if (std::ranges::any_of(roster().GetFormation(slot),
                                [&](auto pk) { return pk > 0 && roster().FindSoldierData(pk); }))
            return true;
        notice(847, 853);  // the formation is empty
        return false;
    }
};

const WindowClass<CGUIDungeonPopup> known{"CGUIDungeonPopup"}, ofHellMap{"CUIHellPartMapPopup"};
}
