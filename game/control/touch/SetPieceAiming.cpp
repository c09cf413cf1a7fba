#include "game/control/touch/SetPieceAiming.h"

#include "game/control/widgets/PlayerSelector.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

const AimSettings& AimSettings::DefaultFor(SetPiece::Kind kind) {
    static const AimSettings kDefaultSettings[] = {
        {},
        {.minAngles = {-45, 10},
         .maxAngles = {45, 25},
         .initialElevation = 25,
         .drawnElevation = 1},  // because the thrower would hide a flatter arrow
        {.minAngles = {-40, 5},
         .maxAngles = {40, 30},
         .initialElevation = 20,
         .swipeClamp = SwipeClampType::DownUp,
         .arrowLength = 1.65f},
        {.minAngles = {-22.5f, 15}, .maxAngles = {22.5f, 20}, .initialElevation = 20, .hasAimLine = true},
        {.minAngles = {-30, 5}, .maxAngles = {30, 40}, .initialElevation = 15},
        {.minAngles = {-30, 5},
         .maxAngles = {30, 40},
         .initialElevation = 15,
         .swipeClamp = SwipeClampType::DownUp,
         .hasAimLine = true},
    };
    return kDefaultSettings[kind];
}

void PlaceArrow(Vec3 from, float heading, const AimSettings& settings) {
    GameBase& game = *GameBase::Instance();
    PenaltyArrow& arrow = *game.penaltyArrow;
    arrow.Setup(from, heading - 90);
    arrow.SetConstraintsX(settings.minAngles.x, settings.maxAngles.x);
    arrow.SetConstraintsY(settings.minAngles.y, settings.maxAngles.y);
    arrow.SetDrawnElevation(settings.drawnElevation);
    arrow.SetScale(settings.arrowSize);
    arrow.SetLength(settings.arrowSize * settings.arrowLength);
    game.SetShootingArrow(0, settings.initialElevation);
}

void TurnArrow(Vec3 to, float elevation) {
    GameBase* game = GameBase::Instance();
    if (!game || !game->penaltyArrow) return;
    const Vec3 localTarget = game->penaltyArrow->GetObject().PointToLocal(to);
    game->SetShootingArrow(Degrees(std::atan2(-localTarget.z, localTarget.x)), elevation);
}

void BeginSetPieceAiming(Vec3 from, float heading, const AimSettings& settings) {
    GameBase& game = *GameBase::Instance();
    PlayerInputManager& controls = *PlayerInputManager::Instance();
    game.SwitchControlledPlayer(game.setPiece.taker);
    controls.SwitchByState();
    controls.SetSwipeClampType(settings.swipeClamp);
    PlaceArrow(from, heading, settings);
    const bool isAimed = !controls.IsSwipe();
    game.penaltyArrow->Show(isAimed, isAimed && settings.hasAimLine);
    if (game.playerSelector) game.playerSelector->SetAnchor(nullptr);  // because it would hide the arrow
}

}  // namespace Corvane::KeldarFootball
