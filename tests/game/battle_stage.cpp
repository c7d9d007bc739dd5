#include "battle/effects/drops.h"
#include "battle/effects/scene_components.h"
#include "battle/map_layers.h"
#include "data/effect_data_manager.h"
#include "data/tables.h"
#include "engine/letters.h"
#include "tests/game/battle_field.h"

using BattleStage = EmptyField;

TEST_F(BattleStage, SidesFaceEachOtherInEveryWave) {
    auto& wrapper = field.anchor(0, 4).create("ally");
    for (int wave = 0; wave < 3; ++wave) {
        const auto stood = wrapper.worldPlace();
        field.SetWavePosition(wave);
        EXPECT_NEAR(wrapper.worldPlace().x, stood.x, 1e-4);
        EXPECT_NEAR(field.entry(0, 4).x, stood.x, 1e-4);
        wrapper.place(vec3(0));
        director.CamRoot->place(field.MemWaveCamera[wave] * 0.8f, 0);  // 0.8: the unit of MemWaveCamera
        EXPECT_NEAR(onScreen(wrapper).x, 330, 1);
        EXPECT_NEAR(onScreen(field.anchor(1, 4)).x, 950, 1);
        EXPECT_NEAR(onScreen(field.anchor(1, 4)).y, 475, 1);
    }
}

TEST_F(BattleStage, MarkersShowTheTargetsOfASkill) {
    const FieldLayout::Selection select{1, 0, -1, -1, -1, -1, -1, -1, -1};
    const auto red = [&](int position) { return field.anchor(1, position).find<Picture>()->tint().r > 200; };
    field.CreateTargeting(select, 100, 1);
    EXPECT_EQ(field.MemTargetingObjs.size(), 2u);
    EXPECT_TRUE(red(0) && !red(1));
    field.DelTargeting();
    field.DelTargeting();
    EXPECT_FALSE(field.MemFormation->child("Enemy")->find<Picture>());
    field.CreateTargeting(select, 1, 1);
    EXPECT_TRUE(red(8) && !red(1));
}

TEST_F(BattleStage, EveryEffectAndMissileInTheTablesCanBeDrawn) {
    auto& dummy = field.anchor(1, 0);
    const auto& tables = CEffectDataManager::GetInstance();
    std::vector<Ref<Object>> made;
    for (auto& row : tables.MemEffectData)
        for (int team : {0, 1}) made.push_back(effects.Create(row.ID, &dummy, 0, team));
    for (auto& row : tables.MemEfcMissileData) {
        EXPECT_TRUE(effects.CreateMissile(row.ID, &dummy) && tables.MemEffectData.contains(row.MemHitEffect))
            << "missile " << row.ID;
    }
    for (auto& row : tables.MemCharEffectData)
        for (auto name : row.EffectName) effects.LoadEffect(name);
    for (auto& buff : COtherXMLParser::GetInst().MemBuffBaseData)
        EXPECT_TRUE(spawnEffect(effects.findBuffEffect(buff.EffectName, true), dummy)) << "buff " << buff.BuffCode;
    frame();
    advance(1.5f);
    EXPECT_TRUE(std::ranges::none_of(made, [](auto& one) { return bool(one); }));
}

TEST_F(BattleStage, EffectFollowsItsDummyOrStaysBehind) {
    auto& dummy = field.anchor(1, 0).create("dummy");
    const Ref<Object> stays = effects.Create(1, &dummy, 2000, 0), follows = effects.Create(20, &dummy, 500, 0);
    const auto stood = dummy.worldPlace();
    dummy.place(3, 0);
    EXPECT_NEAR(stays->worldPlace().x, stood.x, 1e-4);
    EXPECT_EQ(follows->worldPlace(), dummy.worldPlace());
    advance(0.7f);
    EXPECT_TRUE(stays && !follows);

    EXPECT_FALSE(effects.Create(999, &dummy, 0, 0) || effects.Create(1, nullptr, 0, 0) || effects.findEffect("null") ||
                 effects.LoadEffect("none") || effects.LoadEffect("none"));
    EXPECT_EQ(std::exchange(warnings, {}),
              (std::vector<std::string>{"Not EffectData ID = 999: the table EffectData has no such effect",
                                        "Not Dummy Object EfcID = 1: the effect has no object to be attached to",
                                        "LoadEffect NULL = none: there is no such effect"}));
}

