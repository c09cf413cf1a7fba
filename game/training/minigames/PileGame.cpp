#include "game/training/minigames/PileGame.h"

#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

void PileGame::Describe(Type<PileGame>& type) {
    type.Base<ShotGame>();
    type.Fields<&PileGame::pileParent>();
}

void PileGame::Init(const PratciseDefinition& level) {
    ShotGame::Init(level);
    if (Level().numAttempts > 0) allShots = Level().numAttempts;
    pile.Find(*pileParent);
}

// ---- Shots ----

void PileGame::Restart(bool first) {
    ResetAndBegin(first);
    shots = fallen = 0;
    PrepareShot();
}

void PileGame::PrepareShot() {
    BuildUp();
    BeginShot();
    ++shots;
    sinceShot = 0;
}

void PileGame::BuildUp() { IsScore() || shots == 0 ? pile.StandUp() : pile.ClearFallen(); }

void PileGame::Update() {
    constexpr float kMinWait = 1.5f;
    RunClock(Grace());
    if (blockAll || (!DetectShot() && !WasShot()) || IsBusy()) return;
    sinceShot += Delta();
    const bool mayFall = pile.IsMoving() || CanBallReach(pileParent->Position());
    if (sinceShot > kMinWait && (!mayFall || sinceShot > rules.longestWait)) EndShot();
}

void PileGame::EndShot() {
    const bool isLast = shots == allShots && !IsTime();
    ++objectives;
    if (IsScore() ? isLast : HasAllFallen()) {
        Success();
    } else if (isLast) {
        Fail();
    } else if (!IsTime()) {
        Success(true);
    }
    if (!blockAll) PrepareShot();
}

/// When time is up, the attempt succeeds if everything has fallen, even if it is still rolling.
void PileGame::Fail(bool checkpoint) {
    IsTime() && HasAllFallen() ? ShotGame::Success(false) : ShotGame::Fail(checkpoint);
}

// ---- Fallen objects ----

void PileGame::UpdateCounter(Vec3 position) {
    if (blockAll) return;
    ++fallen;
    const int points = IsScore() ? NextPoints() : 1;
    score += points;
    if (IsScore()) Host().UpdateScore(score);
    Host().CreateScoreText(position + kUp, points, kGreenText, rules.textSize);
    AudioManager::Play(SoundType::PratciseCheckpoint);
}

bool PileGame::HasLocalRefDistance(Vec3 ballPosition, float& distance) const {
    distance = 0;
    for (size_t i = 0; i < pile.Size(); ++i) {
        const Vec3 offset = ballPosition - Flat(pile[i].GetObject().Position());
        distance = std::max(distance, glm::dot(offset, offset));
    }
    return true;
}

}  // namespace Corvane::KeldarFootball
