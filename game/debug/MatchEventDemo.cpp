#include "game/debug/MatchEventDemo.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/match/crew/GestureHint.h"
#include "game/match/crew/Weather.h"
#include "game/match/crew/replay/ReplayManager.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MatchEventDemo> kMatchEventDemo;
constexpr Vec2 kEmptyPoint{0, 120};  // a point on the screen without controls
}  // namespace

constexpr MatchEventDemo::MatchEvent MatchEventDemo::kEvents[] = {
    {"goal", &MatchEventDemo::ShowOneGoal},
    {"own-goal", &MatchEventDemo::ShowOwnGoal},
    {"hattrick", &MatchEventDemo::ShowHatTrick},
    {"hand", &MatchEventDemo::ShowTutorialHand},
    {"taps", &MatchEventDemo::SkipInterruptionsByTapping},
    {"replays", &MatchEventDemo::ShowReplays},
    {"career", &MatchEventDemo::EndCareerMatch},
    {"weather", &MatchEventDemo::ShowWeather},
    {"officials", &MatchEventDemo::WaitForQuit},
    {"pause", &MatchEventDemo::ShowPause},
    {"half-time", &MatchEventDemo::WaitForQuit},
    {"shoot-out", &MatchEventDemo::WaitForQuit},
};

std::vector<std::string_view> MatchEventDemo::EventNames() {
    std::vector<std::string_view> names;
    for (const MatchEvent& event : kEvents) names.push_back(event.name);
    return names;
}

void MatchEventDemo::SetUp(Game& game) { match = &game; }

void MatchEventDemo::OnStart() {
    const std::string& detail = GetObject().GetScene()->options;
    const std::string_view name = std::string_view(detail).substr(0, detail.find('/'));
    const auto found = std::ranges::find(kEvents, name, &MatchEvent::name);
    if (found == std::end(kEvents)) return RejectScene(GetWorld(), "there is no match event \"" + detail + "\"");
    StartRoutine(RunEvent(*found));
}

Routine MatchEventDemo::RunEvent(const MatchEvent& event) {
    while (!match) co_await NextFrame();
    co_await (this->*event.show)();
    isEventOver = true;
    if (!keepsRunningAfterEvent) GetWorld().Quit();
}

void MatchEventDemo::Update() {
    if (match && IsInPlay()) playTime += DeltaTime();
}

bool MatchEventDemo::IsInPlay() const { return match->IsPlaying() && match->gameState == GameState::Match; }

// ---- Goals ----

Routine MatchEventDemo::ScoreGoals(bool isOwnGoal, int goalCount) {
    constexpr float kAfterKickoff = 1.5f, kAimTime = 0.3f, kPower = 0.4f;
    Team& team = match->TeamA();
    SoccerPlayer& scorer = *team.Players()[9];
    const FieldSide side = isOwnGoal ? team.fieldSide : Opposite(team.fieldSide);
    const Vec3 goal = Stadium::Instance()->GetBranka(side)->GetObject().Position();
    BallController& ball = *BallController::Instance();
    for (int goals = 0; goals < goalCount; ++goals) {
        for (playTime = 0; playTime < kAfterKickoff;) co_await NextFrame();
        MoveDefendersAway(isOwnGoal ? team : *match->OtherTeam(&team));
        const Vec3 position = goal * Vec3(0.88f, 0, 1) + Vec3(0, 0, 3);
        scorer.PlaceOnGround(position);
        scorer.SetAngle(Yaw(goal - position));
        scorer.GiveBall(&ball);
        co_await Seconds(kAimTime);
        scorer.GiveBall(nullptr);
        ball.ShootTo(goal + kUp, kPower);
        while (!match->WasGoalJustScored()) co_await NextFrame();
        while (match->WasGoalJustScored()) co_await NextFrame();
    }
}

