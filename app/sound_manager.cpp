#include "app/sound_manager.h"

#include <fmt/core.h>

#include "app/define.h"
#include "app/log_files.h"
#include "app/loose_files.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"

namespace {
std::shared_ptr<const SoundClip> builtin(const std::string& name) {
    auto* bundle = Assets::builtin();
    return bundle ? bundle->share<SoundClip>("Sound/" + name) : nullptr;
}
const CSoundData* record(std::uint32_t code) { return tables().MemSoundData.find(code); }

// A sound that is heard again and again would be monotonous, so it can have three recordings that take turns:
// "hit_blade", "hit_blade 2" and "hit_blade 3". Returns null for the first one, or if there are no others.
std::shared_ptr<const SoundClip> otherTake(std::uint32_t code) {
    static std::map<std::uint32_t, int> times;
    return builtin(fmt::format("Uisound/{} {}", record(code)->SoundName.now(), times[code]++ % 3 + 1));
}

// The fanfares for victory and defeat are in other musical keys than the background music, and some victories play two.
// The music is quiet until they end, then returns to its volume within a second, unless other music has started.
bool isCall(std::uint32_t code) { return code == 60 || code == 6007 || code == 6003; }
float calling = 0;  // seconds until the last fanfare ends
Routine stepBack(Ref<Source> music) {
    const float usual = music->volume();
    float now = usual / 5;
    music->volume(now);
    for (; calling > 0; calling -= Clock::realDt()) co_await nextFrame();
    for (; music && music->volume() == now && now < usual; co_await nextFrame())
        music->volume(now = std::min(now + usual * Clock::realDt(), usual));
}
void call(Source& music, float seconds) {
    static Running back;
    calling = std::max(calling, seconds);
    if (back.done()) back = music.object().start(stepBack(&music));
}
}

// All sources are below "SoundManager", which survives scene changes.
Source& FModManager::made(Ref<Source>& source, const std::string& name) {
    if (!source) {
        auto* manager = World::find("SoundManager");
        auto& object = (manager ? *manager : World::create("SoundManager")).create(name);
        object.keep();
        source = &object.add<Source>();
    }
    return *source;
}

Source* FModManager::idle() {
    for (auto& source : MemCreatedEffSound)
        if (auto& free = made(source, "Sound"); !free.playing()) return &free;
    return nullptr;
}

void FModManager::PlaySoundBgm(const std::string& name, float volume) {
    auto& music = made(MemBGM, name);
    music.play(CLoadSoundFile::GetInst().Load(name, "Sound"), volume, true);
    if (!m_BGMOption) music.stop();
}

void FModManager::BGMOption(bool on) {
    m_BGMOption = on;
    if (MemBGM) on ? MemBGM->play() : MemBGM->stop();
}

bool FModManager::PlaySoundEffect(std::uint32_t code) {
    if (!m_EffectOption) return false;
    if (record(code))
        play(code);
    else
        CLog::LogA("Not PlaySoundEffect = " + std::to_string(code));
    return true;
}

bool FModManager::PlaySoundUI(std::uint32_t code) {
    const bool again = code == MemPrevKey && Clock::realNow() - MemPrevKeyTime < 0.1;
    if (again) return false;
    MemPrevKey = code;
    MemPrevKeyTime = Clock::realNow();
    if (!m_EffectOption) return false;
    if (record(code))
        play(code);
    else
        Log::error("############# Not Exsist UI Sound Eecel Data : {}", code);
    return true;
}

void FModManager::click() {
    if (MemPrevKeyTime != Clock::realNow()) PlaySoundUI(Define::BtnClickSound);
}

// The sound of a blow that hits six soldiers at once is played once: six copies would only be distorted.
void FModManager::play(std::uint32_t code) {
    constexpr double together = 0.05;  // seconds: missiles arrive a frame or two apart
    auto& last = MemLastHeard.try_emplace(code, -1).first->second;
    const double now = Clock::realNow();
    if (now - last < together) return;
    const auto clip = LoadEffectSoundSet(code);
    auto* source = clip ? idle() : nullptr;
    if (!source) return;
    const auto other = otherTake(code);
    source->play(other ? other : clip, record(code)->SoundVolume);
    last = now;
    if (isCall(code) && MemBGM) call(*MemBGM, clip->secs());
}

// Returns the clip of a sound, and keeps it until the scene ends. A missing one is looked for again next time.
FModManager::Clip FModManager::LoadEffectSoundSet(std::uint32_t code) {
    if (!record(code)) return {};
    auto& clip = MemSoundDictionary[code];
    const std::string name(record(code)->SoundName.now());
    if (!clip && record(code)->SoundType == 1 && name != "null") clip = CLoadSoundFile::GetInst().Load(name, "Sound");
    if (!clip && record(code)->SoundType == 2) clip = builtin("Uisound/" + name);
    return clip;
}

void FModManager::PlaySndName(const std::string& name) {
    auto& clip = MemPathSound[name];
    if (!clip) clip = builtin("Down/" + name);
    if (auto* source = clip ? idle() : nullptr) source->play(clip, source->volume());
}

void FModManager::Release() {
    for (auto& source : MemCreatedEffSound)
        if (source) source->play(nullptr);
    MemSoundDictionary.clear();
}
