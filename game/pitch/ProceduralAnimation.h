#pragma once

#include "engine/animation/Curve.h"

namespace Corvane::KeldarFootball {

/// What a state of the animator will do, known without playing it: when its event comes, and where the root is by then.
class ProceduralAnimation {
public:
    float speed = 1;               ///< of the state's playback
    float baseLengthSeconds = 0;   ///< of its clip
    float eventTime = 0;           ///< seconds at speed 1
    Engine::Curve xCurve, zCurve;  ///< the root's way to the right and forward, over the clip's time from 0 to 1

    // Where they are above 0, these replace what the clip says.
    float overrideEventTime = 0, maxDistance = 0;

    struct Reach {
        float time = 0, distance = 1;
    };
    /// When the event comes at a playback speed, and how far the root has gone by then.
    Reach GetProceduralParams(float speedMod) const {
        const float wanted = overrideEventTime > 0 ? overrideEventTime : eventTime;
        const float scale = speed * speedMod;
        Reach reach{.time = scale > 0 ? wanted / scale : wanted};
        if (maxDistance > 0) {
            reach.distance = maxDistance;
        } else if (baseLengthSeconds > 0 && wanted > 0 && !xCurve.IsEmpty() && !zCurve.IsEmpty()) {
            const float share = wanted / baseLengthSeconds;
            reach.distance = std::hypot(xCurve.At(share), zCurve.At(share));
        }
        return reach;
    }
};

}  // namespace Corvane::KeldarFootball
