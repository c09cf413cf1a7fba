#pragma once

#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Base class of levels in which the footballer has to reach the finish without touching the red zones around opponents
/// and obstacles.
class GauntletLevel : public PratciseWithEmotions {
public:
    static void Describe(Type<GauntletLevel>& type) { type.Base<PratciseWithEmotions>(); }

    void Init(const PratciseDefinition& level) override;
    void Restart(bool isFirstAttempt) override;
    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override;

protected:
    struct Opponent {
        Ref<SoccerPlayer> footballer;
        Ref<PratciseCheckpoint> zone;
        Vec3 destination{0};
        bool IsMoving() const { return footballer->Controller()->IsMoving(); }
    };

    static constexpr PratciseCheckpoint::Alphas kHighVisibilityAlphas{.outline = 0.9f, .fill = 0.6f};
    /// Colours a zone red, and makes it opaque enough to be visible on grass and snow.
    static void MarkAsDanger(PratciseCheckpoint& zone);
    SoccerPlayer& Runner() const { return *players[0]; }
    /// Creates an opponent who collides with neither the ball nor other footballers. `speedFactor` is relative to
    /// normal speed.
    SoccerPlayer& CreateOpponent(int shirtNumber, float speedFactor);
    /// Creates a pool of `count` hidden opponents for SpawnOpponent, each with a copy of `zoneTemplate`.
    void CreateOpponentPool(int count, float speedFactor, const PratciseCheckpoint& zoneTemplate);
    void SpawnOpponent(Vec3 startPosition, Vec3 destination);
    template <class Condition>
    void RemoveOpponents(Condition&& shouldRemove) {
        const auto removed = std::ranges::partition(opponents, std::not_fn(shouldRemove));
        for (Opponent& opponent : removed) ReturnToPool(opponent);
        opponents.erase(removed.begin(), removed.end());
    }
    /// Moves each opponent to a random lane, at least three lanes away from the previous opponent.
    void RandomizeLanes();
    /// Makes idle opponents run to their destinations, and moves each zone along with its opponent.
    void MoveOpponents();
    virtual bool CanDoTricks() const { return true; }
    void OnAttemptEnded(bool isSuccess) override;

    Ref<Object> startPoint;
    Ref<PratciseCheckpoint> finishZone;
    std::vector<Ref<PratciseCheckpoint>> borders;
    std::vector<Opponent> opponents;  ///< on the pitch

private:
    void ReturnToPool(const Opponent& opponent);
    std::vector<Opponent> opponentPool;
};

}  // namespace Corvane::KeldarFootball
