#include "game/match/crew/Spectators.h"

#include "game/catalogue/Kits.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/match/director/Game.h"
#include "game/match/director/ScorerCelebrationSpot.h"
#include "game/modes/Wardrobe.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Spectators> kSpectators;
}

const Kit& KitOf(const Game& match, TeamSide side) {
    static const Kit kDefaultKit;
    const TeamJersey& jersey = CurrentJerseyOf(*match.TeamOf(side).teamDefinition, side);
    const Kit* kit = Database::Get<KitDatabase>().GetKitById(jersey.id);
    return kit ? *kit : kDefaultKit;
}

void Spectators::Describe(Type<Spectators>& type) { type.Fields<&Spectators::confetti, &Spectators::cannons>(); }

void Spectators::SetUp(Game& game) {
    match = &game;
    game.ShotReachedGoal.Subscribe<&Spectators::OnShotReachedGoal>(this);
    game.PlayStopped.Subscribe<&Spectators::OnPlayStopped>(this);
    if (auto* foundScenery = GetWorld().FindFirst<StadiumScenery>()) {
        const Kit &home = KitOf(game, TeamSide::Home), &away = KitOf(game, TeamSide::Away);
        foundScenery->SetTeamColors(home.shirt, away.shirt, {home.secondaryColor, away.secondaryColor});
    }
}

// ---- Excitement ----

void Spectators::OnGoalScored(const GoalReport& report) {
    Cheer(report.scoringSide);
    if (match && !report.isShootout && !report.isOwnGoal) FireCannons(report.scoringSide);
}

void Spectators::Cheer(TeamSide side) {
    constexpr float kDuration = 5;
    cheerTimeLeft = kDuration;
    cheeringSide = side;
    if (!scenery) return;
    scenery->SetCrowdMood(side, 1);  // immediately, not gradually
    scenery->SetCrowdMood(side == TeamSide::Home ? TeamSide::Away : TeamSide::Home, 0);
}

void Spectators::Gasp() {
    constexpr float kDuration = 1.4f;
    gaspTimeLeft = kDuration;
}

void Spectators::OnShotReachedGoal(TeamSide, bool isSaved) {
    if (isSaved && BallController::Instance()->Movement()->IsShot()) Gasp();
}

void Spectators::OnPlayStopped(RestartType restart, Team&) {
    constexpr float kNearMissDistance = 16;  // distance from the centre of the goal
    const bool isBehindGoal = restart == RestartType::GoalKick || restart == RestartType::Corner;
    if (isBehindGoal && std::abs(BallController::Instance()->Position().z) < kNearMissDistance) Gasp();
}

bool Spectators::OnRefereeSignal(const RefereeSignal& signal) {
    if (signal.isLongWhistle) Gasp();
    return false;
}

float Spectators::TargetMood(TeamSide side) const {
    constexpr float kCalm = 0.1f, kNearGoal = 0.4f, kNearDistance = 25, kWelcome = 0.5f, kGasp = 0.8f;
    if (cheerTimeLeft > 0) return side == cheeringSide ? 1 : -1;
    if (gaspTimeLeft > 0) return kGasp;
    if (match && match->gameState == GameState::MatchPreview) return kWelcome;
    const BallController* ball = BallController::Instance();
    const Stadium* stadium = Stadium::Instance();
    const GameBase* game = GameBase::Instance();
    if (!ball || !stadium || !game || !game->IsPlaying()) return kCalm;
    const bool isNear = std::ranges::any_of(std::array{FieldSide::Left, FieldSide::Right}, [&](FieldSide goalSide) {
        return glm::distance(Flat(ball->Position()), Flat(stadium->GoalShootPoint(goalSide)->Position())) <
               kNearDistance;
    });
    return isNear ? kNearGoal : kCalm;
}

void Spectators::Update() {
    constexpr float kMoodRate = 1.5f;  // per second
    if (!scenery) scenery = GetWorld().FindFirst<StadiumScenery>();
    if (!scenery) return;  // the stadium's scene is still loading
    for (float* remaining : {&cheerTimeLeft, &gaspTimeLeft}) *remaining = std::max(*remaining - DeltaTime(), 0.0f);
    for (const TeamSide side : {TeamSide::Home, TeamSide::Away}) {
        scenery->SetCrowdMood(side, MoveTowards(scenery->CrowdMood(side), TargetMood(side), kMoodRate * DeltaTime()));
    }
}

// ---- Confetti ----

/// Shoots paper in the team's colours into the air on both sides of the goal where the ball is.
void Spectators::FireCannons(TeamSide side) {
    const bool isLeftGoal = BallController::Instance()->Position().x < 0;
    const Kit& kit = KitOf(*match, side);
    for (Emitter* cannon : cannons) {
        cannon->GetObject().Parent()->SetLocalRotation(YawRotation(isLeftGoal ? 180.0f : 0.0f));
        cannon->randomTints = {kit.shirt, kit.secondaryColor};
        cannon->Play();
    }
}

void Spectators::OnGoalCelebrationStarted(SoccerPlayer& scorer, bool isOwnGoal) {
    constexpr float kHeight = 11, kPrewarmTime = 4;
    const Team& team = *scorer.ParentTeam();
    if (isOwnGoal) return;
    const Kit& kit = KitOf(*match, team.teamSide);
    confetti->randomTints = {kit.shirt, kit.secondaryColor};
    confetti->GetObject().SetPosition(ScorerCelebrationSpot(scorer) + kUp * kHeight);
    confetti->Play();
    confetti->Prewarm(kPrewarmTime);
}

void Spectators::OnGoalCelebrationEnded() { confetti->Stop(); }

}  // namespace Corvane::KeldarFootball