TEST_F(BattleStage, MissileFliesHeadFirstAndIsNeverUpsideDown) {
    auto& missile = *effects.CreateMissile(1, &field.anchor(0, 4));
    for (const vec3 direction : {vec3(0.8f, 0.6f, 0), vec3(-0.6f, -0.8f, 0)}) {
        aimAt(missile, missile.worldPlace() + direction);
        EXPECT_NEAR(glm::dot(-glm::normalize(vec3(missile.world()[0])), direction), 1, 1e-4);
        EXPECT_GT(missile.world()[1].y, 0);
    }
}

TEST_F(BattleStage, DropsOpenAfterLandingButCoinsStay) {
    using namespace Drops;
    for (auto* kind : {&eventStone, &card, &rareCard, &box, &rareBox, &jewel, &otherJewel, &Drops::other}) {
        drop(*kind, vec3(0));
        EXPECT_FALSE(finishFirst());
        advance(1);
        EXPECT_EQ(finishFirst(), kind);
    }
    drop(gold, vec3(0), 5);
    drop(eventCoin, vec3(0), 7);
    advance(1);
    EXPECT_FALSE(finishFirst());
    EXPECT_EQ(effects.MemLastDropItem.size(), 2u);
    EXPECT_EQ(effects.MemLastDropItem[0].Value, 7);
}

TEST_F(BattleStage, EveryStageHasAMapWhosePlacesDiffer) {
    std::set<std::string> names{"map_dg_arena"};
    for (auto& stage : COtherXMLParser::GetInst().MemDungeonBaseData) names.emplace(stage.ResourceName[0]);
    CStringManager::GetInst().SelectLanguage(Common::eStringType::ja);
    CStringManager::GetInst().Init(Common::eStringType::ja);
    for (int text = 2431; text <= 2437; ++text) names.insert(lower(GetString(text)));  // the crusade's maps
    for (auto& name : names) {
        auto* map = CLoadAssetBundle::GetInstance().LoadMap(name);
        ASSERT_TRUE(map && map->child("1") && map->child("3") && map->child("4") && map->child("Center"))
            << "the map " << name << " is missing or lacks a layer";
        if (!map->child("Center/Wave_2")) continue;  // for a single fight
        std::set<std::string> previous;
        for (auto* stop : {"Center/Start", "Center/Wave_1", "Center/Wave_2", "Center/Wave_3"}) {
            std::set<std::string> pictures;
            if (auto* place = map->child(stop))
                for (auto& thing : place->children())
                    if (thing->name() == "Thing") pictures.insert(thing->child("Art")->get<Picture>()->name());
            for (auto& picture : pictures)
                EXPECT_FALSE(previous.contains(picture)) << name << " shows " << picture << " twice up to " << stop;
            previous = pictures;
        }
    }
}

TEST_F(BattleStage, QueuedZoomsStartAfterTheirDelaysAndOnePerFrame) {
    director.MemDelayCamZoom = {{{}, 1, 0.5f, 0.5f, 0.1f}, {{}, 1, 0.9f, 0, 0.1f}, {{}, 1, 0.8f, 0, 0.1f}};
    advance(1 / 30.f);
    EXPECT_EQ(director.MemDelayCamZoom.size(), 2u);
    advance(0.3f);
    EXPECT_EQ(director.MemCamChr->size, 0.8f);
    advance(0.5f);
    EXPECT_EQ(director.MemCamChr->size, 0.5f);
}

TEST_F(BattleStage, ForegroundFadesAndLowerFiguresStandInFront) {
    auto& layer = World::create("1");
    auto& fader = layer.add<CMeshColor>();
    fader.StartDownAlpha(0);
    advance(1 / 30.f);
    EXPECT_EQ(layer.alpha(), 0);
    fader.StartUpAlpha(10);  // in ten seconds, each frame changes the alpha by less than 1/255
    advance(10.1f);
    EXPECT_TRUE(layer.alpha() == 1 && !fader.IsAnimation());

    auto &far = field.anchor(0, 6).create("far"), &near = field.anchor(0, 2).create("near");
    far.add<Standing>();
    near.add<Standing>();
    advance(0.1f);
    EXPECT_GT(near.get<Panel>()->order(), far.get<Panel>()->order());
}
