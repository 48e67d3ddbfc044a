#include "data/FModEvent.h"

#include <map>

#include "data/FmodSoundManager.h"
#include "data/SoundMaker.h"
#include "engine/Files.h"
#include "lib/Workers.h"

namespace {
constexpr std::string_view eventStart = "event:/", snapshotStart = "snapshot:/";

AudioClipPtr LoadOrMake(const std::string& path) {
    if (path.starts_with(snapshotStart)) return std::make_shared<AudioClip>(AudioClip{path, std::vector<std::int16_t>(Audio::Rate * 2)});
    const std::string file = Files::Content() + "sound/" + path.substr(eventStart.size());
    for (const char* ending : {".ogg", ".wav"})
        if (Files::Exists(file + ending))
            if (AudioClipPtr clip = Audio::Load(file + ending, path)) return clip;
    if (!IsMusic(path)) return std::make_shared<AudioClip>(MakeSound(path));
    return std::make_shared<AudioClip>(AudioClip{path, {}, Workers::Begin([path] { return std::move(MakeSound(path).samples); })});
}
}  // namespace

// Effects stay in memory once they were heard. Music is long: it goes when another was made and nobody plays it any more.
struct SoundDescription {
    std::string path;
    AudioSource::Use use;
    bool kept = true;
    AudioClipPtr effect;
    std::weak_ptr<const AudioClip> music;

    AudioClipPtr Clip() {
        AudioClipPtr clip = kept ? effect : music.lock();
        if (!clip) clip = LoadOrMake(path);
        static AudioClipPtr latest;
        if (!kept) music = latest = clip;
        else effect = clip;
        return clip;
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
    }
    return true;
}

AudioSourcePtr FModEvent::CreateInst() const { return _desc ? AudioSource::Create(_desc->Clip(), _desc->use) : nullptr; }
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
