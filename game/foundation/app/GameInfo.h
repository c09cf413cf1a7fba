#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What a level or match has changed on the map that it was started from. When the map opens again, it animates these
/// changes.
struct MapUpdate {
    bool careerAnim = false;         ///< whether there is a first win, or more stars than before, to animate
    int oldStars = 0, newStars = 0;  ///< before and after a level of a cup; 0 for other levels and for matches
    bool wasQualified = false;       ///< the player had enough stars for the cup's matches even before this level
    bool matchLost = false;          ///< the match has to be played again
};

/// Passes data between the menus and the matches: the selected match or level, and its outcome. Kept across scene
/// changes.
class GameInfo : public Component {
public:
    static void Describe(Type<GameInfo>& type);
    /// The only instance. Created on first use if no scene contains one.
    static GameInfo& Instance();

    // ---- The next match or level ----

    GameType gameType = GameType::Unknown;
    SpecialMode specialMode = SpecialMode::None;
    int round = 0, stage = 0;
    int homeTeamId = 126, awayTeamId = 72;
    bool homeTeamIsPc = true, awayTeamIsPc = false;  ///< whether the player controls the team
    int pratciseId = 0;                              ///< id of the level, challenge or cup map node
    TeamType type = TeamType::Nation;                ///< for quick matches only
    KitType homeTeamKit = KitType::Home, awayTeamKit = KitType::Away;
    int homeTeamKitId = 0, awayTeamKitId = 0;  ///< ids of alternative kits
    int stadiumID = 1;                         ///< 0 for the mode's default stadium
    int weatherID = 0;                         ///< 0 for random
    int matchLength = 1;                       ///< a setting from 1 to 5
    bool isLevelsDebug = false;                ///< started from the developers' map of all mini-games

    // ---- The outcome ----

    MapUpdate mapUpdate;  ///< read and reset by the map
    // ResetGame keeps the following fields, because they concern the menu and not the match.
    bool goToShop = false;  ///< opens the shop before the screen of the mode that was played; reset by the menu
    int coinsToAdd = 0;     ///< coins that were earned but aren't included in the menu's coin counter yet

    // ---- Setters: call ResetGame first, then set a mode, the teams and the match options ----

    void ResetGame();
    /// Selects the teams of the next match. The home team wears its home kit, and the away team its away kit. Resets
    /// all other options, so set the game mode afterwards.
    void SetTeams(int homeId, int awayId, int playerTeamId);
    void SetHomeTeamId(int id, bool isPlayerControlled, KitType kitType, int kitId);
    void SetAwayTeamId(int id, bool isPlayerControlled, KitType kitType, int kitId);
    /// Sets the stadium, weather, length and special rules of the match. Career matches have a fixed length and ignore
    /// `lengthSetting`.
    void SetGameParams(int stadiumId, int weatherId, int lengthSetting, SpecialMode mode);

    void SetQuickMatchGame(TeamType teamType);
    void SetSeasonGame(int newRound);  ///< rounds start at 1; lower values are ignored
    void SetTournamentGame(int newStage, int newRound);
    void SetCareerGame(int newRound);
    void SetPratciseGame(int id);
    void SetChallengeGame(int id, SpecialMode mode);
    void SetLevelsDebugGame(int id);
    /// Selects the node `id` on a cup's map. If the node is a match, also pass `newRound` for the group stage, or
    /// `newStage` for the knockout stage.
    void SetCupGame(GameType cup, int id, int newRound = 0, int newStage = 0);

    void OnCreate() override;
    void OnDestroy() override;

private:
    static inline GameInfo* instance = nullptr;
};

}  // namespace Corvane::KeldarFootball
