#include "game/training/minigames/PileGame.h"

#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void PileGame::Describe(Type<PileGame>& type) {
    type.Base<ShotGame>();
    type.Fields<&PileGame::pileParent>();
}

void PileGame::Init(const PratciseDefinition& level) {
    ShotGame::Init(level);
    if (Challenge().numAttempts > 0) maxShots = Challenge().numAttempts;
    pile.CollectTargets(*pileParent);
}

// ---- Shots ----

void PileGame::Restart(bool isFirstAttempt) {
    ResetAndBeginAttempt(isFirstAttempt);
    shotCount = fallenCount = 0;
    PrepareShot();
}

void PileGame::PrepareShot() {
    SetUpPile();
    BeginShot();
    ++shotCount;
    timeSinceShot = 0;
}

void PileGame::SetUpPile() { IsScoreChallenge() || shotCount == 0 ? pile.StandUp() : pile.HideFallen(); }

void PileGame::Update() {
    constexpr float kMinWait = 1.5f;
    UpdateClock(GracePeriod());
    if (blockAll || (!DetectShot() && !HasShotBeenTaken()) || HasPendingEffects()) return;
    timeSinceShot += DeltaTime();
    const bool mayFall = pile.IsMoving() || CanBallReach(pileParent->Position());
    if (timeSinceShot > kMinWait && (!mayFall || timeSinceShot > settings.maxSettleTime)) EndShot();
}

void PileGame::EndShot() {
    const bool isLast = shotCount == maxShots && !IsTimeChallenge();
    ++objectives;
    if (IsScoreChallenge() ? isLast : HaveAllFallen()) {
        Success();
    } else if (isLast) {
        Fail();
    } else if (!IsTimeChallenge()) {
        Success(true);
    }
    if (!blockAll) PrepareShot();
}

/// Fails the attempt. In a timed challenge, reports a success instead if all objects have fallen.
void PileGame::Fail(bool isCheckpoint) {
    IsTimeChallenge() && HaveAllFallen() ? ShotGame::Success(false) : ShotGame::Fail(isCheckpoint);
}

// ---- Fallen objects ----

void PileGame::UpdateCounter(Vec3 position) {
    if (blockAll) return;
    ++fallenCount;
    const int points = IsScoreChallenge() ? PointsForNextObject() : 1;
    score += points;
    if (IsScoreChallenge()) Host().UpdateScore(score);
    Host().CreateScoreText(position + kUp, points, kGreenTextColor, settings.textSize);
    AudioManager::Play(SoundType::PratciseCheckpoint);
}

bool PileGame::HasLocalRefDistance(Vec3 ballPosition, float& squaredDistance) const {
    squaredDistance = 0;
    for (size_t i = 0; i < pile.Size(); ++i) {
        const Vec3 target = Flat(pile[i].GetObject().Position());
        squaredDistance = std::max(squaredDistance, SquaredDistance(ballPosition, target));
    }
    return true;
}

}  // namespace Corvane::KeldarFootball
