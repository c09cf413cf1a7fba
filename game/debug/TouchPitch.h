#pragma once

#include <memory>

#include "game/control/touch/SetPieceAiming.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class CameraFollowTarget;
class Sipka;

/// What can be practised, in the order of the keys 1 to 7.
enum class TouchSituation { OpenPlay, FreeKick, Corner, ThrowIn, GoalKick, Penalty, PenaltyAgainst, Count };

/// A small training pitch for the touch controls: four footballers against two, and a goalkeeper on each side. What
/// goes out, into a goal or to a keeper comes back to where the exercise began.
class TouchPitch : public Component {
public:
    static void Describe(Engine::Type<TouchPitch>& type);

    /// Everybody takes his place, and the controls read their scheme again.
    void Stage(TouchSituation next);
    TouchSituation Situation() const { return situation; }
    PlayerInputManager& Controls() const { return *controls; }
    /// Whom the human steers.
    SoccerPlayer* Pawn() const { return pawn; }
    /// Of the arrow at set pieces: yaw and elevation in degrees.
    Vec2 AimAngle() const { return Host().ShootingAngle(); }
    const std::vector<Ref<SoccerPlayer>>& HomePlayers() const { return homePlayers; }
    const std::vector<Ref<SoccerPlayer>>& AwayPlayers() const { return awayPlayers; }

    int goals = 0, outs = 0;  ///< since the exercise began
    bool comesBack = true;    ///< the ball, by itself

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    class Match;
    class Level;
    struct SetUp {
        SetPiece::Kind kind;
        int camera;
        void (TouchPitch::*place)();
    };
    static const SetUp kSetUps[];

    void MakeHost();
    GameBase& Host() const;
    void BeginControls();
    void Place(SoccerPlayer& player, Vec3 position, float yaw) const;
    void PlaceEverybody();
    void PutBall(Vec3 position) const;
    /// He stands ready to kick it, and the arrow aims: halfway up, without a range of its own.
    void PrepareKick(SoccerPlayer& taker, Vec3 ballAt, Vec3 takerAt, float heading,
                     const std::optional<AimRange>& range = {});
    void PlaceOpenPlay();
    void PlaceFreeKick();
    void PlaceCorner();
    void PlaceThrowIn();
    void PlaceGoalKick();
    void PlacePenalty();
    void PlacePenaltyAgainst();

    void Steer(BallOwner* player);
    /// The set piece has been taken; corners and throw-ins go on as open play.
    void KickTaken(bool playGoesOn);
    void OnOwnerChanged(BallOwner* owner);
    void TakeTheirPenalty();
    void Dribble(SoccerPlayer& opponent) const;
    void Press(SoccerPlayer& dribbler) const;
    bool IsOver() const;

    std::vector<Ref<SoccerPlayer>> homePlayers, awayPlayers;  // the keepers first
    Ref<Team> home, away;
    Ref<CameraFollowTarget> eye;
    Ref<PlayerInputManager> controls;
    Ref<Sipka> directionArrow;
    Ref<PenaltyArrow> arrow;
    Ref<PlayerSelector> marker;
    Ref<GameSettings> settings;

    std::unique_ptr<Match> match;  // the host of everything but free kicks
    std::unique_ptr<Level> level;
    TouchSituation situation = TouchSituation::OpenPlay;
    Ref<SoccerPlayer> pawn;
    bool isWaitingForKick = false;
    float sinceStaged = 0, timeOver = 0;
};

}  // namespace Corvane::KeldarFootball
