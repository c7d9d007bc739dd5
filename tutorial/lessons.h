#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

// The scripted lessons, each about one screen. A lesson stands at its end unless it runs.
namespace Common {
enum class WarfareTutorial { eNONE, eEND_TUTORIAL = 10 };
enum class ShopTutorial { eEND_TUTORIAL = 9 };
enum class DungeonTutorial { eEND_TUTORIAL = 21 };
enum class QuickDungeonTutorial { eEND_TUTORIAL = 9 };
enum class SoldierEnchantTutorial { eEND_TUTORIAL = 14 };
enum class SoldierUpTutorial { eEND_TUTORIAL = 15 };
enum class SetItemTutorial { eEND_TUTORIAL = 8 };
enum class ItemUpTutorial { eEND_TUTORIAL = 13 };
enum class ItemEvolutionTutorial { eTUTORIAL_7 = 10, eTUTORIAL_8, eEND_TUTORIAL = 15 };
enum class SkillBookTutorial { eEND_TUTORIAL = 7 };
enum class SkillBookCombineTutorial { eTUTORIAL_8 = 10, eEND_TUTORIAL = 14 };
enum class SiegeUpTutorial { eEND_TUTORIAL = 15 };
}

template <class Manager, class Step>
struct Lesson : CSingleton<Manager> {
    Step TutorialState = Step::eEND_TUTORIAL;
    bool runs() const { return TutorialState != Step::eEND_TUTORIAL; }
};

struct CWarfareTutorialManager : CSingleton<CWarfareTutorialManager> {
    Common::WarfareTutorial TurorialState = Common::WarfareTutorial::eEND_TUTORIAL;
    bool runs() const { return TurorialState != Common::WarfareTutorial::eEND_TUTORIAL; }
};
struct CShopTutorialManager : Lesson<CShopTutorialManager, Common::ShopTutorial> {
    void StartShopTalk() { notBuiltYet("the tutorial of the shop"); }
};
struct CDungeonTutorialManager : Lesson<CDungeonTutorialManager, Common::DungeonTutorial> {};
struct CQuickDungeonTutorialManager : Lesson<CQuickDungeonTutorialManager, Common::QuickDungeonTutorial> {};
struct CSoldierEnchantTutorialManager : Lesson<CSoldierEnchantTutorialManager, Common::SoldierEnchantTutorial> {};
struct CSoldierUpTutorialManager : Lesson<CSoldierUpTutorialManager, Common::SoldierUpTutorial> {};
struct CItemTutorialManager : Lesson<CItemTutorialManager, Common::SetItemTutorial> {};
struct CItemUpTutorialManager : Lesson<CItemUpTutorialManager, Common::ItemUpTutorial> {};
struct CItemEvolutionTutorialManager : Lesson<CItemEvolutionTutorialManager, Common::ItemEvolutionTutorial> {
    void Tuto8() { notBuiltYet("the lesson on promoting items"); }  // the reward popup has opened
    void Tuto9() { notBuiltYet("the lesson on promoting items"); }  // and closed
};
struct CSkillBookTutorialManager : Lesson<CSkillBookTutorialManager, Common::SkillBookTutorial> {};
struct CSkillBookCombineTutorialManager : Lesson<CSkillBookCombineTutorialManager, Common::SkillBookCombineTutorial> {
    void Tuto9() { notBuiltYet("the lesson on crafting skill books"); }  // the reward popup has opened
};
struct CSiegeUpTutorialManager : Lesson<CSiegeUpTutorialManager, Common::SiegeUpTutorial> {};
