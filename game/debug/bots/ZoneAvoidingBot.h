#pragma once

#include <map>

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Base class for bots that run to the finish while avoiding forbidden zones, most of which move.
class ZoneAvoidingBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override;

protected:
    /// True if the bot must not enter this zone.
    virtual bool MustAvoid(const PratciseCheckpoint& zone) const { return zone.intData != finishZoneNumber; }
    /// Rates a straight run between two points. Higher is better.
    virtual float EvaluateRun(Vec3 from, Vec3 to) const { return to.x - from.x - LateralDistanceToFinish(to); }
    /// Whether the bot has reached its current target at this position, so that a planned run can end there.
    virtual bool IsAtTarget(Vec3 /*position*/) const { return false; }
    /// Whether the bot has to stop running, for example because it has got the ball. If so, Play() returns.
    virtual bool ShouldStopRunning(const LevelContext&) const { return false; }
    /// Called every frame, before the bot chooses a direction.
    virtual void UpdatePlan(const LevelContext&) {}

    int finishZoneNumber = 1;          ///< the zone with this number is the finish
    float runSpeed = 15;               ///< expected running speed, in units per second
    float lookaheadTime = 1.6f;        ///< how far to plan ahead, in seconds; always 1 for clumsy bots
    Vec3 runDirection = kRight;        ///< current running direction
    Vec3 preferredDirection = kRight;  ///< the direction to try first

private:
    struct TrackedZone {
        Vec3 center{0}, velocity{0}, halfSize{0};
        bool isVisible = false;
    };

    void TrackZones(const LevelContext& level);
    Vec3 BestDirection(const LevelContext& level) const;
    float EvaluateDirection(Vec3 candidate, const LevelContext& level) const;
    float LateralDistanceToFinish(Vec3 position) const;

    TrackedZone finishZone;
    std::map<const PratciseCheckpoint*, TrackedZone> trackedZones;
};

}  // namespace Corvane::KeldarFootball
