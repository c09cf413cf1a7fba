#include "game/control/touch/SetPieceAiming.h"

#include "game/control/widgets/PlayerSelector.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

const AimRange& AimRange::Of(SetPiece::Kind kind) {
    static const AimRange kRanges[] = {
        {},
        {.lowest = {-45, 10}, .highest = {45, 25}, .elevation = 25},
        {.lowest = {-40, 5},
         .highest = {40, 30},
         .elevation = 20,
         .swipes = SwipeClampType::DownUp,
         .arrowLength = 1.65f},
        {.lowest = {-22.5f, 15}, .highest = {22.5f, 20}, .elevation = 20, .hasAimLine = true},
        {.lowest = {-30, 5}, .highest = {30, 40}, .elevation = 15},
        {.lowest = {-30, 5}, .highest = {30, 40}, .elevation = 15, .swipes = SwipeClampType::DownUp},
    };
    return kRanges[kind];
}

void PlaceArrow(Vec3 from, float heading, const AimRange& range) {
    GameBase& game = *GameBase::Instance();
    PenaltyArrow& arrow = *game.penaltyArrow;
    arrow.Setup(from, heading - 90);
    arrow.SetConstraintsX(range.lowest.x, range.highest.x);
    arrow.SetConstraintsY(range.lowest.y, range.highest.y);
    arrow.SetScale(range.arrowSize);
    arrow.SetLength(range.arrowSize * range.arrowLength);
    game.SetShootingArrow(0, range.elevation);
}

void TurnArrow(Vec3 to, float elevation) {
    GameBase* game = GameBase::Instance();
    if (!game || !game->penaltyArrow) return;
    const Vec3 localTarget = game->penaltyArrow->GetObject().PointToLocal(to);
    game->SetShootingArrow(Degrees(std::atan2(-localTarget.z, localTarget.x)), elevation);
}

void StageSetPiece(Vec3 from, float heading, const AimRange& range) {
    GameBase& game = *GameBase::Instance();
    PlayerInputManager& controls = *PlayerInputManager::Instance();
    game.SwitchControlledPlayer(game.setPiece.taker);
    controls.SwitchByState();
    controls.SetSwipeClampType(range.swipes);
    PlaceArrow(from, heading, range);
    const bool isAimed = !controls.IsSwipe();
    game.penaltyArrow->Show(isAimed, isAimed && range.hasAimLine);
    if (game.playerSelector) game.playerSelector->SetAnchor(nullptr);  // it would hide the arrow
}

}  // namespace Corvane::KeldarFootball
