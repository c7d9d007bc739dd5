#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "data/tables.h"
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
