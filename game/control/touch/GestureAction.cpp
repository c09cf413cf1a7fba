#include "game/control/touch/GestureAction.h"

#include <algorithm>

namespace Corvane::KeldarFootball {

namespace {

/// The actions triggered by a tap and a swipe during one type of set piece. None means that the gesture is ignored.
struct SetPieceRow {
    SetPiece::Kind kind;
    GestureAction tap, swipe;
};
constexpr SetPieceRow kSetPieces[] = {
    {SetPiece::ThrowIn, GestureAction::ThrowIn, GestureAction::ThrowIn},
    {SetPiece::Corner, GestureAction::Corner, GestureAction::Corner},
    {SetPiece::GoalKick, GestureAction::GoalKickPass, GestureAction::GoalKick},
    {SetPiece::Penalty, GestureAction::None, GestureAction::Penalty},
};
constexpr SetPieceRow kFacedPenalty{SetPiece::Penalty, GestureAction::Dive, GestureAction::Dive};

/// The row for the current set piece, or nullptr if gestures work as in open play (for example at free kicks).
const SetPieceRow* CurrentSetPiece(const GestureSituation& situation) {
    if (situation.isFacingPenalty) return &kFacedPenalty;
    const auto* row = std::ranges::find(kSetPieces, situation.setPiece, &SetPieceRow::kind);
    return row == std::end(kSetPieces) ? nullptr : row;
}

GestureAction AtSetPiece(GestureAction order, const GestureSituation& now) {
    const bool isKick = order != GestureAction::Dive;
    const bool isAllowed = isKick ? now.canPressShoot && now.canShoot : now.canDive;
    const bool isUnavailable = order == GestureAction::GoalKick && !now.canSwipeGoalKick;
    return isAllowed && !isUnavailable ? order : GestureAction::None;
}

}  // namespace

GestureAction ActionForTap(const GestureSituation& now) {
    if (const SetPieceRow* setPiece = CurrentSetPiece(now)) return AtSetPiece(setPiece->tap, now);
    if (now.hasBall) return now.canPressPass ? GestureAction::Pass : GestureAction::None;
    return now.isAwaitingPass ? GestureAction::FirstTimePass : GestureAction::SwitchPlayer;
}

GestureAction ActionForSwipe(const GestureSituation& now) {
    if (const SetPieceRow* setPiece = CurrentSetPiece(now)) return AtSetPiece(setPiece->swipe, now);
    if (now.hasBall) return now.canPressShoot ? GestureAction::Shot : GestureAction::None;
    if (now.canPlayFirstTimeShot) return GestureAction::FirstTimeShot;
    return now.canSlide ? GestureAction::Slide : GestureAction::None;
}

}  // namespace Corvane::KeldarFootball
