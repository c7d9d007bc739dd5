#include "battle/hud/overlay.h"

#include "app/asset_bundle.h"
#include "app/define.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_manager.h"
#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "ui/window_manager.h"

using Common::eMapType;

namespace {
constexpr int overlayCamera = 7;

Ref<Label> labelOf(Object& object, std::string_view path) { return Ref<Object>(object.child(path)); }

Colour colourOf(Show::Number kind) {
    switch (kind) {
        using enum Show::Number;
        case damage: return Colour::hex(0xF4F2EC);
        case heal: return Colour::hex(0x9BF07C);
        case evaded: return Colour::hex(0xCBD2F0);
        case shield: return Colour::hex(0x8FC7FF);
        default: return Colour::hex(0xFF6B57);
    }
}

// Returns how far a number rises, in halves of the canvas's height.
float riseOfNumbers() {
    if (battle().is(eMapType::Raid)) return 0.25f;
    const auto* camera = battle().isSiege() ? nullptr : director().MemCamChr.get();
    return camera && camera->size > 0 ? 0.5f * Define::BATTLE_CAM_ZOOM / camera->size : 0.5f;
}
}

// Updates all places after the figures and the cameras have moved.
class CBattleUIManager::Follower : public Component {
    void lateUpdate() override { GetInst().follow(); }
};

Object& CBattleUIManager::ensureRoot() {
    if (!root && (root = INGUIWinMgr::GetAnchorObject("battlehptop", overlayCamera))) {
        MemUICam = Camera::of(*root);
        root->add<Follower>();
    }
    return *root;
}

Object& CBattleUIManager::make(const char* layout, const Ref<Object>& parent) {
    ensureRoot();
    return *Ref<Object>(spawnEffect(CLoadAssetBundle::GetInstance().LoadUI(layout), *parent));
}

void CBattleUIManager::showTopBar(bool on) {
    ensureRoot();
    MemHpBarTop->show(on);
}

void CBattleUIManager::Update() {
    if (!root) return;
    gauges.remove_if([](auto& gauge) { return !gauge || (!gauge.owner && (gauge.object().destroy(), true)); });
    for (auto& gauge : gauges) gauge.Update();
    for (auto* labels : {&numbers, &blows, &words}) std::erase_if(*labels, [](auto& label) { return !label.Update(); });
}

void CBattleUIManager::Release() {
    root->destroy();
    gauges.clear();
    numbers.clear();
    blows.clear();
    words.clear();
    MemBuffUIEfcList.clear();
}

// From the field to the canvas

// Returns the main camera, or a fighter's close-up that replaces it.
Camera* CBattleUIManager::activeCamera() {
    auto* main = director().MemCamChr.get();
    if (main && main->object().visible()) return main;
    for (auto* one : battle().MemCharData)
        if (const auto* holder = CBattleChr::of(*one).MemEfcAniCam.get(); holder && holder->visible())
            if (auto* closeUp = holder->find<Camera>()) return closeUp;
    return main;
}

FieldView CBattleUIManager::view() {
    const auto* camera = activeCamera();
    if (!camera || !root || !MemUICam) return {};
    const auto fromScreen = glm::inverse(MemUICam->view() * root->world());
    return {fromScreen * camera->view(), glm::abs(vec2(fromScreen * glm::vec4(Screen::size(), 0, 1)))};
}

void CBattleUIManager::follow() {
    const auto toCanvas = view();
    for (auto& gauge : gauges)
        if (const auto* point = gauge.MemDummy.get()) {
            const auto& figure = gauge.owner->object();
            gauge.show(figure.visible() && figure.alpha() > 0);
            const vec3 place(toCanvas(point->worldPlace() + gauge.MemAddPos), 0);
            if (place != gauge.object().place()) gauge.object().place(place);
        }
    separateColumns(numbers, toCanvas);
    arrange(numbers, toCanvas);
    for (auto& blow : blows) {
        blow.follow(toCanvas);
        blow.label->place(blow.place.x, blow.place.y);
    }
    arrange(words, toCanvas);
    for (auto& word : words) {  // a buff's name is hidden while a number covers it
        const auto covers = [&](auto& number) { return number.isShown() && number.covers(word); };
        if (word.MemIndex >= 0) word.label->alpha(std::ranges::any_of(numbers, covers) ? 0.f : 1.f);
    }
}

// Gauges

