#include "tutorial/feature_lessons.h"

#include "app/news.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "features/arena/panther_hall.h"
#include "player/player_manager.h"
#include "tutorial/sheet.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eTutorialNavi;

namespace {
struct FeatureLesson {
    const char* name;
    const char* sheet = nullptr;  // null: it has no steps
};
constexpr FeatureLesson features[] = {{"None"},
                                      {"Tutorial_ArenaDefense", "CTutorial_ArenaDefense"},
                                      {"Tutorial_SiegeDefense"},
                                      {"Tutorial_FactoryInfo", "CTutorial_FactoryInfo"},
                                      {"Tutorial_SiegeEnchant", "CTutorial_SiegeEnchant"},
                                      {"Tutorial_DailyDungeon"},
                                      {"Tutorial_HellDungeon"},
                                      {"Tutorial_SkillBookCraft", "CTutorial_SkillBookCraft"},
                                      {"Tutorial_Panther", "CTutorial_Panther"},
                                      {"Tutorial_SiegeUpgrade", "CTutorial_SiegeUpgrade"},
                                      {"Tutorial_DesintyTower", "CTutorial_DestinyTower"},
                                      {"Tutorial_Guild", "CTutorial_Guild"},
                                      {"Tutorial_Area2", "CTutorial_NewArea2"},
                                      {"Tutorial_VevuveTower", "CTutorial_VevuveTower"},
                                      {"Tutorial_End"}};
static_assert(std::size(features) == static_cast<std::size_t>(Tutorial_End) + 1);
const FeatureLesson& lessonOf(Common::eTutorialNavi which) { return features[static_cast<int>(which)]; }

std::string keyOf(Common::eTutorialNavi which) { return player().Nick + lessonOf(which).name; }

constexpr std::pair<const char*, Common::eTutorialNavi> lessonOfWindow[] = {
    {"NGUIItemCraftSkillBook", Tutorial_SkillBookCraft}, {"CGUISiegeUpgradeWin", Tutorial_SiegeUpgrade}};

void startLessonOfTopWindow() {
    const auto& open = windows().opened(Common::eWinType::Window);
    for (auto& [window, lesson] : lessonOfWindow)
        if (!open.empty() && open.back() == window) CTutorialManager::GetInst().StartTutorial(lesson);
}
const Listener opened{News::windowOpened, startLessonOfTopWindow};

// Only members of a guild see the town, so they don't need the lesson about guilds.
const Listener townEntered{News::sceneLoaded, [](Common::eSceneID scene) {
                               if (scene == Common::eSceneID::Frame_Town_0)
                                   CTutorialManager::GetInst().SaveTutorialPlay(Tutorial_Guild);
                           }};

const LessonAction leavePanther{"leavePanther", [](const std::string&) {
                                    if (auto* hall = NGUIPanther::opened()) hall->TutorialGoLobbyOn();
                                }};

const LessonAction played{"played", [](const std::string&) {
                              auto& manager = CTutorialManager::GetInst();
                              manager.SaveTutorialPlay(manager.TutorialNavi);
                          }};
}

void CTutorialManager::StartTutorial(eTutorialNavi Type) {
    if (ChackPlayed(Type)) return Log::note("{} doesn't start, since the player has completed it", lessonOf(Type).name);
    const auto* sheet = lessonOf(Type).sheet;
    const bool ends = Type == None || Type == Tutorial_End;
    if (ends && lessonOf(TutorialNavi).sheet && lessons().name() == lessonOf(TutorialNavi).sheet) lessons().stop();
    if (lessons().isRunning()) return;
    TutorialNavi = Type;
    if (!sheet) return;
    navi().QuestNaviClear();  // a quest's hint would lead the player elsewhere
    lessons().play(sheet, CLessons::By::itself, [Type](bool done) {
        if (done) GetInst().SaveTutorialPlay(Type);
    });
}

bool CTutorialManager::ChackPlayed(eTutorialNavi Type) const { return Prefs::get(keyOf(Type), 0) == 1; }

void CTutorialManager::SaveTutorialPlay(eTutorialNavi Type) {
    if (!Prefs::has(keyOf(Type))) Prefs::set(keyOf(Type), 1);
}

void CTutorialManager::ResetTutorialPlay(eTutorialNavi Type) { Prefs::remove(keyOf(Type)); }

void CTutorialManager::completeWindowLessons() {
    for (auto& [window, lesson] : lessonOfWindow) SaveTutorialPlay(lesson);
}

Common::eTutorialNavi CTutorialManager::named(const std::string& name) {
    const auto found = std::ranges::find(features, name, &FeatureLesson::name);
    return found == std::end(features) ? None : static_cast<eTutorialNavi>(found - std::begin(features));
}

const char* CTutorialManager::nameOf(eTutorialNavi Type) { return lessonOf(Type).name; }
