#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "data/effect_data_manager.h"
#include "data/tables.h"
#include "engine/art.h"
#include "tests/game/scene.h"

using Figures = Scene;

TEST_F(Figures, EverySoldierAndSiegeEngineHasAModelWithDummies) {
    auto& factory = CCharMngr::GetInst();
    for (auto& record : tables().MemMerCenaryBaseData) {
        const bool engine = record.MemSoldierType == eMercenaryBattleType::eSiege;
        if (engine) factory.LoadWeaponOBJ(record.MemCode);
        auto* model =
            engine ? factory.CreateWeaponOBJ(record.MemCode) : factory.LobbyCharCreate(record.MemCode, 0, true);
        ASSERT_TRUE(model) << "no model for " << record.MemCode;
        EXPECT_TRUE(model->child("Dummy_" + model->name() + "/Dummy_DAMAGE"))
            << "no place for damage effects on the model of " << record.MemCode;
        EXPECT_EQ(bool(model->child("Dummy_" + model->name() + "/Blob1")), !engine);  // the simple shadow
        EXPECT_TRUE(model->get<Animator>()->has("Idle"));
        model->destroy();
    }
}

TEST_F(Figures, BlowsAndShotsOfEveryFigureHaveEffects) {
    const auto& effects = CEffectDataManager::GetInstance();
    for (auto& record : tables().MemMerCenaryBaseData) {
        if (record.MemSoldierType == eMercenaryBattleType::eSiege) continue;
        auto* model = CCharMngr::GetInst().LobbyCharCreate(record.MemCode, 0, true);
        const auto number = [&](const char* name) { return std::to_string(model->get<Animator>()->number(name)); };
        for (const std::string kind : {"", "5"}) {  // of plain attacks, and of skills
            EXPECT_TRUE(effects.MemEffectData.contains(std::stoul(kind + number("Blow")))) << record.MemCode << kind;
            EXPECT_TRUE(effects.MemEfcMissileData.contains(std::stoul(kind + number("Shot"))))
                << record.MemCode << kind;
        }
        model->destroy();
    }
}

TEST_F(Figures, EachNewStarChangesHowASoldierLooks) {
    const auto looksOf = [](const MercenaryBase& soldier) {
        auto* model = CCharMngr::GetInst().LobbyCharCreate(soldier.MemCode, 0, false);
        const auto figure = model->child("Figure/Body/Art")->get<Picture>()->name();
        model->destroy();
        std::map<std::string, std::vector<std::uint32_t>> looks;
        for (const int size : {60, 100})  // the small ones show only the face
            for (const auto& [use, picture] : {std::pair("figure", figure),
                                               {"icon", std::to_string(soldier.MemTexture)},
                                               {"portrait", std::string(soldier.MemPortrait)},
                                               {"face", std::string(soldier.MemFaceImgName)}})
                looks[fmt::format("{} of {} pixels", use, size)] = Art::draw(picture, size, size, 1).image.pixels;
        return looks;
    };
    for (auto& soldier : tables().MemMerCenaryBaseData) {
        const auto* next = tables().GetMercenaryData(soldier.MemNextCode);
        if (!next || soldier.MemType >= eMercenaryType::Siege) continue;
        const auto after = looksOf(*next);
        for (auto& [use, before] : looksOf(soldier))
            EXPECT_TRUE(after.at(use) != before)
                << soldier.MemCode << " and " << next->MemCode << " have the same " << use
                << ": their drawing needs a group that is shown from rank " << next->MemRank << " on (engine/figure.h)";
    }
}

TEST_F(Figures, ModelIsUnloadedAfterItsLastUse) {
    auto& factory = CCharMngr::GetInst();
    factory.DeleteUnusingCharAsset();
    const auto& leaf = *tables().GetMercenaryData(1014);
    for (int code : {1014, 1015}) factory.LobbyCharCreate(code, 0, false);  // both have the model "cloud"
    factory.DeleteUnUsingCharAsset(leaf);
    EXPECT_TRUE(factory.MemChrAsset.contains("cloud"));
    factory.DeleteUnUsingCharAsset(leaf);
    EXPECT_FALSE(factory.MemChrAsset.contains("cloud"));

    EXPECT_FALSE(factory.TownUnitCreate(1014, 0));
    EXPECT_FALSE(factory.LobbyCharCreate(7, 0, false));
    EXPECT_EQ(std::exchange(warnings, {}),
              (std::vector<std::string>{
                  "Not Asset Name = cloud: this figure isn't loaded",
                  "Not Found MercenaryBase ID = 7: no soldier, monster or siege weapon has this code"}));
}