void CBattleUIManager::CreateHP(CBattleChr& chr) {
    const bool ally = chr.team() == Common::Ally, raid = battle().is(eMapType::Raid);
    if (raid && !ally) return;
    Delete(chr);
    auto& gauge = make("battlehp", gaugeLayer);
    gauge.scale(!raid && !battle().isSiege() ? 0.8f : ally ? 0.7f : 0.55f);
    gauges.emplace_back(gauge, chr, ally ? "GaugeBack/HP_Fromt_0" : "GaugeBack/HP_Fromt_1", vec3(0, -0.05f, 0));
}

void CBattleUIManager::CreateWeaponHp(CBattleChr& weapon) {
    auto& gauge = make("weaponhp", weaponLayer);
    gauge.scale({0.8f, 1, 0.8f});
    gauges.emplace_back(gauge, weapon, "hp/fromt", vec3(0));
}

void CBattleUIManager::Delete(const CBattleChr& chr) {
    gauges.remove_if([&](auto& gauge) { return gauge.owner.get() == &chr && (gauge.object().destroy(), true); });
}

// Numbers and words

// Blows in quick succession add up to one number. Each of them also flies off beside it.
void CBattleUIManager::CreateDamage(CBattleChr& chr, Show::Number kind, int amount, float delay) {
    constexpr float sumSeconds = 0.35f;
    if (amount == static_cast<int>(TargetInfo::noDamage)) return;
    auto& point = chr.dummy("Dummy_ID");
    const auto withoutCritical = [](auto one) { return one == Show::Number::critical ? Show::Number::damage : one; };
    const auto sum = std::ranges::find_if(numbers, [&](auto& one) {
        return one.MemDummy.get() == &point && one.isShown() && one.age < sumSeconds && delay <= 0 &&
               withoutCritical(one.kind) == withoutCritical(kind);
    });
    if (sum != numbers.end()) {
        if (kind != Show::Number::evaded) CreateBlow(*sum, amount, colourOf(kind));
        return write(*sum, kind, sum->amount + std::abs(amount));
    }

    auto& number = make("effectprintlabel", numberLayer);
    number.show(delay <= 0);
    const auto column = std::ranges::find(numbers, &point, [](auto& other) { return other.MemDummy.get(); });
    numbers.insert(numbers.begin(), {.label = &number,
                                     .MemDummy = &point,
                                     .below = 0.1f,
                                     .offset = column == numbers.end() ? vec2(0) : column->offset,
                                     .rise = 360 * riseOfNumbers(),
                                     .age = -delay});
    write(numbers.front(), kind, std::abs(amount));
}

void CBattleUIManager::write(CBattlePlaneControler& number, Show::Number kind, int amount) {
    constexpr int miss = 95751;
    const bool critical = kind == Show::Number::critical || number.kind == Show::Number::critical;
    number.kind = critical ? Show::Number::critical : kind;
    number.amount = amount;
    number.age = std::min(number.age, 0.f);

    auto& pop = *Ref<Object>(number.label->child("Pop"));
    const auto digits = labelOf(pop, "Digits");
    digits->text(kind == Show::Number::evaded ? GetString(miss) : grouped(amount));
    digits->tint(colourOf(number.kind));
    labelOf(pop, "Critical")->show(critical);
    if (auto* motion = pop.get<Motion>()) {
        motion->rewind();
        motion->forward();
    }

    // All digits have the same width, so the text needn't be measured.
    const float scale = (critical ? 1 : 0.8f) * (battle().isSiege() ? 0.8f : 1), letters = digits->fontSize();
    number.label->scale(scale);
    number.size = {0.6f * letters * static_cast<float>(digits->text().size()), 0.9f * letters};
    if (critical) {
        number.size = {std::max(number.size.x, 100.f), number.size.y + 38};
        pop.place(0, -15);
    }
    number.size *= scale;
}

void CBattleUIManager::CreateBlow(CBattlePlaneControler& sum, int amount, Colour colour) {
    auto& blow = make("effectprintblow", numberLayer);
    const auto digits = labelOf(blow, "Digits");
    digits->text(grouped(std::abs(amount)));
    digits->tint(colour);
    const float side = ++sum.MemIndex % 2 ? -1 : 1;
    blows.push_back({.label = &blow,
                     .MemDummy = sum.MemDummy,
                     .below = 0.1f,
                     .offset = sum.offset + vec2(side * (sum.size.x / 2 + 24), 0),
                     .rise = 110,
                     .lifetime = 0.42f,
                     .fadeTime = 0.15f});
}

