#include "game/control/touch/GestureMeaning.h"

namespace Corvane::KeldarFootball {

namespace {

/// A set piece and what a tap and a swipe do there. None: the gesture is dropped.
struct SetPieceRow {
    bool GestureSituation::*holds;
    GestureOrder tap, swipe;
};
constexpr SetPieceRow kSetPieces[] = {
    {&GestureSituation::isPenaltyDefend, GestureOrder::Dive, GestureOrder::Dive},
    {&GestureSituation::canThrowIn, GestureOrder::ThrowIn, GestureOrder::None},
    {&GestureSituation::isCorner, GestureOrder::Corner, GestureOrder::None},
    {&GestureSituation::isKickIn, GestureOrder::GoalKickPass, GestureOrder::GoalKick},
    {&GestureSituation::isPenaltyShoot, GestureOrder::None, GestureOrder::Penalty},
};

const SetPieceRow* CurrentSetPiece(const GestureSituation& situation) {
    for (const SetPieceRow& row : kSetPieces) {
        if (situation.*row.holds) return &row;
    }
    return nullptr;
}

GestureOrder AtSetPiece(GestureOrder order, const GestureSituation& now) {
    const bool isKick = order != GestureOrder::Dive;
    const bool isAllowed = isKick ? now.canPressShoot && now.canShoot : now.canDive;
    const bool isBarred = order == GestureOrder::GoalKick && !now.canSwipeGoalKick;
    return isAllowed && !isBarred ? order : GestureOrder::None;
}

}  // namespace

GestureOrder MeaningOfTap(const GestureSituation& now) {
    if (const SetPieceRow* setPiece = CurrentSetPiece(now)) return AtSetPiece(setPiece->tap, now);
    if (now.hasBall) return now.canPressPass ? GestureOrder::Pass : GestureOrder::None;
    if (!now.passIsComing) return GestureOrder::Switch;
    return now.canPlayFirstTimePass ? GestureOrder::FirstTimePass : GestureOrder::None;
}

GestureOrder MeaningOfSwipe(const GestureSituation& now) {
    if (const SetPieceRow* setPiece = CurrentSetPiece(now)) return AtSetPiece(setPiece->swipe, now);
    if (now.hasBall) return now.canPressShoot ? GestureOrder::Shot : GestureOrder::None;
    if (now.canPlayFirstTimeShot) return GestureOrder::FirstTimeShot;
    return now.canSlide ? GestureOrder::Slide : GestureOrder::None;
}

}  // namespace Corvane::KeldarFootball
