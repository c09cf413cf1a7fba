#include "game/control/touch/GestureMeaning.h"

#include <algorithm>

namespace Corvane::KeldarFootball {

namespace {

/// The effect of a tap and a swipe at a set piece. None means that the gesture is ignored.
struct SetPieceRow {
    SetPiece::Kind kind;
    GestureOrder tap, swipe;
};
constexpr SetPieceRow kSetPieces[] = {
    {SetPiece::ThrowIn, GestureOrder::ThrowIn, GestureOrder::ThrowIn},
    {SetPiece::Corner, GestureOrder::Corner, GestureOrder::Corner},
    {SetPiece::GoalKick, GestureOrder::GoalKickPass, GestureOrder::GoalKick},
    {SetPiece::Penalty, GestureOrder::None, GestureOrder::Penalty},
};
constexpr SetPieceRow kFacedPenalty{SetPiece::Penalty, GestureOrder::Dive, GestureOrder::Dive};

/// The row for the current set piece. nullptr if gestures mean the same as in open play, for example at free kicks.
const SetPieceRow* CurrentSetPiece(const GestureSituation& situation) {
    if (situation.facesPenalty) return &kFacedPenalty;
    const auto* row = std::ranges::find(kSetPieces, situation.setPiece, &SetPieceRow::kind);
    return row == std::end(kSetPieces) ? nullptr : row;
}

GestureOrder AtSetPiece(GestureOrder order, const GestureSituation& now) {
    const bool isKick = order != GestureOrder::Dive;
    const bool isAllowed = isKick ? now.canPressShoot && now.canShoot : now.canDive;
    const bool isUnavailable = order == GestureOrder::GoalKick && !now.canSwipeGoalKick;
    return isAllowed && !isUnavailable ? order : GestureOrder::None;
}

}  // namespace

GestureOrder MeaningOfTap(const GestureSituation& now) {
    if (const SetPieceRow* setPiece = CurrentSetPiece(now)) return AtSetPiece(setPiece->tap, now);
    if (now.hasBall) return now.canPressPass ? GestureOrder::Pass : GestureOrder::None;
    return now.passIsComing ? GestureOrder::FirstTimePass : GestureOrder::Switch;
}

GestureOrder MeaningOfSwipe(const GestureSituation& now) {
    if (const SetPieceRow* setPiece = CurrentSetPiece(now)) return AtSetPiece(setPiece->swipe, now);
    if (now.hasBall) return now.canPressShoot ? GestureOrder::Shot : GestureOrder::None;
    if (now.canPlayFirstTimeShot) return GestureOrder::FirstTimeShot;
    return now.canSlide ? GestureOrder::Slide : GestureOrder::None;
}

}  // namespace Corvane::KeldarFootball
