#include "game/debug/AiTest.h"

#include "engine/base/Format.h"
#include "game/ai/AiTestTeam.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/GameInfo.h"
#include "game/pitch/MatchRules.h"
#include "game/pitch/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
const Register<AiTest> kRegistered;
}

void AiTest::Describe(Type<AiTest>& type) {
    type.Field("teams", &AiTest::teams);
    type.Field("regionFactory", &AiTest::regionFactory);
    type.Field("aiOnly", &AiTest::aiOnly);
    type.Field("playerPrefab", &AiTest::playerPrefab);
    type.Field("gkPrefab", &AiTest::gkPrefab);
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

Routine AiTest::CreateTeam(Team& team, int teamId) {
    const auto& teamDatabase = Database::Get<TeamDatabase>();
    team.teamDefinition = teamDatabase.GetTeamById(teamId);
    if (!team.teamDefinition) {
        Log::Warning(Format("there is no team {0}: another one plays", teamId));
        team.teamDefinition = &teamDatabase.AllTeams().at(size_t(team.teamSide));
    }
    team.Setup(team.teamDefinition->id, team.teamSide, team.fieldSide);
    const TeamDefinition* definition = team.teamDefinition;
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
    for (Team* team : teams) team->StartPlaying();
    isReady = true;
}

void AiTest::ChangeIsPlaying() {
    isPlaying = !isPlaying;
    GetWorld().clock.scale = isPlaying ? 1 : 0;
    if (std::exchange(wasKickoff, true)) return;
    for (Team* team : teams) team->TeamAI()->StartPlaying();
}

void AiTest::Update() {
    const MatchRules* match = MatchRules::Instance();
    if (!isPlaying || (match && !match->IsPlaying())) return;
    UpdatePlayerInfo();
    for (Team* team : teams) team->TeamAI()->Tick(Delta());
}

}  // namespace Corvane::KeldarFootball::AI::v2
