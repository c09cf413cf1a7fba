#pragma once

#include <array>
#include <optional>

#include "game/pitch/flight/TrajectorySampleData.h"

namespace Corvane::Engine {
class Camera;
}

namespace Corvane::KeldarFootball {

struct PassOption {
    PassOption(int playerIndex, float distMag, float dot)
        : playerIndex(playerIndex), distMag(distMag), dot(dot), weight(CalculateWeight()) {}
    /// The squared distance from the requested point, multiplied by up to 3 if the teammate isn't in the direction of
    /// the point.
    float CalculateWeight() const { return distMag * (3 - 2 * Clamp01((dot + 1) / 2)); }

    int playerIndex;
    float distMag;  ///< squared distance from the requested point
    float dot;      ///< 1 if the teammate is in the direction of the point, -1 if in the opposite direction
    float weight;   ///< the teammate with the lowest weight is the receiver
};

/// A direction in which the receiver could run to meet the ball.
struct PassDirection {
    int angle = 0;  ///< degrees from the direction of the requested point
    /// `softObstacle` is true if an opponent is in the way, and `hardObstacle` if he is also too close for a lob over
    /// him.
    bool softObstacle = false, hardObstacle = false;
    int Score() const { return std::abs(angle) + (hardObstacle ? 45 : softObstacle ? 15 : 0); }
};

/// Plans a pass to a point requested by the player. Chooses the receiver, the point where he meets the ball, and the
/// ball's trajectory. The ball goes into free space near the requested point, or to the receiver's feet if an opponent
/// would reach the free space first.
///
/// The result depends only on positions, the camera and the available trajectories.
class PassSearch {
public:
    struct Footballer {
        Vec3 position{0}, forward{1, 0, 0};
        bool isGoalkeeper = false;
        float maxSpeed = 1;
        float receptionDelay = 0;  ///< extra seconds before the footballer can play a ball
        const TeamFormationPosition* formationPosition = nullptr;
    };
    struct Request {
        std::span<const Footballer> teammates = {}, opponents = {};  ///< teammates include the passer
        int passerIndex = 0;
        Vec3 requestedPoint{0};
        bool isAimedWithStick = false;  ///< aimed with the stick, so the distance to the point is only a rough estimate
        int receiverIndex = -1;         ///< index of the teammate to pass to; -1 chooses the best-placed one
        FieldSide defendedSide = FieldSide::Left;  ///< the half that the passer's team defends
        Vec3 ballPosition{0};
        float ballRadius = Core::BallZeroY;
        Vec2 fieldSize{100, 60};         ///< from the centre spot to the goal lines and touchlines
        const Camera* camera = nullptr;  ///< if set, on-screen footballers are preferred
        /// Whether the opponents' goalkeeper may use his hands at a point.
        std::function<bool(Vec3)> isInPenaltyArea = {};
    };
    struct Result {
        int receiverIndex = -1;
        Vec3 receptionPoint{0};
        const TrajectorySample* trajectory = nullptr;  ///< nullptr if any trajectory that reaches the receiver will do
    };

    /// The index of the teammate for whom a pass to the requested point is meant, or -1 if there is none.
    int FindTeammateAt(const Request& newRequest);
    /// The index of the on-screen teammate with the most space around him and along the path of the pass, or -1 if
    /// there is none.
    int FindMostOpenTeammate(const Request& newRequest);
    /// The best pass to the requested point, or empty if there is no teammate to pass to.
    std::optional<Result> FindPass(const Request& newRequest, TrajectorySampleData& availableTrajectories);

    // ---- Details of the last search, for debug drawing ----

    static constexpr int kDirectionCount = 12;
    const std::array<PassDirection, kDirectionCount>& Directions() const { return directions; }
    /// The horizontal unit vector of a direction.
    Vec3 DirectionVector(const PassDirection& direction) const {
        return YawRotation(float(direction.angle)) * directionToPoint;
    }

private:
    int FindReceiver() const;
    float SquaredError(Vec3 teammate) const;
    float PassLaneClearance(Vec3 position) const;
    bool IsOnScreen(Vec3 point) const;
    void SetBounds();
    void RateDirections();
    float LeadDistance() const;
    SampleComparer MakeComparer() const;
    bool SearchAlong(Vec3 direction, float lead, const SampleComparer& comparer);
    bool IsCrowded(Vec3 target) const;
    std::optional<TrajectorySampleWrapped> BestTrajectory(Vec3 target, const SampleComparer& comparer);
    bool CanBeReceived(const TrajectorySample& flight, Vec3 target) const;
    float ReceiverTravelTime(Vec3 target) const;
    float ObstacleDistance(Vec3 target) const;
    bool WouldBeIntercepted(const TrajectorySample& flight, Vec3 target) const;
    Result FindLowPass(float distanceAhead, const SampleComparer& comparer);

    const Footballer& Passer() const { return request.teammates[size_t(request.passerIndex)]; }
    const Footballer& Receiver() const { return request.teammates[size_t(receiverIndex)]; }

    Request request;
    TrajectorySampleData* trajectories = nullptr;
    int receiverIndex = -1;
    Vec3 directionToPoint{0};
    Vec2 minTarget{0}, maxTarget{0};  // bounds for the target of a pass
    std::array<PassDirection, kDirectionCount> directions{};
    TrajectoryCandidates candidates, matchingTrajectories;
};

}  // namespace Corvane::KeldarFootball
