#include "game/debug/pitches/AiTest.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/debug/pitches/ReplayManagerAiTest.h"
#include "game/foundation/app/GameInfo.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/match/director/Squads.h"
#include "game/match/director/interruptions/GoalkeeperKick.h"
#include "game/modes/Wardrobe.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
const ComponentRegistration<AiTest> kAiTest;
}

void AiTest::Describe(Type<AiTest>& type) {
    type.Fields<&AiTest::teams, &AiTest::regionFactory>();
    type.Field("replayManager", &AiTest::replayManager).MarkOptional();
    type.Fields<&AiTest::cameraTarget>();
    type.Field("controls", &AiTest::ovladanie);
    type.Fields<&AiTest::directionArrow>();
    type.Field("marker", &AiTest::playerSelector);
    type.Fields<&AiTest::playerPrefab, &AiTest::gkPrefab>();
    type.Action("PassToBest", &AiTest::PassToBest);
}

Team* AiTest::OtherTeam(const Team* team) const {
    return team == teams[0] ? teams[1] : team == teams[1] ? teams[0] : nullptr;
}

void AiTest::OnCreate() {
    gameState = GameState::Match;
    gameSettings = GetObject().Get<GameSettings>();
    if (!gameSettings) gameSettings = &GetObject().Add<GameSettings>();
}
void AiTest::OnStart() {
    const StadiumField& field = *Stadium::Instance()->Field();
    cameraTarget->SetupClampByField(field.cameraClampMin, field.cameraClampMax);
    StartRoutine(SetUpTeams());
}

Routine AiTest::SetUpTeams() {
    const GameInfo& info = GameInfo::Instance();
    const auto& teamDatabase = Database::Get<TeamDatabase>();
    const std::array<int, 2> ids{info.homeTeamId, info.awayTeamId};
    std::array<const TeamDefinition*, 2> definitions{};
    for (size_t i = 0; i < 2; ++i) {
        definitions[i] = teamDatabase.GetTeamById(ids[i]);
        if (definitions[i]) continue;
        Log::Warning(Format("there is no team {0}, so another team plays", ids[i]));
        definitions[i] = &teamDatabase.AllTeams().at(i);
    }
    const auto keepers = CurrentKeeperJerseys(*definitions[0], *definitions[1]);
    for (size_t i = 0; i < 2; ++i) {
        SquadSettings order{.definition = definitions[i],
                            .jersey = &CurrentJerseyOf(*definitions[i], TeamSide(i)),
                            .goalkeeperJersey = keepers[i],
                            .playerPrefab = playerPrefab,
                            .gkPrefab = gkPrefab};
        co_await CreateSquad(*teams[i], std::move(order));
    }
    std::vector<SoccerPlayer*> everybody;
    for (Team* team : teams) {
        for (SoccerPlayer* player : team->Players()) everybody.push_back(player);
    }
    SetAllPlayers(everybody);
    PlaceForKickOff();
    if (replayManager) replayManager->Init();
    isReady = true;
}

// ---- Play ----

void AiTest::PlaceForKickOff() {
    for (Team* team : teams) team->StartPlaying();
    SoccerPlayer* taker = TeamA().GetKickoffPlayer();
    taker->PlaceOnGround(Vec3(-1, 0, 0));
    taker->SetAngle(0);
    taker->GiveBall(BallController::Instance());
}

/// Takes the kick-off with a pass to a fixed teammate, the seventh in the team's list.
void AiTest::TakeKickOff() {
    constexpr int kSeventh = 6;
    auto* owner = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    SoccerPlayer* receiver = owner && !owner->IsGoalkeeper() ? owner->ParentTeam()->GetPlayer(kSeventh) : nullptr;
    if (!receiver) return;
    owner->SetShotPower(1);
    owner->KickoffBall(receiver);
}

void AiTest::StartPlay() {
    if (hasKickedOff) return;
    ChangeIsPlaying();
    TakeKickOff();
}

void AiTest::ChangeIsPlaying() {
    if (replayManager && replayManager->ReplayActive()) return replayManager->ReplayMode(false);
    isPlaying = !isPlaying;
    timePause = isPlaying ? nullptr : GetWorld().clock.Pause();
    if (std::exchange(hasKickedOff, true)) return;
    for (Team* team : teams) team->TeamAI()->StartPlaying();
}

void AiTest::Update() {
    if (isReady && GetWorld().GetService<Input>().WasKeyPressed(Key::Tab))
        SetManualControl(!TeamA().isPlayerControlled);
    ovladanie->SetBlockInput(true);  // touches give the ball to a footballer, so they must not count as swipes
    if (isReady && GetWorld().GetService<Input>().WasKeyPressed(Key::Space)) {
        return hasKickedOff ? ChangeIsPlaying() : StartPlay();
    }
    if (!IsPlaying()) return;
    UpdatePlayerInfo();
    for (Team* team : teams) team->TeamAI()->Tick(DeltaTime());
    CheckGoalkeeper();
}

