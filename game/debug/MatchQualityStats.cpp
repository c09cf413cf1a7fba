#include "game/debug/MatchQualityStats.h"

#include "engine/base/Format.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

void MatchQualityStats::Update(std::span<const Ref<SoccerPlayer>> players, float deltaTime) {
    constexpr float kTooClose = 0.8f;
    playTime += deltaTime;
    trackedFootballers.resize(players.size());
    currentPositions.clear();
    for (size_t i = 0; i < players.size(); ++i) {
        const Vec3 place = currentPositions.emplace_back(players[i]->Position());
        for (size_t j = 0; j + 1 < currentPositions.size(); ++j) {
            if (SquaredDistance(place, currentPositions[j]) < kTooClose * kTooClose) playerOverlapTime += deltaTime;
        }
        if (players[i]->IsGoalkeeper()) continue;
        totalOutfieldPlayerTime += deltaTime;
        TrackSpeed(trackedFootballers[i], *players[i], deltaTime);
        TrackTurns(trackedFootballers[i], Yaw(players[i]->GetObject().Forward()), deltaTime);
    }
}

void MatchQualityStats::TrackTurns(TrackedFootballer& footballer, float yaw, float deltaTime) {
    constexpr float kSnapAngle = 30, kAboutTurnAngle = 120, kMinInterval = 0.5f, kMaxInterval = 1.5f;
    constexpr int kRepeatCount = 4;
    const auto turnSince = [&](float former) { return std::abs(DeltaAngle(former, yaw)); };
    const float turn =
        footballer.frameCount > 0 ? turnSince(footballer.recentYaws[(footballer.frameCount - 1) % kHistoryLength]) : 0;
    if (turn > kSnapAngle) ++snapTurnCount;
    TrackSpins(footballer, turn, deltaTime);
    footballer.timeSinceAboutTurn += deltaTime;
    const bool hasTurnedRound =
        footballer.frameCount >= kHistoryLength &&
        turnSince(footballer.recentYaws[footballer.frameCount % kHistoryLength]) > kAboutTurnAngle;
    if (hasTurnedRound && (footballer.aboutTurnCount == 0 || footballer.timeSinceAboutTurn >= kMinInterval)) {
        footballer.aboutTurnCount = footballer.timeSinceAboutTurn <= kMaxInterval ? footballer.aboutTurnCount + 1 : 1;
        footballer.timeSinceAboutTurn = 0;
        if (footballer.aboutTurnCount == kRepeatCount) ++repeatedTurnCount;
    }
    footballer.recentYaws[footballer.frameCount++ % kHistoryLength] = yaw;
}

/// Counts how often a footballer spins, which means that he turns by at least 300° within a second, in one direction or
/// back and forth.
void MatchQualityStats::TrackSpins(TrackedFootballer& footballer, float yawChange, float deltaTime) {
    constexpr float kSpinAngle = 300, kSpinInterval = 1;
    float& oldest = footballer.yawChanges[footballer.frameCount % footballer.yawChanges.size()];
    footballer.yawChangeSum += yawChange - std::exchange(oldest, yawChange);
    footballer.timeSinceSpin += deltaTime;
    if (footballer.yawChangeSum < kSpinAngle || footballer.timeSinceSpin < kSpinInterval) return;
    footballer.timeSinceSpin = 0;
    ++spinCount;
}

/// Counts needless stops: a footballer on the screen stops running, but runs again within 1.5 s.
void MatchQualityStats::TrackSpeed(TrackedFootballer& footballer, const SoccerPlayer& player, float deltaTime) {
    constexpr float kRunningSpeed = 0.7f, kStandingSpeed = 0.25f;  // as fractions of his full speed
    // kMaxStopTime and kSmoothing are in seconds. kVisibleDistance is measured along the pitch, in units.
    constexpr float kMaxStopTime = 1.5f, kSmoothing = 0.16f, kVisibleDistance = 57;
    const Vec3 former = std::exchange(footballer.position, player.Position());
    if (footballer.frameCount > 0 && deltaTime > 0) {
        const float pace =
            glm::distance(former, footballer.position) / deltaTime / player.Controller()->RunSpeedWithoutBall();
        footballer.speedFraction += (pace - footballer.speedFraction) * std::min(deltaTime / kSmoothing, 1.0f);
    }
    footballer.timeSinceLastRun += deltaTime;
    footballer.hasStoppedSinceLastRun |= footballer.speedFraction < kStandingSpeed;
    if (footballer.speedFraction < kRunningSpeed) return;
    const bool isOnScreen =
        std::abs(footballer.position.x - BallController::Instance()->Position().x) < kVisibleDistance;
    if (std::exchange(footballer.hasStoppedSinceLastRun, false) && isOnScreen &&
        footballer.timeSinceLastRun < kMaxStopTime)
        ++needlessStopCount;
    footballer.timeSinceLastRun = 0;
}

void MatchQualityStats::OnPlayResumed() {
    trackedFootballers.clear();
    passChainLength = 0;
}

void MatchQualityStats::RecordCompletedPass(FieldSide side) {
    RecordPossession(side);
    longestPassChainLength = std::max(longestPassChainLength, ++passChainLength);
}

void MatchQualityStats::RecordPossession(FieldSide side) {
    if (std::exchange(passChainSide, side) != side) passChainLength = 0;
}

std::string MatchQualityStats::Summary() const {
    const auto aMinute = [](double count, double of) { return of > 0 ? 60 * count / of : 0.0; };
    return Format("feel snaps={0:0.0} whirls={1:0.00} dances={2:0.0} overlap={3:0.0} chain={4} halts={5:0.0}",
                  aMinute(snapTurnCount, totalOutfieldPlayerTime), aMinute(spinCount, totalOutfieldPlayerTime),
                  aMinute(repeatedTurnCount, playTime), aMinute(playerOverlapTime, playTime), longestPassChainLength,
                  aMinute(needlessStopCount, playTime));
}

}  // namespace Corvane::KeldarFootball
