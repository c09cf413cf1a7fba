#pragma once

#include "game/pitch/BallController.h"
#include "game/pitch/GameBase.h"

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestTeam;

/// A scene in which two teams play by themselves, without a match. It lets them think, and lets a developer give the
/// ball to anybody, pass it, and steer.
class AiTest : public GameBase {
public:
    static void Describe(Type<AiTest>& type);

    static inline Event<BallOwner*> PlayerSwitched;
    bool aiOnly = false;                 ///< nobody is ever steered
    std::string playerPrefab, gkPrefab;  ///< templates of footballers

    bool IsPlaying() const override { return isPlaying; }
    class RegionFactory* RegionFactory() const override {
        return regionFactory;
    }
    Team* OtherTeam(const Team* team) const override;
    TeamAIBase* OtherTeam(const TeamAIBase* ai) const override;
    Team& TeamA() const { return *teams[0]; }
    Team& TeamB() const { return *teams[1]; }
    /// Both teams have their footballers.
    bool IsReady() const { return isReady; }

    /// Begins, pauses and goes on. The first time, both teams wake up.
    void ChangeIsPlaying();

    void OnStart() override;
    void Update() override;

private:
    Routine Prepare();
    Routine CreateTeam(Team& team, int teamId);

    std::vector<Ref<Team>> teams;
    Ref<class RegionFactory> regionFactory;
    bool isReady = false, isPlaying = false, wasKickoff = false;
};

}  // namespace Corvane::KeldarFootball::AI::v2
