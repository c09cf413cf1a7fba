#pragma once

#include "game/pitch/footballer/ProceduralAnimation.h"

namespace Corvane::KeldarFootball {

class Branka;

/// How a save deals with the ball. In a Block the goalkeeper dives at an attacker's feet.
enum class SaveKind { None, Catch, Block, Punch, Kick };
/// Derived from the name of the save's animation state.
SaveKind KindOf(const ProceduralAnimation& save);

/// A save that fits a shot: where hand and ball meet, and how the goalkeeper gets there.
struct JumpAnimationSettings {
    int typeParam = 0;
    float baseAnimTime = 0;         ///< seconds from the jump to the touch
    Vec3 intersectPoint{0};         ///< position of the hand at the touch
    Vec3 intersectPointBall{0};     ///< the predicted position of the ball that is closest to intersectPoint
    float timeToIntersect = 0;      ///< seconds until the touch, including his reaction time
    float lateness = 0;             ///< seconds by which the hand arrives after the ball
    Vec3 offsetMoveTarget{0};       ///< where he runs before he jumps
    float offsetMoveTime = 0;       ///< duration of that run in seconds; 0 if he jumps from where he stands
    Vec3 proceduralScaleVector{0};  ///< stretch of the clip to the right and forward; zero if it isn't stretched
    Vec3 focusPoint{0};             ///< where the ball was when he chose the save
    bool isPunch = false;
    bool isPrepare = false;  ///< chosen while the shooter is still winding up
    int shooterId = 0;       ///< ID of that shooter
    int priority = 0;        ///< the highest one is preferred; -1 is the last resort
    float maxScale = 0;
    float playbackSpeed = 1;     ///< playback speed factor of the clip
    bool isPastContact = false;  ///< the moment when he would touch the ball has passed

    float TotalTime() const { return baseAnimTime + offsetMoveTime; }
};

/// A shot from the goalkeeper's point of view, with directions along the ground. ChooseSave uses no other game state.
struct SaveSituation {
    const Branka* goal = nullptr;
    Vec3 root{0}, right = kRight, forward = kForward;  ///< his position and directions
    float scale = 1;                                   ///< of his body
    Vec3 ball{0}, focus{0};                            ///< where the ball is, and where it will pass him
    float timeToGoal = 0;
    float reactionTime = 0;              ///< seconds until he reacts
    bool canCompensateReaction = false;  ///< he can make up for his reaction time; otherwise he is always late by it
    float animationSpeed = 1, runSpeed = 9.2f;
    bool isPenalty = false;
    bool isGuessed = false;  ///< he guessed where this penalty would go, and reaches further than usual
    bool onlyDives = false;  ///< a standing save would be too late
    bool isPrepare = false;
    bool isTooHard = false;  ///< he can't hold it, which leads to a corner or a rebound; only in matches
    int shooterId = 0;
    /// The side that the player has chosen. Only saves to that side count.
    std::optional<ProceduralEventType> hint;

    bool IsLeft() const;
    /// True if the ball is less than 10 units away, too close for elaborate saves.
    bool IsClose() const;
};

/// The goalkeeper's reaction time to a shot, in seconds. `facing` is 1 for a shot from straight ahead and 0 for one
/// along the goal line. Hard shots from 17 units surprise him most, because he sees distant ones coming and is ready
/// for close ones.
float ReactionTime(float distance, float shotPower, float facing);

/// The chance that the goalkeeper guesses where a penalty goes. It is highest for a penalty straight at him.
float ChanceToGuess(float aside, bool isHigh);

/// How a save meets the ball, or empty if it can't.
std::optional<JumpAnimationSettings> FitSave(const ProceduralAnimation& save, const SaveSituation& situation);

/// Decides which of two saves is better. At close range, punches are as good as catches.
class JumpAnimationComparer {
public:
    explicit JumpAnimationComparer(bool isCloseRange) : isCloseRange(isCloseRange) {}
    /// Negative if `a` is better, positive if `b` is.
    int Compare(const JumpAnimationSettings& a, const JumpAnimationSettings& b) const;

private:
    int CatchFirst(const JumpAnimationSettings& a, const JumpAnimationSettings& b) const {
        return isCloseRange ? 0 : int(a.isPunch) - int(b.isPunch);
    }
    bool isCloseRange;
};

/// The best save for a shot, or empty if none fits. It is a dive if the ball would fly past a standing goalkeeper's
/// hands. Also empty for a penalty whose direction he hasn't guessed, if only one save fits and it is stretched to its
/// limit.
std::optional<JumpAnimationSettings> ChooseSave(const ProceduralAnimations& saves, const SaveSituation& situation);

/// A shot that no save fits. The goalkeeper dives towards it anyway, with the save that FallbackType returns.
struct FallbackShot {
    bool isLeft = false;
    bool isLow = false;      ///< in the lower half of the goal
    bool isOutside = false;  ///< behind the goal line
    bool isNear = false;     ///< closer to him than a quarter of the goal's width
    bool isPenalty = false;
};
int FallbackType(const FallbackShot& shot);

}  // namespace Corvane::KeldarFootball
