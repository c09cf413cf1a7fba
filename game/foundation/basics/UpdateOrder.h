#pragma once

namespace Corvane::KeldarFootball {

/// The order in which components are updated within a frame, for Type::SetUpdateOrder. All others are updated at 0.
namespace UpdateOrder {
constexpr int kMatchClock = -110;  ///< before the match, which queries the time
constexpr int kBall = -110;        ///< before the match and the footballers, which query the ball's course
constexpr int kGame = -100;        ///< the match or level: before the controls and the footballers
constexpr int kLevelScript = -90;  ///< after the level
constexpr int kStick = -90;        ///< before the other controls, which use its direction
constexpr int kControls = -80;     ///< before the footballers, who carry out the player's orders
// -60: the engine's CameraController restores the camera, after touches relative to the last rendered frame.
constexpr int kFootballers = -50;
constexpr int kButtonNavigation = 10;  ///< after the window, which may react to the same key press
}  // namespace UpdateOrder

/// The same for late updates and Type::SetLateUpdateOrder.
namespace LateUpdateOrder {
constexpr int kDribbleAnchor = -150;  ///< before the ball, which is attached to it
constexpr int kBall = -100;           ///< before components that display the state of play
constexpr int kFootballers = -50;     ///< they discard the stick input of this frame
constexpr int kBlobShadow = 50;       ///< after the ball and the footballers have moved
constexpr int kCameraTarget = 60;     ///< after the ball and the footballers, which the camera follows
// 90: the engine's CameraController moves the camera.
constexpr int kAfterCamera = 100;  ///< for components that need the camera's position in this frame
constexpr int kReplay = 200;       ///< after everything that moves objects, because it records them
}  // namespace LateUpdateOrder

}  // namespace Corvane::KeldarFootball
