#include "battle/loading.h"

#include <fmt/format.h>

#include "app/asset_bundle.h"
#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/versus_intro.h"
#include "data/stage_id.h"
#include "data/tables.h"
#include "engine/art.h"
#include "engine/letters.h"
#include "engine/log.h"
#include "engine/number.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

void CFrameLoad_Fighters::add(std::int64_t code) {
    if (code > 0 && std::ranges::find(MemLoadAssetDataID, code) == MemLoadAssetDataID.end())
        MemLoadAssetDataID.push_back(static_cast<std::uint32_t>(code));
}

void CFrameLoad_Fighters::addFormation(Common::eFormationSlot slot) {
    for (int place = 0; place < std::ssize(roster().GetFormation(slot)); ++place)
        if (const auto soldier = roster().FindFormationNum(slot, place)) add(soldier->MemMercenaryBase->MemCode);
}

bool CFrameLoad_Fighters::loadNext() {
    if (loaded == MemLoadAssetDataID.size()) return false;
    const auto code = MemLoadAssetDataID[loaded++];
    const auto* row = tables().GetMercenaryData(code);
    if (!row)
        Log::warning("soldier {} is left out of the battle: no table has this code", code);
    else if (names == Names::siege &&
             (row->MemType == eMercenaryType::Siege || row->MemType == eMercenaryType::Garrison))
        CCharMngr::GetInst().LoadWeaponOBJ(code);
    else
        CLoadAssetbundle_Chr::Load(names == Names::lower ? lower(row->MemEName) : std::string(row->MemEName),
                                   row->MemVariation);
    return true;
}

void CFrameLoad_Fighters::loadAll() {
    while (loadNext()) {
    }
}

void CFrameLoad_Opponent::Initialize() {
    battle().MemIntroBattle = false;
    CFrameLoad::Initialize();
}

void CFrameLoad_Opponent::step() {
    if (MemLoadState == 1) {
        addFormation(setup().slot);
        for (auto& enemy : setup().opponent) add(enemy.SoldierCode);
        loadAll();
    } else if (MemLoadState == 3) {
        if (auto* map = placeMap(setup().map)) {
            applyMapLight(*map);
            placeLandmark(*map, "Start", setup().stage);
        }
        goTo(setup().battle);
    }
    if (MemLoadState < 4) SelectProgressBar(static_cast<float>(++MemLoadState) * 0.25f);
}

Object* placeMap(const std::string& name) {
    const auto* map = CLoadAssetBundle::GetInstance().LoadMap(lower(name));
    if (!map) Log::warning("the battle runs without its map: there is no map \"{}\"", name);
    auto* placed = map ? &map->copy(World::root()) : nullptr;
    if (placed) placed->scale(map->scale());
    battle().MemMapObj = placed;
    return placed;
}

// A landmark belongs to the stage's name, so all difficulties of a stage share it.
void placeLandmark(Object& map, const std::string& stop, std::uint32_t stage, float size) {
    if (StageId::world(stage) <= 2)
        stage = StageId::of(StageId::world(stage), 0, StageId::partMap(stage), StageId::number(stage));
    const auto name = fmt::format("landmark_{}", stage);
    auto* landmark = Art::has(name) ? map.child("Center/" + stop + "/Landmark") : nullptr;
    if (!landmark) return;
    auto& art = *landmark->child("Art")->get<Picture>();
    art.name(name + art.name().substr(art.name().find('/')));
    landmark->scale(std::min(size, 1 - 1.6f * (1 - Define::BATTLE_CAM_BASE_SIZE)));  // wide screens show less sky
    landmark->show(true);
}

std::optional<Colour> lightOf(const Object& child) {
    std::vector<std::uint8_t> parts;
    for (const auto part : std::views::split(child.name(), ' ')) {
        const auto number = parseNumber<std::uint8_t>(std::string_view(part.begin(), part.end()));
        if (!number) return {};
        parts.push_back(*number);
    }
    if (parts.size() != 3) return {};
    return Colour{parts[0], parts[1], parts[2]};
}

void applyMapLight(const Object& map) {
    for (auto& child : map.children())
        if (const auto light = lightOf(*child)) {
            battle().MemAmbientLight = *light;
            return;
        }
}

CVersusIntro* Versus::window() const {
    auto* found = windows().find<CVersusIntro>(name);
    return found && found->MemOpen ? found : nullptr;
}
void Versus::open() const { windows().OpenWindow(name); }
bool Versus::hasOpened() const { return window() ? window()->IsEffectAni() : !windows().waiting(name); }
void Versus::close() const {
    if (window()) window()->StartEndAni();
}
bool Versus::hasClosed() const { return !window() || window()->IsEndEffectAni(); }
