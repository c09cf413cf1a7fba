#pragma once

#include "engine/sound/Sound.h"
#include "game/foundation/widgets/StadiumEffects.h"
#include "game/match/director/MatchCrew.h"
#include "game/pitch/stadium/StadiumScenery.h"

namespace Corvane::KeldarFootball {

/// The noise of a full stadium, and smoke, confetti and flashes in it. It lives in a scene of its own, which comes
/// after the stadium. In a match these come before it begins, and from each goal to the next kick-off; elsewhere
/// PlayParticles brings them.
class BaseCrowd : public Component, public MatchCrew {
public:
    static void Describe(Type<BaseCrowd>& type);

    /// `side`: the stands are turned by half a circle.
    void SetupSide(bool side);
    void SetupParticles(Color left, Color right);
    void PlayParticles();
    void StopParticles();
    void ToggleSounds(bool on);

    void Goal(const GoalNotice& notice) override;
    void TurnSides(bool opposite) override { SetupSide(opposite); }

    void OnStart() override;
    void Update() override;

private:
    Ref<SoundSource> sounds;  ///< a loop
    bool soundsOn = false;
    float loudness = 0;
    Ref<StadiumScenery> scenery;
};

}  // namespace Corvane::KeldarFootball