/// Moves all defenders who could block a shot out of the way.
void MatchEventDemo::MoveDefendersAway(Team& defenders) const {
    constexpr float kClearDistance = 40;
    for (SoccerPlayer* player : defenders.Players()) {
        const Vec3 position = player->Position();
        if (std::abs(position.x) > 100 - kClearDistance)
            player->PlaceOnGround({position.x * 0.5f, 0, position.z < 0 ? -kClearDistance : kClearDistance});
    }
}

// ---- Weather ----

Routine MatchEventDemo::ShowWeather() {
    constexpr float kShowTime = 5;
    const std::string& detail = GetObject().GetScene()->options;
    auto& weather = *GetWorld().FindFirst<Weather>();
    weather.SetWeather(WeatherType(std::atoi(detail.c_str() + detail.find('/') + 1)));
    for (playTime = 0; playTime < kShowTime;) co_await NextFrame();
    Report(Format("weather type={0}", EnumName(weather.StadiumWeather())));
}

// ---- The hand in the tutorial ----

Routine MatchEventDemo::ShowTutorialHand() {
    constexpr float kShowTime = 5;
    for (playTime = 0; playTime < 1;) co_await NextFrame();
    auto& hand = *GetWorld().FindFirst<GestureHint>();
    const Vec3 ball = BallController::Instance()->Position();
    match->Clock().PausePlaying();
    const Clock::TimePause timePause = GetWorld().clock.Pause();
    for (const HandState state : {HandState::Tap, HandState::TapAndHold, HandState::Swipe}) {
        hand.Show({.state = state, .from = ball, .to = ball + Vec3(16, 0, 10), .speed = 0.5f});
        co_await RealSeconds(kShowTime);
        hand.HideGestureHint();
    }
}

// ---- Pause menu ----

Routine MatchEventDemo::ShowPause() {
    constexpr float kShowTime = 1;
    for (playTime = 0; playTime < kShowTime;) co_await NextFrame();
    match->PauseClicked();
    co_await RealSeconds(kShowTime);
    match->ResumeClicked();
}

// ---- Whole matches ----

/// Waits until another component, such as OfficialsStats, quits the game.
Routine MatchEventDemo::WaitForQuit() {
    while (!GetWorld().IsQuitting()) co_await NextFrame();
}

/// Scores a goal, so that the match has a man of the match, and then waits until the game quits at the end of the
/// match.
Routine MatchEventDemo::EndCareerMatch() {
    co_await ScoreGoals(false, 1);
    while (!GetWorld().IsQuitting()) co_await NextFrame();
}

/// Taps whenever the match waits for the player, to test that every interruption can be skipped.
Routine MatchEventDemo::SkipInterruptionsByTapping() {
    constexpr float kInterval = 0.2f;
    while (!GetWorld().IsQuitting()) {
        co_await RealSeconds(kInterval);
        const bool isWaiting = match->IsWaitingForTap() || match->gameState == GameState::MatchPreview;
        if (match->IsInBreak()) {
            co_await touches.Tap("Continue", kInterval);
        } else if (isWaiting && !match->IsGoalkeeperHoldingBall()) {
            co_await touches.Tap(kEmptyPoint, kInterval);
        }
    }
}

/// Repeatedly plays for 15 s and then shows a replay for 5 s. Makes this object a child of the ReplayManager, because
/// all other objects are paused during a replay.
Routine MatchEventDemo::ShowReplays() {
    constexpr float kInterval = 15, kShowTime = 4.86f;  // in seconds; kShowTime excludes the tap that ends the replay
    auto& replay = *GetWorld().FindFirst<ReplayManager>();
    GetObject().SetParent(&replay.GetObject());
    while (!GetWorld().IsQuitting()) {
        for (playTime = 0; playTime < kInterval;) co_await NextFrame();
        co_await touches.Tap("InPlay/Replay", 1);
        co_await NextFrame();
        if (!replay.IsReplayActive()) continue;
        co_await RealSeconds(kShowTime);
        co_await touches.Tap(kEmptyPoint);
        while (replay.IsReplayActive()) co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
