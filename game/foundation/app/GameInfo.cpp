#include "game/foundation/app/GameInfo.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GameInfo> kGameInfo;
}

void GameInfo::Describe(Type<GameInfo>&) {}

GameInfo& GameInfo::Instance() {
    if (!instance) World::Get().Create("__GameInfo").Add<GameInfo>();
    return *instance;
}

void GameInfo::OnCreate() {
    if (!instance) instance = this;
    GetWorld().MakePersistent(GetObject());
}

void GameInfo::OnDestroy() {
    if (instance == this) instance = nullptr;
}

void GameInfo::ResetGame() {
    gameType = GameType::Unknown;
    specialMode = SpecialMode::None;
    round = stage = 0;
    homeTeamId = awayTeamId = 0;
    homeTeamIsPc = true;
    awayTeamIsPc = false;
    pratciseId = 0;
    type = TeamType::Nation;
    homeTeamKit = KitType::Home;
    awayTeamKit = KitType::Away;
    homeTeamKitId = awayTeamKitId = 0;
    stadiumID = weatherID = matchLength = 0;
    isLevelsDebug = false;
    mapUpdate = {};
}

void GameInfo::SetTeams(int homeId, int awayId, int playerTeamId) {
    ResetGame();
    SetHomeTeamId(homeId, homeId == playerTeamId, KitType::Home, 0);
    SetAwayTeamId(awayId, awayId == playerTeamId, KitType::Away, 0);
}

void GameInfo::SetHomeTeamId(int id, bool isPlayerControlled, KitType kitType, int kitId) {
    homeTeamId = id;
    homeTeamIsPc = isPlayerControlled;
    homeTeamKit = kitType;
    homeTeamKitId = kitId;
}

void GameInfo::SetAwayTeamId(int id, bool isPlayerControlled, KitType kitType, int kitId) {
    awayTeamId = id;
    awayTeamIsPc = isPlayerControlled;
    awayTeamKit = kitType;
    awayTeamKitId = kitId;
}

void GameInfo::SetGameParams(int stadiumId, int weatherId, int lengthSetting, SpecialMode mode) {
    stadiumID = stadiumId;
    weatherID = weatherId;
    specialMode = mode;
    if (gameType != GameType::RealCareer) matchLength = lengthSetting;
}

void GameInfo::SetQuickMatchGame(TeamType teamType) {
    gameType = GameType::QuickMatch;
    type = teamType;
}

void GameInfo::SetSeasonGame(int newRound) {
    if (newRound <= 0) return;
    gameType = GameType::Season;
    round = newRound;
}

void GameInfo::SetTournamentGame(int newStage, int newRound) {
    if (newStage < 0 || newRound < 0) return;
    gameType = GameType::Tournament;
    stage = newStage;
    round = newRound;
}

void GameInfo::SetCareerGame(int newRound) {
    if (newRound <= 0) return;
    gameType = GameType::RealCareer;
    round = newRound;
    matchLength = 2;
}

void GameInfo::SetPratciseGame(int id) {
    gameType = GameType::Pratcise;
    pratciseId = id;
}

void GameInfo::SetChallengeGame(int id, SpecialMode mode) {
    gameType = GameType::DailyChallenge;
    pratciseId = id;
    specialMode = mode;
}

void GameInfo::SetLevelsDebugGame(int id) {
    gameType = GameType::DailyChallenge;
    pratciseId = id;
    isLevelsDebug = true;
}

void GameInfo::SetCupGame(GameType cup, int id, int newRound, int newStage) {
    gameType = cup;
    pratciseId = id;
    round = newRound;
    stage = newStage;
}

}  // namespace Corvane::KeldarFootball