void CBattleUIManager::CreateBuffName(CBattleChr& chr, std::string_view name, Show::Name style, float delay) {
    using enum Show::Name;
    constexpr int rows = 5;
    auto* point = &chr.dummy("Dummy_ID");
    // A name that is still shown isn't repeated. In a siege, each missile of a volley may renew the same buff.
    const auto isSameName = [&](auto& word) {
        return word.MemDummy.get() == point && word.MemIndex >= 0 && labelOf(*word.label, "Label")->text() == name;
    };
    if (std::ranges::any_of(words, isSameName)) return;

    auto& made = make(style == debuff    ? "gui_debuffname"
                      : style == passive ? "gui_pasbuffname"
                                         : "gui_buffname",
                      wordLayer);
    const auto label = labelOf(made, "Label");
    label->text(name);
    if (style == weakPoint || style == notice) label->fontSize(34);
    if (style == notice) label->tint(Colour::hex(0xFFC000));

    int row = 0;
    const auto takesRow = [&](auto& word) { return word.MemDummy.get() == point && word.MemIndex == row; };
    while (row < rows && std::ranges::any_of(words, takesRow)) ++row;
    words.push_back({.label = &made,
                     .MemDummy = point,
                     .below = 0.28f,
                     .offset = {0, 48 * row},
                     .size = {label->textSize().x + 8, label->fontSize() + 4},
                     .lifetime = style == weakPoint ? 4.f : 3.f,
                     .fadeTime = 0.3f,
                     .MemIndex = row,
                     .age = -delay});
    made.show(delay <= 0);
}

// Adds a plate that is as wide as its text.
CBattlePlaneControler& CBattleUIManager::addPlate(CBattleChr& chr, const char* layout, std::string_view text) {
    auto& made = make(layout, wordLayer);
    const auto label = labelOf(made, "board/name");
    label->text(text);
    auto& plate = *Ref<Object>(made.child("board"));
    plate.size(std::max(label->textSize().x, 20.f) + 48, plate.size().y);
    words.push_back({.label = &made, .MemDummy = &chr.dummy("Dummy_ID"), .offset = {0, 64}, .size = plate.size()});
    return words.back();
}

void CBattleUIManager::CreateSkillBoard(CBattleChr& chr, std::string_view skill) {
    const bool enemy = chr.team() == Common::Enemy;
    auto& made = addPlate(chr, enemy ? "skillboard2" : "skillboard", fmt::format("{}!!", skill));
    made.offset.x = enemy ? -40 : 0;
    made.lifetime = 1.33f;
    made.fadeTime = 0.19f;
}

void CBattleUIManager::CreateCountAttack(CBattleChr& chr) {
    auto& made = addPlate(chr, chr.team() == Common::Ally ? "countattack2" : "countattack", GetString(1372));
    made.lifetime = 2.5f;
    made.fadeTime = 0.2f;
}

// A second effect stands beside the first, and both lean outwards.
bool CBattleUIManager::CreateUIEffect(CBattleChr& chr, std::string_view name) {
    const auto* effect = name.empty() ? nullptr : Assets::builtin<Object>(fmt::format("Effect/05. ui/{}", name));
    if (!effect) return false;
    ensureRoot();
    Define::BuffViewTime = 3.5f;
    auto* made = spawnEffect(effect, *MemHpBarTop, Define::BuffViewTime);
    const vec2 place = view()(chr.dummy("Dummy_ID").worldPlace() + vec3(0, 0.1f, 0));
    const auto lean = [&](Object& one, float side) {
        one.place(place.x + 30 * side, place.y);
        one.turn(-15 * side);
    };
    if (auto& first = MemBuffUIEfcList[chr.MemPkID]) {
        lean(*first, -1);
        lean(*made, 1);
    } else
        lean(*(first = made), 0);
    return true;
}

// A skill's targets

void CBattleUIManager::SetSkillTile(CBattleChr& chr, int slot) {
    CloseSkillTile();
    const auto& plan = chr.MemTargeting[slot + 1];
    if (plan.Target.empty() || battle().atTheGate()) return;
    FieldLayout::current().CreateTargeting(plan.Select, plan.Area, plan.Target[0]->team());
}

void CBattleUIManager::CloseSkillTile() { FieldLayout::current().DelTargeting(); }
