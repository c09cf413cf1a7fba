#include "game/foundation/sound/Audio.h"

#include "game/foundation/saves/StoredSettings.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<AudioManager> kAudioManager;
const ComponentRegistration<AudioMusic> kAudioMusic;
}  // namespace

const std::string& RandomClipExcept(std::span<const std::string> clips, std::string_view lastClip) {
    const bool containsLast = clips.size() > 1 && std::ranges::count(clips, lastClip) > 0;
    const std::string& chosen = clips[size_t(World::Get().visualRandom.Range(0, int(clips.size()) - containsLast))];
    return chosen == lastClip ? clips.back() : chosen;
}

void GameSound::Describe(Type<GameSound>& type) {
    type.Fields<&GameSound::type, &GameSound::clips>();
    type.Field("volume", &GameSound::volumeMod);
    type.Fields<&GameSound::mute>();
}

void AudioManager::Describe(Type<AudioManager>& type) {
    type.Fields<&AudioManager::muteSounds>();
    type.Field("volume", &AudioManager::volumeMod);
    type.Fields<&AudioManager::playTimeout, &AudioManager::sounds>();
}

AudioManager* AudioManager::Instance() { return instance ? instance.Get() : World::Get().FindFirst<AudioManager>(); }

void AudioManager::Play(SoundType type, float volume) {
    if (AudioManager* audio = Instance()) audio->PlayRandomSoundOfType(type, true, volume);
}

void AudioManager::ToggleSoundSetting() {
    PlayClickSound();
    StoredSettings::ToggleSounds(!StoredSettings::Sounds());
    PlayClickSound();
}

void AudioManager::OnCreate() {
    instance = this;
    soundSource = GetObject().Get<SoundSource>();
    if (!soundSource) soundSource = &GetObject().Add<SoundSource>();
    areSoundsEnabled = StoredSettings::Sounds();
    for (const GameSound& sound : sounds) {
        if (!FindSound(sound.type)) continue;
        for (const std::string& clip : sound.clips) GetWorld().GetService<SoundSystem>().Preload(clip);
    }
}

void AudioManager::OnEnable() { StoredSettings::SoundSettingToggled.Subscribe<&AudioManager::ToggleSounds>(this); }
void AudioManager::OnDisable() { StoredSettings::SoundSettingToggled.Unsubscribe<&AudioManager::ToggleSounds>(this); }

const GameSound* AudioManager::FindSound(SoundType type) const {
    if (muteSounds || !areSoundsEnabled || type == SoundType::Unknown) return nullptr;
    const auto found = std::ranges::find(sounds, type, &GameSound::type);
    return found == sounds.end() || found->mute ? nullptr : &*found;
}

void AudioManager::PlayRandomSoundOfType(SoundType type, bool oneShot, float volume) {
    const double now = GetWorld().clock.RealTime();
    auto& [lastTime, lastClip] = lastPlaybackByType[type];
    if (now - lastTime < playTimeout) return;
    const GameSound* sound = FindSound(type);
    if (!sound) return;
    lastTime = now;
    if (sound->clips.empty()) return;
    lastClip = RandomClipExcept(sound->clips, lastClip);
    if (oneShot) {
        soundSource->PlayOneShot(lastClip, volume * volumeMod * sound->volumeMod);
    } else {
        soundSource->Play(lastClip);
    }
}

void AudioManager::Stop() {
    if (!muteSounds) soundSource->Stop();
}

bool AudioManager::IsPlaying() const { return soundSource && soundSource->IsPlaying(); }

// ---- Music ----

void AudioMusic::Describe(Type<AudioMusic>& type) {
    type.Fields<&AudioMusic::targetVolume, &AudioMusic::fadeInSpeed, &AudioMusic::fadeOutSpeed>();
}

void AudioMusic::OnCreate() {
    musicSource = GetObject().Get<SoundSource>();
    if (!musicSource) musicSource = &GetObject().Add<SoundSource>();
    musicSource->SetVolume(0);
    if (musicSource->clip.IsSet()) GetWorld().GetService<SoundSystem>().Preload(musicSource->clip.Address());
}

void AudioMusic::Update() {
    // Don't start the music before it has been decoded, because Play would block the game until then.
    const bool shouldStart = shouldPlay && !musicSource->IsPlaying() && musicSource->clip.IsSet();
    if (shouldStart && GetWorld().GetService<SoundSystem>().Preload(musicSource->clip.Address())) musicSource->Play();
    if (!IsFading()) return;
    const float step = DeltaTime() * (shouldPlay ? fadeInSpeed : -fadeOutSpeed);
    musicSource->SetVolume(std::clamp(musicSource->Volume() + step, 0.0f, targetVolume));
    if (!shouldPlay && !IsFading()) musicSource->Stop();
}

}  // namespace Corvane::KeldarFootball
