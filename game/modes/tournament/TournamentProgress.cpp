#include "game/modes/tournament/TournamentProgress.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/SeasonTable.h"

namespace Corvane::KeldarFootball {

// ---- Tie ----

void TournamentProgressMatchResult::Describe(Type<TournamentProgressMatchResult>& type) {
    type.Fields<&TournamentProgressMatchResult::homeGoals, &TournamentProgressMatchResult::awayGoals,
                &TournamentProgressMatchResult::winner>();
}

void TournamentProgressMatch::Describe(Type<TournamentProgressMatch>& type) {
    type.Fields<&TournamentProgressMatch::stage, &TournamentProgressMatch::firstTeamID,
                &TournamentProgressMatch::secondTeamID, &TournamentProgressMatch::firstGame,
                &TournamentProgressMatch::secondGame, &TournamentProgressMatch::hasTwoMatches>();
}

TournamentProgressMatch::TournamentProgressMatch(int stage, int firstId, int secondId)
    : stage(stage),
      firstTeamID(firstId),
      secondTeamID(secondId),
      hasTwoMatches(stage < TournamentProgress::kFinalStage) {}

void TournamentProgressMatch::AddResult(const TournamentProgressMatchResult& result) {
    if (!WasPlayed()) (firstGame ? secondGame : firstGame) = result;
}

int TournamentProgressMatch::WinnerID() const {
    if (!WasPlayed()) return 0;
    const TournamentProgressMatchResult& last = secondGame ? *secondGame : *firstGame;
    if (last.winner > 0) return last.winner == 1 ? firstTeamID : secondTeamID;
    const int first = firstGame->homeGoals + (secondGame ? secondGame->homeGoals : 0);
    const int second = firstGame->awayGoals + (secondGame ? secondGame->awayGoals : 0);
    return first > second ? firstTeamID : first < second ? secondTeamID : 0;
}

namespace {

/// Simulates the next game of a knockout tie, followed by a shoot-out if the tie is level.
void AutoPlayGame(TournamentProgressMatch& tie) {
    TournamentProgressMatchResult game;
    Utils::AutoPlayGame(tie.firstTeamID, tie.secondTeamID, game.homeGoals, game.awayGoals);
    tie.AddResult(game);
    if (!tie.WasPlayed() || tie.WinnerID() != 0) return;
    int first = 0, second = 0;
    while (first == second) first = Utils::RandomPenaltyScore(), second = Utils::RandomPenaltyScore();
    TournamentProgressMatchResult& last = tie.secondGame ? *tie.secondGame : *tie.firstGame;
    ++(first > second ? last.homeGoals : last.awayGoals);
    last.winner = first > second ? 1 : 2;
}

}  // namespace

// ---- Store ----

void TournamentProgressSave::Describe(Type<TournamentProgressSave>& type) {
    type.Fields<&TournamentProgressSave::matches, &TournamentProgressSave::stats, &TournamentProgressSave::version,
                &TournamentProgressSave::kitType, &TournamentProgressSave::alternativeKitId>();
}

/// Whether the save is consistent: each tie must be between the winners of two ties of the previous stage.
bool TournamentProgress::IsSaveValid() const {
    const auto& teams = Database::Get<TeamDatabase>();
    std::set<int> nations;
    for (const TournamentProgressMatch* tie : MatchesPerStage(0)) {
        for (const int id : {tie->firstTeamID, tie->secondTeamID}) {
            if (!teams.GetTeamById(id) || !nations.insert(id).second) return false;
        }
    }
    if (nations.size() != size_t(kNationCount)) return false;
    size_t tieCount = MatchesPerStage(0).size();
    for (int stage = 1; stage <= kFinalStage; ++stage) {
        const auto previous = MatchesPerStage(stage - 1), current = MatchesPerStage(stage);
        tieCount += current.size();
        if (current.empty()) continue;
        if (current.size() != previous.size() / 2) return false;
        for (size_t i = 0; i < current.size(); ++i) {
            const bool isConsistent = current[i]->firstTeamID == previous[2 * i]->WinnerID() &&
                                      current[i]->secondTeamID == previous[2 * i + 1]->WinnerID() &&
                                      current[i]->firstTeamID > 0 && current[i]->secondTeamID > 0;
            if (!isConsistent) return false;
        }
    }
    return tieCount == save.matches.size();
}

int TournamentProgress::PlayerTeamId() { return GameData::GetIntOr(Core::SelectedTournamentTeamIDKey, 0); }
void TournamentProgress::Cancel() { GameData::SetInt(Core::SelectedTournamentTeamIDKey, 0); }

bool TournamentProgress::Load() {
    if (PlayerTeamId() == 0) return false;
    TournamentProgress& progress = Instance();
    if (progress.LoadProgress() && progress.GetStage(PlayerTeamId()) >= 0) return true;
    if (!progress.HasLoadError()) Cancel();
    return false;
}

void TournamentProgress::SetCurrentKit(KitType type, int kitId, bool doSave) {
    save.kitType = type;
    save.alternativeKitId = kitId;
    if (doSave) SaveProgress();
}
void TournamentProgress::GetCurrentKit(KitType& type, int& kitId) const {
    type = save.kitType;
    kitId = save.alternativeKitId;
}

// ---- Queries ----

std::vector<const TournamentProgressMatch*> TournamentProgress::MatchesPerStage(int stage) const {
    std::vector<const TournamentProgressMatch*> ties;
    for (const TournamentProgressMatch& tie : save.matches) {
        if (tie.stage == stage) ties.push_back(&tie);
    }
    return ties;
}

const TournamentProgressMatch* TournamentProgress::NextMatch() const {
    const int team = PlayerTeamId();
    const auto next =
        std::ranges::find_if(save.matches, [team](const auto& tie) { return tie.HasTeam(team) && !tie.WasPlayed(); });
    return next == save.matches.end() ? nullptr : &*next;
}

int TournamentProgress::GetStage(int teamId) const {
    int furthest = -1;
    for (const TournamentProgressMatch& tie : save.matches) {
        if (tie.HasTeam(teamId)) furthest = tie.stage;
    }
    return furthest;
}

bool TournamentProgress::PlayoffEnded() const { return ChampionId() != 0; }
int TournamentProgress::ChampionId() const {
    const bool hasFinal = !save.matches.empty() && save.matches.back().stage == kFinalStage;
    return hasFinal ? save.matches.back().WinnerID() : 0;
}

std::string TournamentProgress::StageName(int stage) { return Loc::Get(Format("tournament_stage{0}", stage)); }

std::string TournamentProgress::FinalResultText() const {
    const int nation = PlayerTeamId(), stage = GetStage(nation);
    if (ChampionId() == nation) return Loc::Get("tournament_won");
    return stage == kFinalStage ? PlaceToFullText(2) : Format(Loc::Get("tournament_out"), StageName(stage));
}

std::string TournamentProgress::NextStepText() const {
    const TournamentProgressMatch* next = NextMatch();
    if (!next) return FinalResultText();
    if (next->firstGame) return Loc::Get("tournament_info_2");
    const int opponent = next->firstTeamID == PlayerTeamId() ? next->secondTeamID : next->firstTeamID;
    return Format(Loc::Get("match_next"), StageName(next->stage),
                  Database::Get<TeamDatabase>().GetTeamById(opponent)->ShortName());
}

TeamStats* TournamentProgress::GetStatsForTeam(int teamId) {
    const auto found = std::ranges::find(save.stats, teamId, &TeamStats::TeamId);
    return found == save.stats.end() ? nullptr : &*found;
}

// ---- Actions ----

void TournamentProgress::Start(int teamId, KitType kit, int kitId) {
    const SaveTransaction transaction;
    std::vector<int> nations;
    for (const TeamDefinition* team : Database::Get<TeamDatabase>().Nations()) nations.push_back(team->id);
    World::Get().random.Shuffle(std::span(nations));
    const size_t index = size_t(std::ranges::find(nations, teamId) - nations.begin());
    if (index >= size_t(kNationCount)) std::swap(nations[0], nations[index]);

    TournamentProgress& progress = Instance();
    progress.save = {};
    for (size_t i = 0; i < size_t(kNationCount); i += 2)
        progress.save.matches.emplace_back(0, nations[i], nations[i + 1]);
    TeamStats& teamStats = progress.save.stats.emplace_back(teamId, GameType::Tournament);
    for (const TeamPlayerDefinition* player : Database::Get<PlayerDatabase>().GetPlayersByTeamId(teamId)) {
        teamStats.AddPlayer(player->playerId);
    }
    progress._loaded = true;
    GameData::SetInt(Core::SelectedTournamentTeamIDKey, teamId);
    GameData::SetInt(Core::TournamentVersionKey, TournamentProgressSave::kVersion);
    World::Get().GetService<Preferences>().SetInt("tournamentMatchLost", 0);
    ProgressEvents::ResetAchiev(Core::AchievementTournamentGoalsId);
    progress.SetCurrentKit(kit, kitId, false);
    progress.SimulateMatchesBefore(*progress.NextMatch());
    progress.SaveProgress();
}

size_t TournamentProgress::IndexOf(const TournamentProgressMatch& match) const {
    const auto ties = MatchesPerStage(match.stage);
    return size_t(std::ranges::find(ties, &match) - ties.begin());
}

void TournamentProgress::SimulateMatches(int stage, size_t firstIndex, size_t endIndex) {
    size_t index = 0;
    for (TournamentProgressMatch& tie : save.matches) {
        if (tie.stage != stage) continue;
        if (index >= firstIndex && index < endIndex) AutoPlayGame(tie);
        ++index;
    }
}

void TournamentProgress::SimulateMatchesBefore(const TournamentProgressMatch& playerMatch) {
    SimulateMatches(playerMatch.stage, 0, IndexOf(playerMatch));
}

void TournamentProgress::StartStage(int stage) {
    std::vector<int> winners;
    for (const TournamentProgressMatch* tie : MatchesPerStage(stage - 1)) winners.push_back(tie->WinnerID());
    for (size_t i = 0; i + 1 < winners.size(); i += 2) save.matches.emplace_back(stage, winners[i], winners[i + 1]);
}

void TournamentProgress::SimulateRemainingStages(int stage) {
    constexpr size_t kAll = kNationCount;
    for (; stage <= kFinalStage; ++stage) {
        SimulateMatches(stage, 0, kAll);
        if (stage == kFinalStage) return;
        SimulateMatches(stage, 0, kAll);
        StartStage(stage + 1);
    }
}

void TournamentProgress::RequestEndScreen(bool isWon) {
    auto& preferences = World::Get().GetService<Preferences>();
    preferences.SetInt("finished", Core::TypeTournament);
    if (isWon) preferences.SetInt("reward", Core::TypeTournament);
}

bool TournamentProgress::ContinueProgress(int stage, int playerGoals, int opponentGoals,
                                          std::optional<bool> wonShootout) {
    constexpr size_t kAll = kNationCount;
    auto* tie = const_cast<TournamentProgressMatch*>(NextMatch());
    if (!tie || tie->stage != stage) return false;
    const SaveTransaction transaction;
    const int team = PlayerTeamId();
    const bool isFirstTeam = tie->firstTeamID == team;
    const int winner = !wonShootout ? 0 : *wonShootout == isFirstTeam ? 1 : 2;
    tie->AddResult({isFirstTeam ? playerGoals : opponentGoals, isFirstTeam ? opponentGoals : playerGoals, winner});
    const size_t tieIndex = IndexOf(*tie);

    // Simulate the other ties in bracket order, starting after the player's tie.
    SimulateMatches(stage, tieIndex + 1, kAll);
    if (!tie->WasPlayed()) {
        SimulateMatches(stage, 0, tieIndex);
    } else if (stage == kFinalStage) {
        RequestEndScreen(tie->WinnerID() == team);
    } else {
        const bool hasAdvanced = tie->WinnerID() == team;
        StartStage(stage + 1);
        if (hasAdvanced) {
            SimulateMatchesBefore(*NextMatch());
        } else {
            SimulateRemainingStages(stage + 1);
            RequestEndScreen(false);
        }
    }
    SaveProgress();
    return true;
}

}  // namespace Corvane::KeldarFootball
