#include "engine/sound/Sound.h"

#include <limits>

#include "engine/base/Log.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<SoundSource> kSoundSource;
}

// ---- SoundSource ----

void SoundSource::Describe(Type<SoundSource>& type) {
    type.Fields<&SoundSource::clip, &SoundSource::playsAtStart, &SoundSource::loops>();
    type.Field("volume", &SoundSource::Volume, &SoundSource::SetVolume);
    type.Action("Play", static_cast<void (SoundSource::*)()>(&SoundSource::Play));
    type.Action("Stop", &SoundSource::Stop);
}

void SoundSource::OnCreate() {
    if (clip.IsSet()) GetWorld().GetService<SoundSystem>().Preload(clip.Address());
}

void SoundSource::OnStart() {
    if (playsAtStart) Play();
}

void SoundSource::Play() {
    StopVoices([](const Voice& voice) { return !voice.isOneShot; });
    if (clip.IsSet()) PlayClip(clip.Address(), 1, false);
}

void SoundSource::Play(std::string_view address) {
    clip = Asset<SoundClip>(std::string(address));
    Play();
}

void SoundSource::PlayOneShot(std::string_view address, float relativeVolume) {
    PlayClip(address, relativeVolume, true);
}

void SoundSource::PlayClip(std::string_view address, float relativeVolume, bool isOneShot) {
    SoundSystem& sounds = GetWorld().GetService<SoundSystem>();
    const auto soundClip = IsActive() ? sounds.GetClip(address) : nullptr;
    if (!soundClip) return;
    std::erase_if(voices, [&](const Voice& voice) { return voice.endTime <= sounds.ClockTime(); });
    const bool isLoop = loops && !isOneShot;
    const int voiceId = sounds.Device() ? sounds.Device()->Play(soundClip, volume * relativeVolume, isLoop) : 0;
    const double endTime =
        isLoop ? std::numeric_limits<double>::infinity() : sounds.ClockTime() + soundClip->Duration();
    voices.push_back({voiceId, endTime, relativeVolume, isOneShot});
}

template <class Predicate>
void SoundSource::StopVoices(Predicate shouldStop) {
    SoundDevice* const device = GetWorld().GetService<SoundSystem>().Device();
    std::erase_if(voices, [&](const Voice& voice) {
        if (!shouldStop(voice)) return false;
        if (device) device->Stop(voice.id);
        return true;
    });
}

void SoundSource::Stop() {
    StopVoices([](const Voice&) { return true; });
}

void SoundSource::SetVolume(float newVolume) {
    volume = newVolume;
    if (voices.empty()) return;
    SoundDevice* const device = GetWorld().GetService<SoundSystem>().Device();
    for (const Voice& voice : voices) {
        if (device) device->SetVolume(voice.id, volume * voice.relativeVolume);
    }
}

bool SoundSource::IsPlaying() const {
    if (voices.empty()) return false;
    const double now = GetWorld().GetService<SoundSystem>().ClockTime();
    return std::ranges::any_of(voices, [now](const Voice& voice) { return voice.endTime > now; });
}

// ---- SoundSystem ----

SoundSystem::SoundSystem(World& world) : world(world) {
    world.AddCallback(Phase::Input, [this] {
        if (!isPaused && !this->world.IsPaused()) clockTime += Clock::kFrameTime;
    });
    world.pauseChanged.Subscribe(this, [this](bool) { SetPaused(isPaused); });
}

void SoundSystem::SetPaused(bool value) {
    isPaused = value;
    if (device) device->SetPaused(isPaused || world.IsPaused());
}

SoundSystem::ClipEntry& SoundSystem::FindOrLoadClip(std::string_view address) {
    if (const auto entry = clips.find(address); entry != clips.end()) return entry->second;
    const std::string name(address);
    ClipEntry& entry = clips[name];
    entry.clip = std::make_shared<std::shared_ptr<const SoundClip>>();
    auto& content = world.GetService<Content>();
    using Kind = AssetLoader<SoundClip>;
    if (auto decode = device ? Kind::CreateFactory(content, name) : Kind::CreateDurationFactory(content, name)) {
        const auto work = [clip = entry.clip, decode = std::move(decode)]() -> Task<> { *clip = co_await decode(); };
        entry.decodeJob = world.threadPool.Submit(work, true);
    } else {
        Log::Error("there is no sound \"" + name + "\"");
    }
    return entry;
}

bool SoundSystem::Preload(std::string_view address) {
    const ClipEntry& entry = FindOrLoadClip(address);
    return !entry.decodeJob || world.framesWaitForWorkers || world.threadPool.IsDone(*entry.decodeJob);
}

std::shared_ptr<const SoundClip> SoundSystem::GetClip(std::string_view address) {
    ClipEntry& entry = FindOrLoadClip(address);
    if (const auto job = std::exchange(entry.decodeJob, nullptr)) {
        world.threadPool.Finish(*job);
        if (!*entry.clip) Log::Error("the sound \"" + std::string(address) + "\" cannot be read");
    }
    return *entry.clip;
}

}  // namespace Corvane::Engine
