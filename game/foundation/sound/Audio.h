#pragma once

#include "engine/sound/Sound.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class SoundType {
    Unknown,  ///< never played
    Kick,
    GoalCheer,
    OpenTopLeftMenu,
    CloseTopLeftMenu,
    BackButton,
    ButtonClick,
    PlayClick,
    TrophyRoom,
    RewardStart,
    RewardTap,
    RewardEnd,
    WhistleShort,
    WhistleShortLong,
    RewardStart2,
    RewardStart3,
    TrophyComplete,
    LevelUpArrows,
    LevelUpShield,
    CareerXpProgress,
    PratciseCheckpoint,
    CareerOpenNode,
    PratciseSuccess,
    PratciseCheckpointFail,
    CupFinished,
    AchievementClaim,
};

struct GameSound {
    static void Describe(Type<GameSound>& type);
    SoundType type = SoundType::Unknown;
    std::vector<std::string> clips;
    float volumeMod = 1;
    bool mute = false;
};

/// A random clip that differs from `lastClip`, unless there is only one.
const std::string& RandomClipExcept(std::span<const std::string> clips, std::string_view lastClip);

/// Plays sound effects by type, and limits how often each type is played.
class AudioManager : public Component {
public:
    static void Describe(Type<AudioManager>& type);
    /// The most recently created AudioManager, or nullptr if the loaded scenes contain none.
    static AudioManager* Instance();
    /// Plays a sound effect. Does nothing if there is no AudioManager.
    static void Play(SoundType type, float volume = 1);
    static void PlayClickSound() { Play(SoundType::ButtonClick); }
    /// Toggles the player's sound setting. Plays a button click both before and after the change, so that the player
    /// hears one in either case.
    static void ToggleSoundSetting();

    /// Plays a random clip of this type. If `oneShot` is true, the clip is mixed with the sounds that are already
    /// playing. Otherwise, it replaces the previous sound, and `volume` is ignored.
    void PlayRandomSoundOfType(SoundType type, bool oneShot, float volume = 1);
    void Stop();
    bool IsPlaying() const;
    void ToggleSounds(bool areEnabled) { areSoundsEnabled = areEnabled; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    const GameSound* FindSound(SoundType type) const;

    bool muteSounds = false;
    float volumeMod = 1;
    float playTimeout = 0.1f;
    std::vector<GameSound> sounds;

    static inline Ref<AudioManager> instance;
    Ref<SoundSource> soundSource;
    struct LastPlayback {
        double time = 0;
        std::string clipName;
    };
    std::map<SoundType, LastPlayback> lastPlaybackByType;
    bool areSoundsEnabled = true;
};

/// Plays the menu music, which is silent until FadeIn is called.
class AudioMusic : public Component {
public:
    static void Describe(Type<AudioMusic>& type);
    void FadeIn() { shouldPlay = true; }
    void FadeOut() { shouldPlay = false; }
    bool IsFading() const { return musicSource->Volume() != CurrentTargetVolume(); }

    void OnCreate() override;
    void Update() override;

private:
    float CurrentTargetVolume() const { return shouldPlay ? targetVolume : 0; }

    float targetVolume = 1, fadeInSpeed = 1, fadeOutSpeed = 1;
    Ref<SoundSource> musicSource;
    bool shouldPlay = false;
};

}  // namespace Corvane::KeldarFootball
