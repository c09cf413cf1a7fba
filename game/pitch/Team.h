#pragma once

#include "game/pitch/Formations.h"

namespace Corvane::KeldarFootball {

class BallController;
class BallOwner;
class Branka;
class RegionFactory;
class SoccerPlayer;
class TeamAIBase;
struct TeamDefinition;

/// One side of a match or level: its footballers, the half it defends, its goal and its brain. Slot 0 is the goalkeeper,
/// the last slot takes kick-offs and corners. Empty slots are skipped.
class Team : public Component {
public:
    static void Describe(Type<Team>& type);

    bool isPlayerControlled = false;  ///< the human's team
    Ref<Branka> branka;               ///< the goal that it defends
    std::vector<Ref<SoccerPlayer>> players;
    TeamSide teamSide = TeamSide::Home;
    FieldSide fieldSide = FieldSide::Left;  ///< the same for the whole match
    const TeamDefinition* teamDefinition = nullptr;
    std::string aiFormation;  ///< an AITeamFormation of content
    int id = 0;

    /// Told apart by their side alone.
    static bool Equal(const Team* a, const Team* b) { return a == b || (a && b && a->teamSide == b->teamSide); }

    void Setup(int teamId, TeamSide side, FieldSide field);
    TeamAIBase* TeamAI() const { return teamAi; }
    int PlayerCount() const { return int(players.size()); }
    SoccerPlayer* GetPlayer(int index) const;
    SoccerPlayer* Brankar() const { return GetPlayer(0); }
    void SetBrankar(SoccerPlayer* player);
    /// Gives everybody his team and number, in the order of the slots, and tells the team's brain.
    void SetPlayers(std::vector<SoccerPlayer*> value);
    void SetupPlayersByFieldSide(bool resetPosition);
    void SwitchSide();
    void StartPlaying();
    bool IsPlaying() const { return isPlaying; }

    // ---- Who does what ----

    SoccerPlayer* GetKickoffPlayer() const;
    SoccerPlayer* GetCornerKickShooter() const { return GetKickoffPlayer(); }
    /// Everybody but the goalkeeper in turn, from the last slot down.
    SoccerPlayer* GetPenaltyShooter();
    void ResetPenaltyShooters() { previousShooterIndex = -1; }
    SoccerPlayer* GetThrowinShooter(Vec3 autPosition) const;
    SoccerPlayer* GetPlayerByFormation(TeamPositionType type, TeamPositionSide side) const;

    // ---- Questions ----

    /// One of them has the ball, or had it last.
    bool HasBall() const;
    SoccerPlayer* GetClosestPlayer(Vec3 position, const SoccerPlayer* skip = nullptr, bool includeGoalkeeper = false,
                                   const std::function<bool(SoccerPlayer&)>& condition = {}) const;
    SoccerPlayer* GetRandomPlayer(const SoccerPlayer* skip, bool includeGoalkeeper) const;
    SoccerPlayer* GetPlayerByID(int playerId) const;

    // ---- Orders to all ----

    void StopAllPlayers(bool force, bool includeGoalkeeper, const SoccerPlayer* skip = nullptr);
    void ForceStopAllPlayers();
    void ResetAllPlayers(bool useLerp = false, float lerp = 0);
    void ResetAnimSpeed();
    void BlockGoalPlayerAnimations(bool block);
    void LookAt(Vec3 point, bool skipGk);
    void Cry(bool on);
    void Celebrate(bool on, const Vec3* celebrationPoint = nullptr, SoccerPlayer* scorer = nullptr);
    void Vybeh(Vec3 entry);
    void StopVybeh();
    void DoSatne(bool opposite);

    // ---- Set pieces ----

    /// Places everybody; answers the taker of the attacking team.
    SoccerPlayer* ApplyCornerFormation(const CornerKickFormation& formation, Vec3 look, bool attackers, FieldSide side,
                                       StadiumCornerSide end);
    void PenaltyPosition(FieldSide side, bool rotation);
    /// Nobody stands beside the touchline; answers who is nearest to the thrower.
    SoccerPlayer* EnsureNobodyInAut(SoccerPlayer* thrower);

    void OnCreate() override;

private:
    Routine WalkOn(Vec3 entry);
    Ref<TeamAIBase> teamAi;
    int previousShooterIndex = -1;
    bool isPlaying = false, isVybeh = false;
};

}  // namespace Corvane::KeldarFootball
