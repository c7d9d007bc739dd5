#include "app/asset_bundle.h"
#include "app/sound_manager.h"
#include "battle/engine/char_mngr.h"
#include "data/tables.h"
#include "engine/animator.h"
#include "engine/number.h"
#include "engine/random.h"
#include "features/lobby/lobby_button.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/star_data_manager.h"
#include "features/social/friend_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

namespace {
// The lobby's lower left corner: the menus for what the player owns, and the leader, who says a line when tapped.
class CLobbyUI_BottomLeft : public INGUIWin {
    Ref<Object> MemInvenMark = at("Grid_LeftMenu/01_Inven/New_N");
    Ref<Object> MemSoldierMark = at("Grid_LeftMenu/02_Soldier/New_N");
    Ref<Object> MemAchievementMark = at("Grid_LeftMenu/04_Achievement/New");
    Ref<Object> MemFriendMark = at("Grid_LeftMenu/05_Friend/New");
    Ref<Object> MemCharacter = at("Character");
    Ref<Object> MemBubble = at("Character/SpeechBubble");
    Ref<Label> MemBubbleTxt = at("Character/SpeechBubble/Label");

    Ref<Object> MemModel;
    std::uint32_t MemOldCode = 0;  // code of the soldier that is shown
    float MemViewSec = 0;          // seconds until the speech bubble has disappeared
    static constexpr float fade = 0.5f;

    void Init() override {
        at("Grid_LeftMenu/01_Inven")->onClick(WindowLink{"CGUIInventoryWin"}.handler());
        at("Grid_LeftMenu/02_Soldier")->onClick(WindowLink{"CGUILobby_Menu_Partner_Popup_UI"}.handler());
        at("Grid_LeftMenu/03_Equip")->onClick(unlessWaiting(openEquipMenu));
        at("Grid_LeftMenu/04_Achievement")->onClick(WindowLink{"CNGUIAchievement"}.handler());
        at("Grid_LeftMenu/05_Friend")->onClick(WindowLink{"CGUIFriendWindow"}.handler());
        MemCharacter->onClick([this] { talk(); });
        MemOldCode = 0;
    }

    void Open() override { Update(); }

    void Update() override {
        MemInvenMark->show(ownItems().NewItemTake());
        MemSoldierMark->show(stars().rewardIsDue(Common::eStarType::Collection));
        MemAchievementMark->show(achievements().MemNewState);
        MemFriendMark->show(friends().ChackNew());

        if (const auto* soldier = leader(); soldier && soldier->MemCode != MemOldCode) showModel(*soldier);

        if (!MemBubble->shown()) return;
        MemViewSec -= Clock::realDt();
        MemBubble->alpha(std::clamp(MemViewSec / fade, 0.f, 1.f));
        MemBubble->show(MemViewSec >= 0);
    }

    static void openEquipMenu() {
        windows().OpenWindowFromPrefabs("CGUILobby_Menu_Equip_Popup_UI", "lobby_menu_equip_popup_ui", 8,
                                        Common::eSide::Center, Common::eWinType::Popup, false);
    }

    static const MercenaryBase* leader() {
        const auto found = roster().FindSoldierPKData(roster().MemLeaderServerID);
        return found ? found->MemMercenaryBase : nullptr;
    }

    void showModel(const MercenaryBase& soldier) {
        if (MemModel) MemModel->destroy();
        const auto* graphic = tables().GetFriendGraphicData(static_cast<std::int32_t>(soldier.MemCode));
        if (graphic && graphic->LobbyTexName.empty()) graphic = nullptr;
        MemOldCode = graphic ? soldier.MemCode : 0;
        const auto* figure =
            graphic ? CLoadAssetBundle::GetInstance().LoadEffect(std::string(lowerCase(graphic->LobbyTexName)))
                    : nullptr;
        if (!figure) return;
        MemModel = &figure->copy(*MemCharacter);
        CCharMngr::showRank(MemModel->child("Body"), soldier.MemVariation);
        MemModel->place(graphic->LobbyTexPos);
        MemModel->turn(glm::quat(glm::radians(graphic->LobbyTexRot)));
        MemModel->scale(graphic->LobbyTexSize);
        MemBubble->toFront();
    }

    // Makes the leader move and say a line. Some leaders have no lines, and only move.
    void talk() {
        const auto* soldier = leader();
        if (!soldier || MemBubble->shown()) return;
        if (const Ref<Animator> figure = MemModel) figure->play("act");
        const int line = Random::integer(0, soldier->MemTalkMaxNum);
        if (const auto voice = parseNumber<std::uint32_t>(soldier->MemVoice[line]))
            FModManager::GetInst().PlaySoundEffect(*voice);
        const auto text = parseNumber<int>(soldier->MemTalk[line]);
        if (!text) return;
        MemBubbleTxt->text(GetString(*text));
        MemBubble->alpha(1);
        MemBubble->show();
        MemViewSec = soldier->Talk_Second[line] + fade;
    }
};

const WindowClass<CLobbyUI_BottomLeft> known{"CLobbyUI_BottomLeft"};
}
