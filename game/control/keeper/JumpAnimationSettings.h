#pragma once

#include "game/pitch/footballer/ProceduralAnimation.h"

namespace Corvane::KeldarFootball {

class Branka;

/// How the goalkeeper stops the ball. A block is a dive at an attacker's feet.
enum class SaveKind { None, Catch, Block, Punch, Kick };
/// The kind of a save, based on the name of its animation state.
SaveKind SaveKindOf(const ProceduralAnimation& save);

/// A save that has been fitted to a shot: where and when the hand meets the ball, and how the goalkeeper gets there.
struct JumpAnimationSettings {
    int typeParam = 0;
    float baseAnimTime = 0;         ///< seconds from the jump to contact with the ball
    Vec3 intersectPoint{0};         ///< position of the hand at contact
    Vec3 intersectPointBall{0};     ///< the predicted position of the ball that is closest to intersectPoint
    float timeToIntersect = 0;      ///< seconds until contact, including the reaction time
    float handArrivalDelay = 0;     ///< seconds by which the hand arrives after the ball
    Vec3 offsetMoveTarget{0};       ///< where the goalkeeper runs before he jumps
    float offsetMoveTime = 0;       ///< duration of that run in seconds; 0 if there is no run
    Vec3 proceduralScaleVector{0};  ///< scale of the clip's movement to the right and forward; zero if unstretched
    Vec3 focusPoint{0};             ///< where the ball was when the save was chosen
    bool isPunch = false;
    bool isPrepare = false;  ///< chosen while the shooter is still winding up
    int shooterId = 0;       ///< ID of the shooter who is winding up
    int priority = 0;        ///< the highest one is preferred; -1 is the last resort
    float maxScale = 0;
    float playbackSpeed = 1;            ///< playback speed factor of the clip
    bool hasContactTimePassed = false;  ///< the moment of contact has passed, even if the goalkeeper missed the ball

    float TotalTime() const { return baseAnimTime + offsetMoveTime; }
};

/// Describes a shot from the goalkeeper's point of view. ChooseSave doesn't depend on any other game state.
struct GoalkeeperSaveSituation {
    const Branka* goal = nullptr;
    Vec3 goalkeeperPosition{0}, goalkeeperRight = kRight, goalkeeperForward = kForward;
    float bodyScale = 1;
    Vec3 ballPosition{0}, predictedBallPosition{0};  ///< where the ball is, and where it will pass the goalkeeper
    float timeToGoal = 0;
    float reactionTime = 0;                  ///< seconds until the goalkeeper reacts
    bool canCompensateReactionTime = false;  ///< if false, the goalkeeper is always late by his reaction time
    float animationSpeed = 1, runSpeed = 9.2f;
    bool isPenalty = false;
    bool hasGuessedDirection = false;  ///< the goalkeeper has guessed this penalty, and reaches further than usual
    bool mustDive = false;             ///< a standing save would be too late
    bool isPrepare = false;
    /// The goalkeeper can't hold the ball, leading to a corner or rebound. Only in matches.
    bool isTooHardToCatch = false;
    int shooterId = 0;
    /// The side to which the player wants to dive. Only saves to this side are allowed. Unknown until the player has
    /// chosen a side, and nullopt for AI goalkeepers.
    std::optional<ProceduralEventType> chosenDiveSide;

    bool IsShotToLeft() const;
    /// True if the ball is less than 10 units away from the goalkeeper.
    bool IsBallClose() const;
};

/// The goalkeeper's reaction time to a shot, in seconds. `facing` is 1 for a shot from straight ahead and 0 for one
/// along the goal line. He reacts most slowly to hard shots from a distance of 17 units.
float ReactionTime(float distance, float shotPower, float facing);

/// The probability that the goalkeeper correctly guesses the direction of a penalty. `sideOffset` is the distance at
/// which the ball passes him. Shots straight at him are the easiest to guess.
float PenaltyGuessProbability(float sideOffset, bool isHigh);

/// Fits a save to a shot. Returns nullopt if the save can't reach the ball.
std::optional<JumpAnimationSettings> FitSave(const ProceduralAnimation& save, const GoalkeeperSaveSituation& situation);

/// Compares two saves for the same shot. Catches are preferred to punches, except at close range and at penalties.
class JumpAnimationComparer {
public:
    explicit JumpAnimationComparer(bool isCloseRange) : isCloseRange(isCloseRange) {}
    /// A negative value if `a` is better, a positive one if `b` is better, or 0 if both are equally good.
    int Compare(const JumpAnimationSettings& a, const JumpAnimationSettings& b) const;

private:
    int CompareCatches(const JumpAnimationSettings& a, const JumpAnimationSettings& b) const {
        return isCloseRange ? 0 : int(a.isPunch) - int(b.isPunch);
    }
    bool isCloseRange;
};

/// The best save for a shot, or nullopt if none fits. If a standing save would be too late, the goalkeeper dives.
std::optional<JumpAnimationSettings> ChooseSave(const ProceduralAnimations& saves,
                                                const GoalkeeperSaveSituation& situation);

/// A shot that the goalkeeper can't reach, but dives for anyway. The fields describe the point that he dives to, and
/// determine the animation.
struct UnreachableShot {
    bool isLeft = false;
    bool isLow = false;      ///< in the lower half of the goal
    bool isOutside = false;  ///< behind the goal line
    bool isNear = false;     ///< closer to the goalkeeper than a quarter of the goal's width
    bool isPenalty = false;
};
int FallbackSaveNumber(const UnreachableShot& shot);

}  // namespace Corvane::KeldarFootball
