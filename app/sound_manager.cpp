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

// What strikes again and again would rattle if it were always the same: "hit_blade", "hit_blade 2" and "hit_blade 3"
// take turns. Null: it's the first one's, or there is only one.
std::shared_ptr<const SoundClip> otherTake(std::uint32_t code) {
    static std::map<std::uint32_t, int> times;
    return builtin(fmt::format("Uisound/{} {}", record(code)->SoundName.now(), times[code]++ % 3 + 1));
}

// Victory and defeat are called in keys of their own, and some victories twice. Until that is over, the music steps
// back; then it comes again within a second, unless other music has begun.
bool isCall(std::uint32_t code) { return code == 60 || code == 6007 || code == 6003; }
float calling = 0;  // for so many seconds yet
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

// Sources stand below "SoundManager", which no scene change touches.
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

// What reaches six soldiers at once is heard once: six times as loud, it would only be distorted.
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

// The clip of a sound, kept until the scene ends; a missing one is looked for again next time.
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
