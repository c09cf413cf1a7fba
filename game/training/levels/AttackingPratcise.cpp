// A level in which the player has to get past two opponents and score from inside a zone, without losing the ball.

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/TackleCooldown.h"
#include "game/training/levels/TwoVersusTwoLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class AttackingPratcise final : public TwoVersusTwoLevel {
public:
    static void Describe(Type<AttackingPratcise>& type) { type.Base<TwoVersusTwoLevel>(); }

    AttackingPratcise() : TwoVersusTwoLevel({.pass = true, .shoot = true, .special = true, .move = true}) {
        playerEmotions = false;
    }

    void Init(const PratciseDefinition& level) override {
        constexpr float kPace = 0.7f;
        TwoVersusTwoLevel::Init(level);
        Host().playSettings.aimShotsAtGoal = true;
        for (SoccerPlayer* footballer : enemyPlayers) footballer->Controller()->SetGlobalLocomotionSpeedMod(kPace);
    }

    void Restart(bool isFirstAttempt) override {
        isShotFromZone = isGoalInvalid = false;
        cooldowns = {};
        TwoVersusTwoLevel::Restart(isFirstAttempt);
    }

    void OnAttemptEnded(bool isSuccess) override {
        isSuccess ? pratciseCheckpoint->GreenColors() : pratciseCheckpoint->RedColors();
        StopFootballers(players);
        StopFootballers(enemyPlayers);
    }

    /// Called when the ball enters the goal or leaves the pitch. Only a shot from inside the zone counts as a goal.
    void CheckFlags(bool isGoal, bool isBehindGoal, bool isOut) override {
        if (isGoal && isShotFromZone) return Success();
        isGoalInvalid |= isGoal;
        if (isBehindGoal || isOut) Fail();
    }

    void Update() override {
        if (blockAll) return;
        for (size_t i = 0; i < players.size(); ++i) {
            if (players[i]->HasBall()) isShotFromZone = IsInZone(i);
        }
        for (size_t i = 0; i < enemyPlayers.size(); ++i) {
            if (!cooldowns[i].Update(*enemyPlayers[i])) Defend(*enemyPlayers[i], *enemyPlayers[1 - i]);
        }
        for (size_t i = 0; i < players.size(); ++i) MoveSupporter(i);
        if (AnyHasBall(enemyPlayers) || (isGoalInvalid && !Ball().IsMoving())) Fail();
    }

private:
    const Footballers& Attackers() const override { return players; }

    void Defend(SoccerPlayer& opponent, const SoccerPlayer& teammate) const {
        BallOwner* owner = Ball().Owner();
        if (!owner) return RunToBall(opponent);
        if (owner != &opponent && owner != &teammate) opponent.SetFocusTarget(owner);
    }

    /// Makes an AI-controlled attacker run into the zone or, if the ball is loose, to the ball.
    void MoveSupporter(size_t attacker) const {
        SoccerPlayer& footballer = *players[attacker];
        if (footballer.IsPlayerControlled()) return;
        RunIntoZone(attacker);
        if (!Ball().HasOwner()) RunToBall(footballer);
    }

    std::array<TackleCooldown, 2> cooldowns;  // one per opponent
    bool isShotFromZone = false;              // the player's team last had the ball inside the zone
    bool isGoalInvalid = false;               // the ball is in the net, but the goal didn't count
};

const ComponentRegistration<AttackingPratcise> kAttackingPratcise;

}  // namespace

}  // namespace Corvane::KeldarFootball
