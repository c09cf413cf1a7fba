#include "game/debug/KickaboutSounds.h"

#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<KickaboutSounds> kRegistered;

void Play(SoundType sound) {
    if (AudioManager* audio = AudioManager::Instance()) audio->PlayRandomSoundOfType(sound, true);
}

}  // namespace

void KickaboutSounds::Describe(Type<KickaboutSounds>& type) {
    type.Field("match", &KickaboutSounds::match);
    type.Field("crowd", &KickaboutSounds::crowd);
}

void KickaboutSounds::OnStart() {
    match->Stopped.Subscribe<&KickaboutSounds::OnStopped>(this);
    match->Scored.Subscribe<&KickaboutSounds::OnScored>(this);
    StoredSettings::SoundSettingToggled.Subscribe<&KickaboutSounds::ToggleCrowd>(this);
    ToggleCrowd(StoredSettings::Sounds());
}

void KickaboutSounds::OnDisable() {
    StoredSettings::SoundSettingToggled.Unsubscribe<&KickaboutSounds::ToggleCrowd>(this);
    if (!match) return;
    match->Stopped.Unsubscribe<&KickaboutSounds::OnStopped>(this);
    match->Scored.Unsubscribe<&KickaboutSounds::OnScored>(this);
}

void KickaboutSounds::OnStopped(Restart, Team&) { Play(SoundType::WhistleShort); }
void KickaboutSounds::OnScored(Team&) { Play(SoundType::GoalCheer); }

void KickaboutSounds::ToggleCrowd(bool on) {
    if (on) {
        crowd->Play();
    } else {
        crowd->Stop();
    }
}

}  // namespace Corvane::KeldarFootball
