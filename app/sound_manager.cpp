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
std::shared_ptr<const SoundClip> builtinSound(const std::string& name) {
    auto* bundle = Assets::builtin();
    return bundle ? bundle->share<SoundClip>("Sound/" + name) : nullptr;
}
const CSoundData* soundData(std::uint32_t code) { return tables().MemSoundData.find(code); }

// A sound that is heard again and again would be monotonous, so it can have three recordings that take turns:
// "hit_blade", "hit_blade 2" and "hit_blade 3". Returns null for the first one, or if there are no others.
std::shared_ptr<const SoundClip> alternateTake(std::uint32_t code) {
    static std::map<std::uint32_t, int> playCounts;
    return builtinSound(
        fmt::format("Uisound/{} {}", soundData(code)->SoundName.localized(), playCounts[code]++ % 3 + 1));
}

// The fanfares for victory and defeat are in other musical keys than the background music, and some victories play two.
// The music is quiet until they end, then returns to its volume within a second, unless other music has started.
bool isFanfare(std::uint32_t code) { return code == 60 || code == 6007 || code == 6003; }
float fanfareSecs = 0;  // seconds until the last fanfare ends
Routine lowerMusic(Ref<Source> music) {
    const float usual = music->volume();
    float now = usual / 5;
    music->volume(now);
    for (; fanfareSecs > 0; fanfareSecs -= Clock::realDt()) co_await nextFrame();
    for (; music && music->volume() == now && now < usual; co_await nextFrame())
        music->volume(now = std::min(now + usual * Clock::realDt(), usual));
}
void lowerMusicFor(Source& music, float seconds) {
    static Running lowering;
    fanfareSecs = std::max(fanfareSecs, seconds);
    if (lowering.done()) lowering = music.object().start(lowerMusic(&music));
}
}

// All sources are below "SoundManager", which survives scene changes.
Source& FModManager::ensureSource(Ref<Source>& source, const std::string& name) {
    if (!source) {
        auto* manager = World::find("SoundManager");
        auto& object = (manager ? *manager : World::create("SoundManager")).create(name);
        object.keepAcrossScenes();
        source = &object.add<Source>();
    }
    return *source;
}

Source* FModManager::findIdleSource() {
    for (auto& source : MemCreatedEffSound)
        if (auto& free = ensureSource(source, "Sound"); !free.playing()) return &free;
    return nullptr;
}

void FModManager::PlaySoundBgm(const std::string& name, float volume) {
    auto& music = ensureSource(MemBGM, name);
    music.play(CLoadSoundFile::GetInst().Load(name, "Sound"), volume, true);
    if (!m_BGMOption) music.stop();
}

void FModManager::BGMOption(bool on) {
    m_BGMOption = on;
    if (MemBGM) on ? MemBGM->play() : MemBGM->stop();
}

bool FModManager::PlaySoundEffect(std::uint32_t code) {
    if (!m_EffectOption) return false;
    if (soundData(code))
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
    if (soundData(code))
        play(code);
    else
        Log::error("############# Not Exsist UI Sound Eecel Data : {}: the sound table has no such code", code);
    return true;
}

void FModManager::click() {
    if (MemPrevKeyTime != Clock::realNow()) PlaySoundUI(Define::BtnClickSound);
}

// The sound of a blow that hits six soldiers at once is played once: six copies would only be distorted.
void FModManager::play(std::uint32_t code) {
    constexpr double minInterval = 0.05;  // seconds: missiles arrive a frame or two apart
    auto& last = MemLastHeard.try_emplace(code, -1).first->second;
    const double now = Clock::realNow();
    if (now - last < minInterval) return;
    const auto clip = LoadEffectSoundSet(code);
    auto* source = clip ? findIdleSource() : nullptr;
    if (!source) return;
    const auto alternate = alternateTake(code);
    source->play(alternate ? alternate : clip, soundData(code)->SoundVolume);
    last = now;
    if (isFanfare(code) && MemBGM) lowerMusicFor(*MemBGM, clip->secs());
}

// Returns the clip of a sound, and keeps it until the scene ends. A missing one is looked for again next time.
FModManager::Clip FModManager::LoadEffectSoundSet(std::uint32_t code) {
    if (!soundData(code)) return {};
    auto& clip = MemSoundDictionary[code];
    const std::string name(soundData(code)->SoundName.localized());
    if (!clip && soundData(code)->SoundType == 1 && name != "null")
        clip = CLoadSoundFile::GetInst().Load(name, "Sound");
    if (!clip && soundData(code)->SoundType == 2) clip = builtinSound("Uisound/" + name);
    return clip;
}

void FModManager::PlaySndName(const std::string& name) {
    auto& clip = MemPathSound[name];
    if (!clip) clip = builtinSound("Down/" + name);
    if (auto* source = clip ? findIdleSource() : nullptr) source->play(clip, source->volume());
}

void FModManager::Release() {
    for (auto& source : MemCreatedEffSound)
        if (source) source->play(nullptr);
    MemSoundDictionary.clear();
}
