#pragma once

#include "engine/base/Joins.h"
#include "game/debug/walks/MenuGuide.h"

namespace Corvane::KeldarFootball {

class NodeMap;

/// Somebody who plays the game through. What he does first at each stop he plays on the pitch; all that follows is
/// drawn, so that he wins seven of ten. What fails he tries again.
class TourGuide : public MenuGuide {
public:
    using MenuGuide::MenuGuide;
    static constexpr std::string_view AwayKey = "tourAway";

    /// By how much his clock is ahead of the machine's: that outlives the run.
    void RememberClock(double more = 0) const;
    void StayAway(double seconds) override;

    /// The next match or level is played.
    void ArriveAtStop() { hasPlayed = false; }
    bool HasPlayed() const { return hasPlayed; }
    bool playsAll = false;

    /// What the menu was asked for, if it comes about. `instead` is not asked.
    Routine Play(std::function<void()> instead = {}) override;
    /// Goes on past all that congratulates him.
    Routine ReadNotices();
    /// Gets to a screen, or to the choice or overview that comes before it. One try.
    Routine Visit(std::string_view screen);
    /// Gets to the window of a competition. Who has no team there takes this one.
    Routine VisitMode(std::string_view mode, int team);
    /// Selects a node of a map, and touches what its panel offers.
    Routine TakeNode(const NodeMap& map, int id);
    /// Waits a moment for a thing, and touches it.
    Routine Touch(std::string_view thing);
    /// Touches the button of a preview, and plays.
    Routine PlayPreview();
    bool IsAt(std::string_view screen) const;

private:
    Routine DrawNext();

    bool hasPlayed = false;
};

/// A place in a life, from home on: what there is to do next, as its saved progress says. Whoever was interrupted goes
/// on there. Each joins from a file of its own.
class TourStop {
public:
    virtual ~TourStop() = default;
    std::string_view name;
    virtual bool IsDone() const = 0;
    /// One step; nothing may come of it.
    virtual Routine Step(TourGuide& guide) = 0;
};

/// One that he has seen after a single visit.
class TourVisit : public TourStop {
public:
    bool IsDone() const override { return wasThere; }

protected:
    bool wasThere = false;
};

}  // namespace Corvane::KeldarFootball
