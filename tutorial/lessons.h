#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

// The scripted lessons, each about one screen. A lesson stands at its end unless it runs.
namespace Common {
enum class WarfareTutorial { eNONE, eOPEN_DOOR = 3, eFRIST_ATTACK, eLAST_ATTACK, eEND_TUTORIAL = 10 };
enum class SoldierEnchantTutorial {
    eOPEN_ENCHANT = 5,
    eOPEN_ENCHANT2,
    eENCHANT_EXPLAIN,
    eEnd_Explain,
    eSEL_ENCHANT_CHAR,
    eENCHANT_MATERIAL,
    eSTART_ENCHANT_EFC,
    eEND_ENCHANT_EFC,
    eEXIT_ENCHANT_WIN,
    eEND_TUTORIAL
};
enum class SoldierUpTutorial {
    eTUTORIAL_1_1 = 4,
    eTUTORIAL_2,
    eTUTORIAL_7 = 10,
    eTUTORIAL_8,
    eTUTORIAL_10 = 13,
    eEND_TUTORIAL = 15
};
enum class SoldierCombineTutorial {
    eTUTORIAL_2 = 4,
    eTUTORIAL_3,
    eTUTORIAL_8 = 10,
    eTUTORIAL_9,
    eTUTORIAL_11 = 13,
    eEND_TUTORIAL
};
enum class SetItemTutorial { eEQUIP_ITEM_POPUP = 5, eEQUIP_ITEM, eEND_TUTORIAL = 8 };
enum class ItemUpTutorial { eTUTORIAL_1_1 = 4, eTUTORIAL_2, eTUTORIAL_7 = 10, eTUTORIAL_9 = 12, eEND_TUTORIAL = 13 };
enum class ItemEvolutionTutorial {
    eTUTORIAL_1_1 = 4,
    eTUTORIAL_2,
    eTUTORIAL_7 = 10,
    eTUTORIAL_8,
    eTUTORIAL_10 = 13,
    eEND_TUTORIAL = 15
};
enum class SkillBookTutorial { eEQUIP_SKILL_POPUP = 4, eEQUIP_SKILL, eEND_TUTORIAL = 7 };
enum class SkillBookCombineTutorial {
    eTUTORIAL_3 = 5,
    eTUTORIAL_5 = 7,
    eTUTORIAL_6,
    eTUTORIAL_7,
    eTUTORIAL_8,
    eTUTORIAL_11 = 13,
    eEND_TUTORIAL = 14
};
enum class SiegeUpTutorial { eEND_TUTORIAL = 15 };
}

template <class Manager, class Step>
struct Lesson : CSingleton<Manager> {
    Step TutorialState = Step::eEND_TUTORIAL;
    bool runs() const { return TutorialState != Step::eEND_TUTORIAL; }

    // Some wait, at their first step, for a battle to end.
    void battleEnded() {
        if (TutorialState == Step{1}) EndBattle();
    }
    void EndBattle() { notBuiltYet("the lessons that follow a battle"); }
};

