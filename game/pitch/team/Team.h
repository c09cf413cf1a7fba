#pragma once

#include "game/pitch/team/Formations.h"

namespace Corvane::KeldarFootball {

class BallOwner;
class Branka;
class SoccerPlayer;
class TeamAIBase;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// The data that a team's footballers are created from.
struct Squad {
    /// Templates of the footballers. If there is none for the goalkeeper, slot 0 stays empty.
    std::string playerTemplate, goalkeeperTemplate;
    std::vector<const TeamPlayerDefinition*> roster;  ///< by slot; may be shorter than the formation
    const TeamJersey *jersey = nullptr, *goalkeeperJersey = nullptr;
    int captainId = 0;            ///< 0 for the team's own captain
    bool hasShirtNumbers = true;  ///< if false, shirts have no numbers yet
};

/// A team in a match or level: its footballers, the half it defends, its goal and its AI. Slot 0 is the goalkeeper. The
/// footballer in the last slot takes kick-offs and corners. Empty slots are skipped.
///
/// Team.cpp contains setup and queries, TeamSquad.cpp creates the footballers, TeamOrders.cpp contains actions of all
/// footballers, and TeamSetPieces.cpp contains the takers and positions of set pieces.
class Team : public Component {
public:
    static void Describe(Type<Team>& type);

    bool isPlayerControlled = false;  ///< whether the player controls this team
    Ref<Branka> branka;               ///< the goal that the team defends
    TeamSide teamSide = TeamSide::Home;
    FieldSide fieldSide = FieldSide::Left;  ///< doesn't change at half-time
    const TeamDefinition* teamDefinition = nullptr;
    std::string aiFormation;  ///< content address of an AITeamFormation
    int id = 0;

    /// True if both are the home team, both are the away team, or both are nullptr.
    static bool IsSameTeam(const Team* a, const Team* b) { return a == b || (a && b && a->teamSide == b->teamSide); }

    void Setup(int teamId, TeamSide side, FieldSide field);
    TeamAIBase* TeamAI() const { return teamAi; }

    // ---- Footballers ----

    std::span<const Ref<SoccerPlayer>> Players() const;
    int PlayerCount() const { return int(players.size()); }
    SoccerPlayer* GetPlayer(int index) const;
    SoccerPlayer* Brankar() const { return GetPlayer(0); }
    void SetBrankar(SoccerPlayer* player);
    /// Assigns the team and numbers to the footballers, in slot order, and notifies the team's AI.
    void SetPlayers(std::span<SoccerPlayer* const> value);
    /// Creates the footballers, one per frame: the goalkeeper, then one for each other slot of `aiFormation`. Calls are
    /// ignored while this is running.
    Routine CreatePlayers(Squad squad);
    /// Places the goalkeeper in his goal.
    void SetupBrankarByFieldSide();
    void SetupPlayersByFieldSide(bool resetPosition);
    void SwitchSide();
    void StartPlaying();
    bool IsPlaying() const { return isPlaying; }

    // ---- Queries ----

    /// True if one of the team's footballers has the ball or had it last. Deflections by opponents don't change that.
    bool HasBall() const;
    /// The footballer nearest to a position, excluding `skip`. Ties go to the lower slot.
    SoccerPlayer* GetClosestPlayer(Vec3 position, const BallOwner* skip = nullptr, bool includeGoalkeeper = false,
                                   const std::function<bool(SoccerPlayer&)>& condition = {}) const;
    /// Returns the first footballer in slot order. Despite the name, the choice isn't random.
    SoccerPlayer* GetRandomPlayer(const BallOwner* skip, bool includeGoalkeeper) const;
    SoccerPlayer* GetPlayerByID(int playerId) const;
    SoccerPlayer* GetPlayerByFormation(TeamPositionType type, TeamPositionSide side) const;

    // ---- Actions of all footballers ----

    void StopAllPlayers();
    void ForceStopAllPlayers();
    /// Cancels the current actions of all footballers. Otherwise, a footballer who has started a kick could still hit a
    /// ball that has been moved in the meantime.
    void CancelActions();
    void ResetAllPlayers(std::optional<float> lerp = {});
    void ResetAnimSpeed();
    void BlockGoalPlayerAnimations(bool block);
    void LookAt(Vec3 point, bool skipGk);
    void Cry(bool on);
    /// Starts or ends the celebration. The scorer runs to `celebrationPoint`, if given.
    void Celebrate(bool on, const Vec3* celebrationPoint = nullptr, SoccerPlayer* scorer = nullptr);
    /// Makes everybody except the goalkeeper run onto the pitch, one after the other.
    void Vybeh(Vec3 entry);
    void StopVybeh();
    void DoSatne(bool opposite);

    // ---- Set pieces ----

    SoccerPlayer* GetKickoffPlayer() const;
    SoccerPlayer* GetCornerKickShooter() const { return GetKickoffPlayer(); }
    /// Returns the next penalty taker on each call. Everybody except the goalkeeper takes a turn, from the last slot
    /// down.
    SoccerPlayer* GetPenaltyShooter();
    void ResetPenaltyShooters() { previousShooterIndex = -1; }
    /// The taker of a throw-in. nullptr if nobody has a suitable role, in which case anybody may take it.
    SoccerPlayer* GetThrowinShooter(Vec3 autPosition) const;
    /// Positions the outfield players for a corner, except the taker. Returns the taker for the attacking team, and
    /// nullptr for the defending team. Formations are defined for the corner at x = 100 with negative z.
    SoccerPlayer* ApplyCornerFormation(const CornerKickFormation& formation, Vec3 lookTarget, bool attackers,
                                       FieldSide side, StadiumCornerSide corner);
    /// Moves everybody except the goalkeeper out of the penalty area. If `rotation` is true, they also turn towards
    /// their own goal.
    void PenaltyPosition(FieldSide side, bool rotation);
    /// Moves everybody except the thrower away from the touchline. Returns the teammate nearest to the thrower.
    SoccerPlayer* EnsureNobodyInAut(const SoccerPlayer* thrower);

    void OnCreate() override;

private:
    using PlayerAction = std::function<void(SoccerPlayer&)>;
    void ForEachPlayer(const PlayerAction& action) const;
    /// The initial yaw of a team on a half.
    static float StartRotation(FieldSide side);
    Routine RunOntoPitch(Vec3 entry);
    SoccerPlayer* CreatePlayer(const std::string& address, const Squad& squad, const TeamFormationPosition& slot);

    std::vector<Ref<SoccerPlayer>> players;
    Ref<TeamAIBase> teamAi;
    int previousShooterIndex = -1;
    bool isPlaying = false, isRunningOntoPitch = false, isCreatingPlayers = false;
};

}  // namespace Corvane::KeldarFootball
