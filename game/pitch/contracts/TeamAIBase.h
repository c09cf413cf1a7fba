#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Regions;
class Team;

/// Whoever decides for a team's computer footballers: a component beside its Team. Its functions stand in the order in
/// which they are called, and do nothing by default.
class TeamAIBase : public Component {
public:
    static void Describe(Type<TeamAIBase>&) {}

    /// The team has come into being.
    virtual void Setup(Team& /*team*/) {}
    /// The team knows its side and half.
    virtual void SetupRegions() {}
    /// A training level has given the team its footballers.
    virtual void OnPlayerSetup() {}
    /// The team has made its footballers.
    virtual void SetupPlayers() {}
    /// The team plays for the first time.
    virtual void InitAI() {}
    /// Play starts or goes on.
    virtual void StartPlaying() {}
    /// Every frame of open play, by its host.
    virtual void Tick(float /*dt*/) {}
    /// Half time: everybody stands on his new place.
    virtual void SwitchSide() {}

    /// The grid that the whole team shares, or none.
    virtual class Regions* Regions() const { return nullptr; }
    /// A team has weighed its grid anew.
    static inline Event<TeamAIBase*> RegionsChanged;
    virtual void OnRegionsChanged(TeamAIBase* ai) { RegionsChanged.Raise(ai); }
};

}  // namespace Corvane::KeldarFootball
