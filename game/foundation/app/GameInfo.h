#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The next match or level, and its outcome. The menus choose the match, the match adds the outcome, and the menus read
/// the outcome when they open again. GameInfo survives scene changes.
class GameInfo : public Component {
public:
    static void Describe(Type<GameInfo>& type);
    /// Created on first use if no scene contains one.
    static GameInfo& Instance();

    // ---- The next match or level ----

    GameType gameType = GameType::Unknown;
    SpecialMode specialMode = SpecialMode::None;
    int round = 0, stage = 0;
    int homeTeamId = 126, awayTeamId = 72;
    bool homeTeamIsPc = true, awayTeamIsPc = false;  ///< the player controls this team
    int pratciseId = 0;                              ///< id of the level, challenge or node on a cup's map
    TeamType type = TeamType::Nation;                ///< in a quick match
    KitType homeTeamKit = KitType::Home, awayTeamKit = KitType::Away;
    int homeTeamKitId = 0, awayTeamKitId = 0;  ///< ids of alternative kits
    int stadiumID = 1;                         ///< 0 for the mode's own stadium
    int weatherID = 0;                         ///< 0 for random
    int matchLength = 1;                       ///< 1 to 5

    // ---- The outcome. ResetGame keeps most of these fields, so code that has read one resets it ----

    int nextNodeId = 0;
    bool careerAnim = false;  ///< the map moves to the next node
    bool matchLost = false, nodeUpdate = false, wasQualified = false;
    int newStars = 0, oldStars = 0;
    bool isLevelsDebug = false;
    bool goToShop = false;
    int coinsToAdd = 0;  ///< counted up by the menu

    // ---- Setters: first call ResetGame, then set a mode, the teams, and the options chosen before the match ----

    void ResetGame();
    /// Calls ResetGame, so set the mode afterwards. `playerTeam` is the id of the player's team. The home team wears
    /// its first kit, the away team its second.
    void SetTeams(int home, int away, int playerTeam);
    void SetHomeTeamId(int id, bool isPc, KitType kitType, int kitId);
    void SetAwayTeamId(int id, bool isPc, KitType kitType, int kitId);
    /// `length` is ignored for career matches, whose length is fixed.
    void SetGameParams(int stadium, int weather, int length, SpecialMode mode);

    void SetQuickMatchGame(TeamType teams);
    void SetSeasonGame(int newRound);  ///< rounds start at 1; lower values are ignored
    void SetTournamentGame(int newStage, int newRound);
    void SetCareerGame(int newRound);
    void SetPratciseGame(int id);
    void SetChallengeGame(int id, SpecialMode mode);
    void SetLevelsDebugGame(int id);
    /// Selects a node on a cup's map. For a match, also pass its round in the group stage, or its stage after that.
    void SetCupGame(GameType cup, int id, int newRound = 0, int newStage = 0);

    void OnCreate() override;
    void OnDestroy() override;

private:
    static inline GameInfo* instance = nullptr;
};

}  // namespace Corvane::KeldarFootball