struct CWarfareTutorialManager : CSingleton<CWarfareTutorialManager> {
    Common::WarfareTutorial TurorialState = Common::WarfareTutorial::eEND_TUTORIAL;
    bool runs() const { return TurorialState != Common::WarfareTutorial::eEND_TUTORIAL; }
};
struct CSoldierEnchantTutorialManager : Lesson<CSoldierEnchantTutorialManager, Common::SoldierEnchantTutorial> {
    void OpenEnchant2() { notBuiltYet("the lesson on training soldiers"); }    // the menu has opened
    void EnchantExplain() { notBuiltYet("the lesson on training soldiers"); }  // the tab
    void SelectEnchantChar() { notBuiltYet("the lesson on training soldiers"); }
    void SelectEnchantMaterial() { notBuiltYet("the lesson on training soldiers"); }
    void StartEnchant() { notBuiltYet("the lesson on training soldiers"); }    // the scene of the result begins
    void EndEnchantEFC() { notBuiltYet("the lesson on training soldiers"); }   // its popup has come
    void ExitEnchantWin() { notBuiltYet("the lesson on training soldiers"); }  // and gone
    void EndTutorial() { notBuiltYet("the lesson on training soldiers"); }
};
struct CSoldierUpTutorialManager : Lesson<CSoldierUpTutorialManager, Common::SoldierUpTutorial> {
    void Tuto2_1() { notBuiltYet("the lesson on evolving soldiers"); }  // the menu has opened
    void Tuto3() { notBuiltYet("the lesson on evolving soldiers"); }    // the window
    void Tuto8() { notBuiltYet("the lesson on evolving soldiers"); }    // the popup of the result has come
    void Tuto9() { notBuiltYet("the lesson on evolving soldiers"); }    // and gone
    void EndTutorial() { notBuiltYet("the lesson on evolving soldiers"); }
};
struct CSoldierCombineTutorialManager : Lesson<CSoldierCombineTutorialManager, Common::SoldierCombineTutorial> {
    void Tuto3() { notBuiltYet("the lesson on combining soldiers"); }   // the window has opened
    void Tuto4() { notBuiltYet("the lesson on combining soldiers"); }   // the tab
    void Tuto9() { notBuiltYet("the lesson on combining soldiers"); }   // the popup of the result has come
    void Tuto10() { notBuiltYet("the lesson on combining soldiers"); }  // and gone
    void EndTutorial() { notBuiltYet("the lesson on combining soldiers"); }
};
struct CItemTutorialManager : Lesson<CItemTutorialManager, Common::SetItemTutorial> {
    void EquipItem() { notBuiltYet("the lesson on equipping"); }  // an item's popup has opened
    void ExitItem() { notBuiltYet("the lesson on equipping"); }   // the item is being put on
};
struct CItemUpTutorialManager : Lesson<CItemUpTutorialManager, Common::ItemUpTutorial> {
    void Tuto2_1() { notBuiltYet("the lesson on strengthening items"); }  // the menu has opened
    void Tuto3() { notBuiltYet("the lesson on strengthening items"); }    // the window
    void Tuto8() { notBuiltYet("the lesson on strengthening items"); }    // the effect is over
    void EndTutorial() { notBuiltYet("the lesson on strengthening items"); }
};
struct CItemEvolutionTutorialManager : Lesson<CItemEvolutionTutorialManager, Common::ItemEvolutionTutorial> {
    void Tuto2_1() { notBuiltYet("the lesson on promoting items"); }  // the menu has opened
    void Tuto8() { notBuiltYet("the lesson on promoting items"); }    // the reward popup has opened
    void Tuto9() { notBuiltYet("the lesson on promoting items"); }    // and closed
    void Tuto3() { notBuiltYet("the lesson on promoting items"); }    // the window has opened
    void EndTutorial() { notBuiltYet("the lesson on promoting items"); }
};
struct CSkillBookTutorialManager : Lesson<CSkillBookTutorialManager, Common::SkillBookTutorial> {
    void EquipSkill() { notBuiltYet("the lesson on skill books"); }  // a book's popup has opened
    void ExitSkill() { notBuiltYet("the lesson on skill books"); }   // the book is being put on
};
struct CSkillBookCombineTutorialManager : Lesson<CSkillBookCombineTutorialManager, Common::SkillBookCombineTutorial> {
    void Tuto9() { notBuiltYet("the lesson on crafting skill books"); }  // the reward popup has opened
    void Tuto4() { notBuiltYet("the lesson on crafting skill books"); }  // the window
    void Tuto6() { notBuiltYet("the lesson on crafting skill books"); }  // the first book is chosen
    void Tuto7() { notBuiltYet("the lesson on crafting skill books"); }  // the second
    void Tuto8() { notBuiltYet("the lesson on crafting skill books"); }  // in place of the server
    void EndTutorial() { notBuiltYet("the lesson on crafting skill books"); }
};
struct CSiegeUpTutorialManager : Lesson<CSiegeUpTutorialManager, Common::SiegeUpTutorial> {};

// For those that go on after a victory and a defeat alike
inline void tellLessonsOfBattleEnd() {
    CSkillBookCombineTutorialManager::GetInst().battleEnded();
    CItemUpTutorialManager::GetInst().battleEnded();
    CSoldierUpTutorialManager::GetInst().battleEnded();
    CSoldierCombineTutorialManager::GetInst().battleEnded();
    CItemEvolutionTutorialManager::GetInst().battleEnded();
}
