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

/// The data from which a team's footballers are created.
struct Squad {
    /// Addresses of the template assets. If `goalkeeperTemplate` is empty, the team has no goalkeeper.
    std::string playerTemplate, goalkeeperTemplate;
    std::vector<const TeamPlayerDefinition*> roster;  ///< by slot; may be shorter than the formation
    const TeamJersey *jersey = nullptr, *goalkeeperJersey = nullptr;
    int captainId = 0;            ///< 0 for the team's own captain
    bool hasShirtNumbers = true;  ///< if false, shirts have no numbers yet
};

/// A team in a match or level, with its footballers, its goal and its AI. Slot 0 is the goalkeeper. The footballer in
/// the last slot takes kick-offs and corners. Slots may be empty.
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

    /// Whether `a` and `b` are on the same side (home or away), or are both nullptr.
    static bool IsSameTeam(const Team* a, const Team* b) { return a == b || (a && b && a->teamSide == b->teamSide); }

    void Setup(int teamId, TeamSide newTeamSide, FieldSide newFieldSide);
    TeamAIBase* TeamAI() const { return teamAi; }

    // ---- Footballers ----

    std::span<const Ref<SoccerPlayer>> Players() const;
    int PlayerCount() const { return int(players.size()); }
    SoccerPlayer* GetPlayer(int index) const;
    SoccerPlayer* Brankar() const { return GetPlayer(0); }
    void SetBrankar(SoccerPlayer* player);
    /// Sets the team's footballers in slot order, and assigns their numbers.
    void SetPlayers(std::span<SoccerPlayer* const> newPlayers);
    /// Creates one footballer per frame: first the goalkeeper, then one for each of the other slots in `aiFormation`.
    /// Further calls are ignored until it has finished.
    Routine CreatePlayers(Squad squad);
    /// Places the goalkeeper in his goal.
    void SetupBrankarByFieldSide();
    void SetupPlayersByFieldSide(bool resetPosition);
    void SwitchSide();
    void StartPlaying();
    bool IsPlaying() const { return isPlaying; }

    // ---- Queries ----

    /// Whether the team has the ball or had it last. Deflections by opponents don't count.
    bool HasBall() const;
    /// The footballer nearest to `position` who isn't `excludedPlayer` and meets `condition`, or nullptr.
    SoccerPlayer* GetClosestPlayer(Vec3 position, const BallOwner* excludedPlayer = nullptr,
                                   bool includeGoalkeeper = false,
                                   const std::function<bool(SoccerPlayer&)>& condition = {}) const;
    /// The first footballer in slot order who isn't `excludedPlayer`. Despite the name, the choice isn't random.
    SoccerPlayer* GetRandomPlayer(const BallOwner* excludedPlayer, bool includeGoalkeeper) const;
    SoccerPlayer* GetPlayerByID(int playerId) const;
    SoccerPlayer* GetPlayerByFormation(TeamPositionType type, TeamPositionSide side) const;

    // ---- Actions of all footballers ----

    void StopAllPlayers();
    void ForceStopAllPlayers();
    /// Cancels the current actions of all footballers. Call before moving the ball, because a footballer who has
    /// started a kick could still hit it.
    void CancelActions();
    void ResetAllPlayers(std::optional<float> lerp = {});
    void ResetAnimSpeed();
    void BlockGoalPlayerAnimations(bool block);
    void LookAt(Vec3 point, bool skipGk);
    void Cry(bool on);
    /// Starts or stops the team's celebration. If `celebrationPoint` is set, the scorer runs there.
    void Celebrate(bool on, const Vec3* celebrationPoint = nullptr, SoccerPlayer* scorer = nullptr);
    /// Makes the outfield players run onto the pitch from `entry`, one after the other.
    void Vybeh(Vec3 entry);
    void StopVybeh();
    void DoSatne(bool opposite);

    // ---- Set pieces ----

    SoccerPlayer* GetKickoffPlayer() const;
    SoccerPlayer* GetCornerKickShooter() const { return GetKickoffPlayer(); }
    /// The next penalty taker. All outfield players take turns, starting with the last slot.
    SoccerPlayer* GetPenaltyShooter();
    void ResetPenaltyShooters() { previousShooterIndex = -1; }
    /// The footballer who should take a throw-in at `autPosition`, or nullptr if anybody may take it.
    SoccerPlayer* GetThrowinShooter(Vec3 autPosition) const;
    /// Positions the outfield players for a corner kick. Returns the taker if `attackers` is true, otherwise nullptr.
    /// `formation` describes the corner at x = 100 and negative z, and is mirrored for the other corners.
    SoccerPlayer* ApplyCornerFormation(const CornerKickFormation& formation, Vec3 lookTarget, bool attackers,
                                       FieldSide side, StadiumCornerSide corner);
    /// Moves the outfield players out of the penalty area on this half. If `rotation` is true, also turns them towards
    /// their own goal.
    void PenaltyPosition(FieldSide side, bool rotation);
    /// Moves everybody except the thrower away from the touchline. Returns the teammate nearest to the thrower.
    SoccerPlayer* EnsureNobodyInAut(const SoccerPlayer* thrower);

    void OnCreate() override;

private:
    using PlayerAction = std::function<void(SoccerPlayer&)>;
    void ForEachPlayer(const PlayerAction& action) const;
    /// The initial yaw, in degrees, of the footballers of a team on this half.
    static float StartRotation(FieldSide side);
    Routine RunOntoPitch(Vec3 entry);
    SoccerPlayer* CreatePlayer(const std::string& address, const Squad& squad, const TeamFormationPosition& slot);

    std::vector<Ref<SoccerPlayer>> players;
    Ref<TeamAIBase> teamAi;
    int previousShooterIndex = -1;
    bool isPlaying = false, isRunningOntoPitch = false, isCreatingPlayers = false;
};

}  // namespace Corvane::KeldarFootball
