#include "game/training/minigames/MiniGame.h"

#include "engine/base/Format.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/marks/TackleIndicators.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr int kPenalty = 50;
constexpr float kPenaltySeconds = 5;
}  // namespace

void MiniGame::Describe(Type<MiniGame>& type) { type.Base<DailyChallengePratcise>(); }

// ---- Setup ----

void MiniGame::Init(const PratciseDefinition& level) {
    DailyChallengePratcise::Init(level);
    challenge = Host().Judge().Challenge();
    challengeType = challenge ? challenge->type : LevelChallengeType::Attempts;
    if (IsTimeChallenge()) timeLimit = float(FirstStarThreshold());
}

int MiniGame::FirstStarThreshold() const {
    return challenge && challenge->GetRank(0) ? challenge->GetRank(0)->Threshold() : 0;
}

int MiniGame::TotalObjectiveCount() const {
    constexpr int kDefaultCount = 10;
    return challenge && challenge->numObjectives > 0 ? challenge->numObjectives : kDefaultCount;
}

SoccerPlayer& MiniGame::CreateRunner(const ControlLayout& layout) {
    SoccerPlayer& runner = CreateFootballer(*teamA, 1);
    teamA->SetPlayers(std::array{&runner});
    players = {&runner};
    GivePlayerControl(runner, layout);
    Controls().LockJoystick(false);
    Host().playerSelector->SetAnchor(nullptr);
    return runner;
}

SoccerPlayer& MiniGame::CreateRival() {
    SoccerPlayer& rival = CreateFootballer(*teamB, 1);
    teamB->SetPlayers(std::array{&rival});
    enemyPlayers = {&rival};
    return rival;
}

void MiniGame::HideBall() {
    PlaceBall(kZero);
    Ball().GetObject().SetActive(false);
}

void MiniGame::ShowGameInstructions(Vec2 position) {
    Host().bubble->Setup(Instructions(), position, PratciseBubbleDirection::LeftBottom, {.autoTurn = true});
}

// ---- Attempts ----

void MiniGame::ResetAndBeginAttempt(bool isFirstAttempt, int initialScore) {
    timer = 0;
    objectives = 0;
    score = initialScore;
    if (IsTimeChallenge()) Host().UpdateTimer(timeLimit);
    if (IsScoreChallenge()) Host().UpdateScore(score);
    isFirstAttempt ? WaitForFirstTap() : Play();
}

void MiniGame::ResetObjectives() const {
    if (IsTimeChallenge() || IsScoreChallenge()) Host().UpdateObjectives(0);
}

void MiniGame::UpdateClock(float gracePeriod) {
    if (blockAll || !IsTimeChallenge()) return;
    timer += DeltaTime();
    Host().UpdateTimer(timeLimit - timer);
    if (timeLimit - timer + gracePeriod <= 0) Fail();
}

void MiniGame::AddPoints(Vec3 position, int points, std::string_view objectiveText) {
    ++objectives;
    score += points;
    if (IsScoreChallenge()) Host().UpdateScore(score);
    const std::string text = IsScoreChallenge() ? Format("+{0}", points) : std::string(objectiveText);
    Host().CreateScoreText(position + kUp * kTextHeight, text, kGreenTextColor, kTextSize);
    AudioManager::Play(SoundType::PratciseCheckpoint);
}

void MiniGame::ShowMiss(Vec3 position) {
    Host().CreateScoreText(position + kUp * kTextHeight, 0, kOrangeTextColor, kTextSize);
    AudioManager::Play(SoundType::PratciseCheckpointFail);
}

void MiniGame::DeductPointsOrTime(Vec3 position) {
    const Vec3 above = position + kUp * kTextHeight;
    AudioManager::Play(SoundType::PratciseCheckpointFail);
    if (IsTimeChallenge()) {
        timer += kPenaltySeconds;
        Host().CreateScoreText(above, "-5s", kRedTextColor, kTextSize);
    } else if (IsScoreChallenge()) {
        score -= kPenalty;
        Host().UpdateScore(score);
        Host().CreateScoreText(above, -kPenalty, kRedTextColor, kTextSize);
    }
}

// ---- End of an attempt ----

void MiniGame::ReportResult(bool isSuccess, bool isCheckpoint) {
    if (blockAll) return;
    const bool clearsStars = !isSuccess && !isCheckpoint && failureClearsStars;
    if (clearsStars && IsScoreChallenge()) Host().UpdateScore(score = 0);  // don't show points that earn no stars
    isSuccess ? Host().PratciseSuccess(GetReward(), isCheckpoint, false)
              : Host().PratciseFailed(GetReward(), isCheckpoint, clearsStars);
    if (isCheckpoint && !Host().waitForTap) return;
    blockAll = true;
    ResumeTime();
    HideHand();
    Controls().inputEnabled = false;
    OnAttemptEnded(isSuccess);
}

void MiniGame::OnAttemptEnded(bool /*isSuccess*/) { StartRoutine(StopFootballersSoon()); }

Routine MiniGame::StopFootballersSoon() {
    constexpr float kDelay = 0.15f;
    co_await Seconds(kDelay);
    for (Team* team : {teamA.Get(), teamB.Get()}) {
        if (team && blockAll) team->StopAllPlayers();
    }
}

}  // namespace Corvane::KeldarFootball
