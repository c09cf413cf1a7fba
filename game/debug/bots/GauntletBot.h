#pragma once

#include <map>

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Runs to the finish while avoiding forbidden zones, most of which move.
class GauntletBot : public LevelBot {
public:
    Routine Play(const LevelView& level) override;

protected:
    /// Whether a zone must be avoided.
    virtual bool MustAvoid(const PratciseCheckpoint& zone) const { return zone.intData != finishNumber; }
    /// Rates a straight run between two points. Higher is better.
    virtual float RateRun(Vec3 from, Vec3 to) const { return to.x - from.x - OffsetFromFinish(to); }
    /// True if the bot doesn't need to plan beyond this point.
    virtual bool IsAtTarget(Vec3 /*at*/) const { return false; }
    /// True if the bot has to do something other than run, in which case Play returns.
    virtual bool HasOtherTask(const LevelView&) const { return false; }
    /// Called every frame before a direction is chosen.
    virtual void Plan(const LevelView&) {}

    int finishNumber = 1;              ///< number of the finish zone
    float runSpeed = 15;               ///< expected running speed
    float lookahead = 1.6f;            ///< how far to plan ahead, in seconds; always 1 for clumsy bots
    Vec3 direction = kRight;           ///< current running direction
    Vec3 preferredDirection = kRight;  ///< the direction to try first

private:
    struct Danger {
        Vec3 center{0}, velocity{0}, halfSize{0};
        bool isSeen = false;
    };

    void TrackZones(const LevelView& level);
    Vec3 BestDirection(const LevelView& level) const;
    float RateDirection(Vec3 candidate, const LevelView& level) const;
    float OffsetFromFinish(Vec3 position) const;

    Danger finishZone;
    std::map<const PratciseCheckpoint*, Danger> trackedZones;
};

}  // namespace Corvane::KeldarFootball
