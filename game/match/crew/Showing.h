#pragma once

#include "game/match/crew/Shown.h"

namespace Corvane::KeldarFootball {

/// Follows one thing that a match shows, from its coming until it has gone, and tells that then.
class Showing {
public:
    explicit Showing(std::string_view what) : what(what) {}

    void Begin(const World& world);
    bool IsUp() const { return isUp; }
    /// For how long it has been there; 0 when it is not.
    double Seconds(const World& world) const { return isUp ? world.clock.RealTime() - since : 0; }
    /// A person can have read it; also when it is not there.
    bool IsRead(const World& world, double needed) const { return !isUp || Seconds(world) >= needed; }
    /// Nothing when it is not there.
    void End(const World& world, bool byTap, std::string details = {});

    /// Somebody presses something in this frame: what goes now goes by his tap.
    static bool IsTapped(World& world);

private:
    std::string_view what;
    bool isUp = false;
    double at = 0, since = 0;  // of the match, which may stand still, and of him who looks
};

}  // namespace Corvane::KeldarFootball
