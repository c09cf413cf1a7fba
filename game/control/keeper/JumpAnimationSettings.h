#pragma once

#include "game/pitch/footballer/ProceduralAnimation.h"

namespace Corvane::KeldarFootball {

class Branka;

/// What a save does with the ball. A block throws itself at an attacker's feet.
enum class SaveKind { None, Catch, Block, Punch, Kick };
/// By the name of the record's state.
SaveKind KindOf(const ProceduralAnimation& save);

/// A save that fits a shot: where hand and ball meet, and how the keeper gets there.
struct JumpAnimationSettings {
    int typeParam = 0;
    float baseAnimTime = 0;         ///< seconds from the jump to the touch
    Vec3 intersectPoint{0};         ///< where the hand is to be
    Vec3 intersectPointBall{0};     ///< where the ball is predicted nearest to that
    float timeToIntersect = 0;      ///< seconds until then, with his reaction
    Vec3 offsetMoveTarget{0};       ///< where he runs first …
    float offsetMoveTime = 0;       ///< … for so long; 0: he jumps from where he stands
    Vec3 proceduralScaleVector{0};  ///< how many times as far the jump goes, to the right and forward; zero: as it is
    Vec3 focusPoint{0};             ///< where the ball was
    bool isPunch = false;
    bool isPrepare = false;  ///< chosen while the shooter still winds up
    int shooterId = 0;       ///< and this is he
    int priority = 0;        ///< 1 is preferred, -1 the last resort
    float maxScale = 0;
    float haste = 1;  ///< how many times as fast the clip plays

    float TotalTime() const { return baseAnimTime + offsetMoveTime; }
};

/// A shot as the keeper faces it, on the ground: all that the choice of a save depends on.
struct SaveSituation {
    const Branka* goal = nullptr;
    Vec3 root{0}, right = kRight, forward = kForward;  ///< where he stands, and his directions
    float scale = 1;                                   ///< of his body
    Vec3 ball{0}, focus{0};                            ///< where the ball is, and where it will pass him
    float timeToGoal = 0;
    float reactionTime = 0;  ///< how late he is
    float animationSpeed = 1, runSpeed = 9.2f;
    bool isPenalty = false;
    bool isGuessed = false;  ///< he knew where this penalty would go: he does all he can
    bool isPrepare = false;
    int shooterId = 0;
    /// Only saves to this side, if the human chooses it.
    std::optional<ProceduralEventType> hint;

    bool IsLeft() const;
    /// The ball is too near for anything clever.
    bool IsClose() const;
};

/// How late a keeper reacts to a shot. `facing` is 1 for one from straight ahead and 0 for one along the goal line.
/// Latest for hard ones from 17 units: from afar he sees them coming, from nearby he is ready for them.
float ReactionTime(float distance, float shotPower, float facing);

/// The chance that he guesses where a penalty goes: best for one straight at him.
float ChanceToGuess(float aside, bool isHigh);

/// Whether and how one save meets the ball.
std::optional<JumpAnimationSettings> FitSave(const ProceduralAnimation& save, const SaveSituation& situation);

/// Which of two saves is the better one. Close to the goal, punches are as good as catches.
class JumpAnimationComparer {
public:
    explicit JumpAnimationComparer(bool isCloseRange) : isCloseRange(isCloseRange) {}
    /// Below 0 for the first, above 0 for the second.
    int Compare(const JumpAnimationSettings& a, const JumpAnimationSettings& b) const;

private:
    int CatchFirst(const JumpAnimationSettings& a, const JumpAnimationSettings& b) const {
        return isCloseRange ? 0 : int(a.isPunch) - int(b.isPunch);
    }
    bool isCloseRange;
};

/// The best save for a shot; none when there is none, or only one that a penalty should beat.
std::optional<JumpAnimationSettings> ChooseSave(const ProceduralAnimations& saves, const SaveSituation& situation);

/// The kind of dive when no save fits: towards the ball all the same.
struct FallbackShot {
    bool isLeft = false;
    bool isLow = false;      ///< in the lower half of the goal
    bool isOutside = false;  ///< behind the goal line
    bool isNear = false;     ///< within a quarter of the goal's width
    bool isPenalty = false;
};
int FallbackType(const FallbackShot& shot);

}  // namespace Corvane::KeldarFootball
