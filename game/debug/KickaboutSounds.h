#pragma once

#include "engine/sound/Sound.h"
#include "game/debug/Kickabout.h"

namespace Corvane::KeldarFootball {

/// What one hears of a Kickabout beside the kicks: its crowd, a whistle whenever play stops, and a cheer for a goal.
class KickaboutSounds : public Component {
public:
    static void Describe(Type<KickaboutSounds>& type);

    void OnStart() override;
    void OnDisable() override;

private:
    void OnStopped(Restart next, Team& team);
    void OnScored(Team& scorer);
    void ToggleCrowd(bool on);

    Ref<Kickabout> match;
    Ref<SoundSource> crowd;
};

}  // namespace Corvane::KeldarFootball
