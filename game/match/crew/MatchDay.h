#pragma once

#include "game/foundation/widgets/TeamStat.h"
#include "game/foundation/windows/GameWindow.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/match/crew/TeamBadge.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// A footballer's row in a line-up.
class MatchDayPlayer : public Component {
public:
    static void Describe(Type<MatchDayPlayer>& type);
    /// Displays a footballer's name and shirt number. `rowIndex` is needed because every second row has a
    /// background.
    void SetPlayer(int rowIndex, std::string_view firstName, std::string_view lastName, int jerseyNumber);

private:
    Ref<Text> num, playerName;
    Ref<Graphic> nameBg;
};

/// The line-up of one team, with its badge, ratings, formation and list of names.
class MatchDayTeam : public Component {
public:
    static void Describe(Type<MatchDayTeam>& type);
    void SetTeam(const TeamDefinition& definition, TeamSide side);

private:
    void SetFormation(const TeamDefinition& definition, Color shirtColor);

    Ref<UI::Team> team;
    Ref<Graphic> stripe;
    Ref<TeamStatsUI> stats;
    std::vector<Ref<Graphic>> formationDresses;  ///< one per position, goalkeeper first
    std::vector<Ref<Text>> formationNumber;
    std::vector<Ref<Text>> formationPlayerNames;  ///< may have fewer entries than the lists above
    Ref<Object> players;
    std::string playerPrefab;
};

/// Shows the line-ups over the pitch while both teams walk on. The first tap opens the window immediately, the second
/// shows all of its content, and the third ends the line-ups.
class MatchDay : public GameWindow, public MatchCrew {
public:
    static void Describe(Type<MatchDay>& type);

    void SetTeams(const TeamDefinition& homeTeam, const TeamDefinition& awayTeam);
    /// Prepares the window. Call ShowWindow to open it.
    void Init();
    void ShowWindow();
    void HideWindow();
    /// Handles a tap, and returns whether it ends the line-ups.
    bool Tap();

    // ---- Animation events ----

    void IncStage() { ++tapCount; }
    void PreviewEnding();
    void PreviewFinished();
    void PreviewFinishedResetPlayers();

    // ---- MatchCrew ----

    bool ShowLineUps() override;
    bool OnLineUpsTapped() override { return Tap(); }
    void OnStateChanged(GameState) override { HideWindow(); }
    void OnMatchExited() override { HideWindow(); }
    bool IsShowing() override { return isOpenOrPending; }

    void OnCreate() override;

private:
    Routine ShowAfterDelay();

    int tapsToEnd = 6;  ///< a tap that raises `tapCount` to this value ends the line-ups
    Ref<MatchDayTeam> home, away;
    Ref<Animator> animator;

    /// The number of taps and IncStage events. Negative until the animation starts. Its events raise the count, so that
    /// a single tap is enough once all content is visible.
    int tapCount = -1;
    bool isOpen = false;
    bool isOpenOrPending = false;  ///< the window is open or about to open
    DisplayTimer displayTimer{"line-ups"};
};

}  // namespace Corvane::KeldarFootball
