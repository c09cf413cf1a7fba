#pragma once

#include "game/match/crew/Shown.h"

namespace Corvane::KeldarFootball {

/// Times one thing that a match shows, and raises Shown::began and Shown::ended for it.
class Showing {
public:
    explicit Showing(std::string_view what) : what(what) {}

    void Begin(const World& world);
    bool IsUp() const { return isUp; }
    /// For how long it has been up; else 0.
    double Seconds(const World& world) const { return isUp ? world.clock.RealTime() - since : 0; }
    /// It has been up for `needed` seconds, so that a person can have read it; or it is not up.
    bool IsRead(const World& world, double needed) const { return !isUp || Seconds(world) >= needed; }
    /// Does nothing unless it is up.
    void End(const World& world, bool byTap, std::string details = {});

    /// Something was pressed in this frame: what disappears now was tapped away.
    static bool IsTapped(World& world);

private:
    std::string_view what;
    bool isUp = false;
    double at = 0, since = 0;  // when it began: in game time, which may stand still, and in real time
};

}  // namespace Corvane::KeldarFootball
