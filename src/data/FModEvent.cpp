#include "data/FModEvent.h"

#include <map>

#include "core/RandomDraws.h"
#include "data/FmodSoundManager.h"
#include "data/SoundMaker.h"
#include "engine/Files.h"
#include "lib/Workers.h"

namespace {
constexpr std::string_view eventStart = "event:/", snapshotStart = "snapshot:/";

AudioClipPtr LoadOrMake(const std::string& path, int take) {
    if (path.starts_with(snapshotStart)) return std::make_shared<AudioClip>(AudioClip{path, std::vector<std::int16_t>(Audio::Rate * 2)});
    for (const char* ending : {".ogg", ".wav"})
        if (const auto file = Files::ReadContent("sound/" + path.substr(eventStart.size()) + ending))
            if (AudioClipPtr clip = Audio::Read(*file, path)) return clip;
    if (!IsLooping(path)) return std::make_shared<AudioClip>(MakeSound(path, take));
    return std::make_shared<AudioClip>(AudioClip{path, {}, Workers::Begin([path] { return std::move(MakeSound(path).samples); })});  // long: no frame waits for it
}
}  // namespace

// Effects stay in memory once they were heard. Music is long: it goes when another was made and nobody plays it any more.
struct SoundDescription {
    std::string path;
    AudioSource::Use use;
    bool kept = true;
    std::vector<AudioClipPtr> takes = {nullptr};  // of an effect
    int last = -1;                                // the take that was heard last, and when
    double began = -1;
    std::weak_ptr<const AudioClip> music;

    AudioClipPtr Clip(int take = 0) {
        AudioClipPtr clip = kept ? takes[take] : music.lock();
        if (!clip) clip = LoadOrMake(path, take);
        static AudioClipPtr latest;
        if (!kept) music = latest = clip;
        else takes[take] = clip;
        return clip;
    }
    // Of many at once each is the next take, so that a pile of coins runs up a scale; else another one than the last time. Nothing for one
    // that would only make the same moment louder.
    AudioClipPtr Next() {
        constexpr double same = 0.045, together = 0.3;
        constexpr int usual = 4;
        const int count = static_cast<int>(takes.size());
        if (!kept || use.looping) return Clip();
        const double passed = Audio::Clock() - began;
        if (began >= 0 && passed >= 0 && passed < same) return nullptr;
        if (count > 1) {
            if (began >= 0 && passed >= 0 && passed < together) last = std::min(last + 1, count - 1);
            else last = CommonUtils::GetRandomIndex(std::min(count, usual), last);
        }
        began = Audio::Clock();
        return Clip(std::max(last, 0));
    }
};

bool FModEvent::Init() {
    static std::map<std::string, SoundDescription> descriptions;
    const bool snapshot = Name.starts_with(snapshotStart);
    if (!snapshot && !(Name.starts_with(eventStart) && Files::PlainPath(Name.substr(eventStart.size())))) return false;
    const auto [found, isNew] = descriptions.try_emplace(Name);
    _desc = &found->second;
    if (!isNew) return true;
    AudioGroup &music = Audio::Group(FmodSoundManager::BgmVcaPath), &effects = Audio::Group(FmodSoundManager::SfxVcaPath);
    _desc->path = Name;
    if (snapshot) {
        _desc->use = {nullptr, true, &music};
    } else {
        _desc->kept = !IsMusic(Name);
        _desc->use = {_desc->kept ? &effects : &music, IsLooping(Name), nullptr};
        _desc->takes.resize(static_cast<std::size_t>(TakesOf(Name)));
    }
    return true;
}

AudioSourcePtr FModEvent::CreateInst() const {
    const AudioClipPtr clip = _desc ? _desc->Next() : nullptr;
    return clip ? AudioSource::Create(clip, _desc->use) : nullptr;
}
AudioSourcePtr FModEvent::PlaySound() const {
    AudioSourcePtr instance = CreateInst();
    if (instance) instance->Play();
    return instance;
}
bool FModEvent::PlayOneshot() const { return PlaySound() != nullptr; }
float FModEvent::GetSoundSize() const { return _desc ? static_cast<float>(_desc->Clip()->Length()) : 0; }

void FModExtensions::StopThenRelease(AudioSourcePtr& instance, bool cut) {
    if (instance) instance->Stop(cut ? 0 : fadeOut);
    instance = nullptr;
}
