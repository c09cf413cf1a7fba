#include "game/debug/AiTest.h"

#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "game/ai/AiTestTeam.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/debug/ReplayManagerAiTest.h"
#include "game/foundation/app/GameInfo.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
const Register<AiTest> kRegistered;
}

void AiTest::Describe(Type<AiTest>& type) {
    type.Field("teams", &AiTest::teams);
    type.Field("regionFactory", &AiTest::regionFactory);
    type.Field("replayManager", &AiTest::replayManager).Optional();
    type.Field("playerPrefab", &AiTest::playerPrefab);
    type.Field("gkPrefab", &AiTest::gkPrefab);
    type.Action("PassToBest", &AiTest::PassToBest);
}

Team* AiTest::OtherTeam(const Team* team) const {
    return team == teams[0] ? teams[1] : team == teams[1] ? teams[0] : nullptr;
}

TeamAIBase* AiTest::OtherTeam(const TeamAIBase* ai) const {
    for (const Team* team : teams) {
        if (ai && team->TeamAI() == ai) return OtherTeam(team)->TeamAI();
    }
    return nullptr;
}

void AiTest::OnStart() { StartRoutine(Prepare()); }

/// Ends when its flag is there, or is known to be missing.
Routine AiTest::LoadFlag(const TeamDefinition& definition) {
    const auto isKnown = std::make_shared<bool>(false);
    PictureOnDemand::Shared flag;
    if (definition.GetOrLoadFlag(flag, [isKnown](const PictureOnDemand::Shared&) { *isKnown = true; })) co_return;
    co_await Until([known = isKnown.get()] { return *known; });
}

Routine AiTest::CreateTeam(Team& team, int teamId) {
    const auto& teamDatabase = Database::Get<TeamDatabase>();
    team.teamDefinition = teamDatabase.GetTeamById(teamId);
    if (!team.teamDefinition) {
        Log::Warning(Format("there is no team {0}: another one plays", teamId));
        team.teamDefinition = &teamDatabase.AllTeams().at(size_t(team.teamSide));
    }
    team.Setup(team.teamDefinition->id, team.teamSide, team.fieldSide);
    const TeamDefinition* definition = team.teamDefinition;
    co_await LoadFlag(*definition);
    const TeamDefinition* opponents = OtherTeam(&team)->teamDefinition;
    const bool isHome = team.teamSide == TeamSide::Home;
    const bool isSame = opponents && opponents->gkJerseyId == definition->gkJerseyId;
    Squad squad{.playerTemplate = playerPrefab,
                .goalkeeperTemplate = gkPrefab,
                .roster = Database::Get<PlayerDatabase>().GetPlayersByTeamId(team.id),
                .jersey = isHome ? &definition->homeJersey : &definition->awayJersey,
                .goalkeeperJersey = teamDatabase.GetGoalieJerseyById(isSame ? definition->gkAlternateJerseyId
                                                                            : definition->gkJerseyId)};
    co_await team.CreatePlayers(std::move(squad));
}

Routine AiTest::Prepare() {
    const GameInfo& info = GameInfo::Instance();
    co_await CreateTeam(TeamA(), info.homeTeamId);
    co_await CreateTeam(TeamB(), info.awayTeamId);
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
    taker->SetPosition(Vec3(-1, 0, 0), true);
    taker->SetAngle(0);
    taker->GiveBall(BallController::Instance());
}

/// The seventh of his team gets the first ball.
void AiTest::PassKickOff() {
    constexpr int kSeventh = 6;
    auto* owner = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    SoccerPlayer* receiver = owner && !owner->IsGoalkeeper() ? owner->ParentTeam()->GetPlayer(kSeventh) : nullptr;
    if (!receiver) return;
    owner->SetShotPower(1);
    owner->KickoffBall(receiver);
}

void AiTest::Begin() {
    if (wasKickoff) return;
    ChangeIsPlaying();
    PassKickOff();
}

void AiTest::ChangeIsPlaying() {
    if (replayManager && replayManager->ReplayActive()) return replayManager->ReplayMode(false);
    isPlaying = !isPlaying;
    GetWorld().clock.scale = isPlaying ? 1 : 0;
    if (std::exchange(wasKickoff, true)) return;
    for (Team* team : teams) team->TeamAI()->StartPlaying();
}

void AiTest::Update() {
    if (isReady && GetWorld().Use<Input>().WentDown(Key::Space)) {
        return wasKickoff ? ChangeIsPlaying() : Begin();
    }
    const MatchRules* match = MatchRules::Instance();
    if (!isPlaying || (match && !match->IsPlaying())) return;
    UpdatePlayerInfo();
    for (Team* team : teams) team->TeamAI()->Tick(Delta());
}

// ---- What a developer does with the ball ----

bool AiTest::MayMoveBall() const {
    const MatchRules* match = MatchRules::Instance();
    return !(match && match->BallIsLocked()) && !(replayManager && replayManager->ReplayActive());
}

void AiTest::ChangeBallOwner(SoccerPlayer* player) {
    BallController& ball = *BallController::Instance();
    if (!MayMoveBall()) return;
    if (player) {
        player->GiveBall(&ball);
    } else if (ball.HasOwner()) {
        ball.Owner()->GiveBall(nullptr);
    }
}

std::optional<Vec3> AiTest::LeadPoint(const SoccerPlayer& owner, const SoccerPlayer& mate) const {
    constexpr float kNear = 4, kFar = 50, kShortening = 0.25f;
    const Vec3 from = Flat(owner.Position()), at = Flat(mate.Position());
    const Vec3 goal = Flat(static_cast<AiTestTeam*>(OtherTeam(owner.ParentTeam())->TeamAI())->BrankaPosition());
    const auto meeting = FootballMath::LineLineIntersection(from, owner.Forward(), at, goal - at);
    if (!meeting) return {};
    const float distance = glm::distance(from, *meeting);
    return from + (*meeting - from) * (1 - kShortening * InverseLerp(kNear, kFar, distance));
}

void AiTest::PassToBest() {
    constexpr float kMinPassDistance = 4, kMaxPassDistance = 60, kStraightAhead = 30;
    BallController& ball = *BallController::Instance();
    auto* owner = dynamic_cast<SoccerPlayer*>(ball.Owner());
    if (!owner || !MayMoveBall()) return;
    Vec3 target = owner->Position() + owner->Forward() * kStraightAhead;
    float nearest = kMaxPassDistance;
    for (const SoccerPlayer* mate : owner->ParentTeam()->Players()) {
        if (!mate || mate == owner || owner->IsGoalkeeper()) continue;
        if (glm::dot(mate->Position() - owner->Position(), owner->Forward()) <= 0) continue;
        const auto point = LeadPoint(*owner, *mate);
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
