#pragma once

#include "game/training/levels/shots/TargetGroup.h"
#include "game/training/minigames/ShotGame.h"

namespace Corvane::KeldarFootball {

struct PileGameSettings {
    ShotGameSettings shotSettings;
    int pointsPerObject = 10;  ///< points for each object that falls
    float textSize = 40;       ///< size of the text that shows these points
    float maxSettleTime = 3;   ///< seconds after a shot in which objects may still fall or roll
};

/// Base class of games in which the player shoots at objects to knock them over. In a score challenge, all objects are
/// set up again for each shot. Otherwise, fallen objects are removed.
class PileGame : public ShotGame {
public:
    static void Describe(Type<PileGame>& type);

    void Init(const PratciseDefinition& level) override;
    void Restart(bool isFirstAttempt) override;
    void Update() override;
    using ShotGame::Fail;
    void Fail(bool isCheckpoint) override;
    void CheckFlags(bool /*isGoal*/, bool /*isBehindGoal*/, bool /*isOut*/) override {}
    void UpdateCounter(Vec3 position) override;
    /// Measures the distance from the ball to the farthest object, so that a full swipe can reach it.
    bool HasLocalRefDistance(Vec3 ballPosition, float& squaredDistance) const override;

protected:
    explicit PileGame(const PileGameSettings& settings) : ShotGame(settings.shotSettings), settings(settings) {}

    /// Sets up the objects for a shot.
    virtual void SetUpPile();
    /// The points for the next object that falls.
    virtual int PointsForNextObject() { return settings.pointsPerObject; }
    /// Whether an effect such as an explosion is still running, which delays the end of the shot.
    virtual bool HasPendingEffects() const { return false; }
    int ShotCount() const { return shotCount; }

    Ref<Object> pileParent;
    TargetGroup pile;

private:
    void PrepareShot();
    void EndShot();
    bool HaveAllFallen() const { return fallenCount >= int(pile.Size()); }

    const PileGameSettings& settings;
    int shotCount = 0, maxShots = 5;
    int fallenCount = 0;
    float timeSinceShot = 0;  // in seconds
};

}  // namespace Corvane::KeldarFootball
