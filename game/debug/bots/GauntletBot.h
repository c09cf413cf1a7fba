#pragma once

#include <map>

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Runs to a finish while avoiding forbidden zones, most of which move.
class GauntletBot : public LevelBot {
public:
    Routine Play(const LevelView& level) override;

protected:
    /// Whether a zone must be avoided.
    virtual bool MustAvoid(const PratciseCheckpoint& zone) const { return zone.intData != finish; }
    /// Rates a run between two points. Higher is better.
    virtual float Progress(Vec3 from, Vec3 to) const { return to.x - from.x - BesideFinish(to); }
    /// True if nothing needs to be planned beyond this point.
    virtual bool IsAtTarget(Vec3 /*at*/) const { return false; }
    /// True if the bot has to do something other than run, which ends Play.
    virtual bool IsBusy(const LevelView&) const { return false; }
    /// Called every frame, before a direction is chosen.
    virtual void Plan(const LevelView&) {}

    int finish = 1;                    ///< the number of the finish zone
    float speed = 15;                  ///< the expected running speed
    float foresight = 1.6f;            ///< seconds to plan ahead; always 1 for clumsy bots
    Vec3 way = kRight;                 ///< the current direction
    Vec3 preferredDirection = kRight;  ///< a direction to try before all others

private:
    struct Danger {
        Vec3 place{0}, velocity{0}, half{0};
        bool isSeen = false;
    };

    void Look(const LevelView& level);
    Vec3 BestWay(const LevelView& level) const;
    float ValueOf(Vec3 candidate, const LevelView& level) const;
    float BesideFinish(Vec3 position) const;

    Danger goal;
    std::map<const PratciseCheckpoint*, Danger> seen;
};

}  // namespace Corvane::KeldarFootball