/// Updates the camera even while play is paused.
void AiTest::LateUpdate() {
    if (GetWorld().clock.IsPaused()) cameraTarget->ForceUpdate();
}

// ---- Restarts ----

void AiTest::Goal(Team* scorer, bool /*ownGoal*/) {
    if (!IsPlaying() || !scorer) return;
    GoalScored.Raise(scorer);
    RestartWithKickOff(*OtherTeam(scorer));
}
void AiTest::BehindGoal(Branka*, BallOwner* lastToucher) { OnBallOut(lastToucher); }
void AiTest::Aut(bool, bool) {
    BallController& ball = *BallController::Instance();
    ball.WasAut();  // the ball can't go out again until it is back inside
    OnBallOut(ball.LastTouchedBy());
}

/// Restarts play with a kick-off by the team that didn't touch the ball last.
void AiTest::OnBallOut(const BallOwner* lastToucher) {
    if (IsPlaying())
        RestartWithKickOff(lastToucher && lastToucher->ParentTeam() ? *OtherTeam(lastToucher->ParentTeam()) : TeamA());
}

void AiTest::RestartWithKickOff(Team& team) { kickOffRoutine = StartRoutine(RunKickOff(team)); }

Routine AiTest::RunKickOff(Team& team) {
    constexpr float kPause = 1;
    co_await Seconds(kPause);
    BallController& ball = *BallController::Instance();
    const Stadium& stadium = *Stadium::Instance();
    for (Team* each : teams) each->CancelActions();
    ball.UpdateOwnership(nullptr);
    ball.SetParent(nullptr);
    ball.Stop();
    ball.PlaceOnGround(kZero);
    for (Team* each : teams) {
        each->ResetAllPlayers();
        stadium.ApplyKickOffPositions(*each, each == &team);
    }
    SoccerPlayer& taker = *team.GetKickoffPlayer();
    taker.PlaceOnGround(stadium.KickoffPosition()->Position());
    taker.GiveBall(&ball);
    co_await Seconds(kPause);
    for (Team* each : teams) each->TeamAI()->StartPlaying();
    TakeKickOff();
}

void AiTest::CheckGoalkeeper() {
    constexpr float kTimeout = 1;
    auto* keeper = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    const bool holds = keeper && keeper->IsGoalkeeper() && !keeper->IsLocked();
    if (!holds) wasGK_KickIn &= !BallController::Instance()->CanBeFocused();
    keeperHoldTime = holds && keeper->Controller()->IsReady() ? keeperHoldTime + DeltaTime() : 0;
    if (keeperHoldTime <= kTimeout) return;
    wasGK_KickIn = PlayFromGoal(*keeper, false);
}

// ---- Moving the ball ----

bool AiTest::CanMoveBall() const { return !BallIsLocked() && !(replayManager && replayManager->ReplayActive()); }

void AiTest::ChangeBallOwner(SoccerPlayer* player) {
    BallController& ball = *BallController::Instance();
    if (!CanMoveBall()) return;
    if (player) {
        player->GiveBall(&ball);
    } else if (ball.HasOwner()) {
        ball.Owner()->GiveBall(nullptr);
    }
}

std::optional<Vec3> AiTest::LeadPassTarget(const SoccerPlayer& owner, const SoccerPlayer& teammate) const {
    constexpr float kNear = 4, kFar = 50, kShortening = 0.25f;
    const Vec3 from = Flat(owner.Position()), at = Flat(teammate.Position());
    const Vec3 goal = Flat(OtherTeam(owner.ParentTeam())->branka->BrankarSpot());
    const auto meeting = FootballMath::LineLineIntersection(from, owner.Forward(), at, goal - at);
    if (!meeting) return {};
    const float distance = glm::distance(from, *meeting);
    return from + (*meeting - from) * (1 - kShortening * InverseLerp(kNear, kFar, distance));
}

void AiTest::PassToBest() {
    constexpr float kMinPassDistance = 4, kMaxPassDistance = 60, kStraightAhead = 30;
    BallController& ball = *BallController::Instance();
    auto* owner = dynamic_cast<SoccerPlayer*>(ball.Owner());
    if (!owner || !CanMoveBall()) return;
    Vec3 target = owner->Position() + owner->Forward() * kStraightAhead;
    float nearest = kMaxPassDistance;
    for (const SoccerPlayer* teammate : owner->ParentTeam()->Players()) {
        if (!teammate || teammate == owner || owner->IsGoalkeeper()) continue;
        if (glm::dot(teammate->Position() - owner->Position(), owner->Forward()) <= 0) continue;
        const auto point = LeadPassTarget(*owner, *teammate);
        const float distance = point ? glm::distance(*point, Flat(owner->Position())) : 0;
        if (distance <= kMinPassDistance || distance >= nearest) continue;
        target = *point;
        nearest = distance;
    }
    owner->GiveBall(nullptr);
    ball.SetIsPassed(true);
    ball.PassTo(target, 1);
}

}  // namespace Corvane::KeldarFootball::AI::v2
