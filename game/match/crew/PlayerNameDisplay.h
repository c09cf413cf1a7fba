#pragma once

#include <map>

#include "engine/animation/Shots.h"
#include "engine/ui/Graphic.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

class BallOwner;

/// Shows the names of the footballer controlled by the player and of the opponent who has the ball, below each of them.
/// If the names would overlap, the opponent's name moves above his head. Only visible in open play.
class PlayerNameDisplay : public Component, public MatchCrew {
public:
    static void Describe(Type<PlayerNameDisplay>& type);

    /// Stores a footballer's name for display, unless it is already stored.
    void RegisterPlayer(const TeamPlayerDefinition& player);

    void SetUp(Game& game) override;
    void SetPlayUiVisible(bool isVisible) override { isPlayUiVisible = isVisible; }
    void LateUpdate() override;

private:
    struct TrackedName {
        Ref<const BallOwner> player;
        Vec2 velocity{0};
        bool shouldSnap = false;
    };
    bool IsOpenPlayCameraActive() const;
    /// Projects a world position to the screen.
    Vec2 ScreenPositionOf(Vec3 position) const;
    Vec2 PositionBelow(const BallOwner& player) const;
    /// The position for the opponent's name if the two names would overlap. It is above the markers of both
    /// footballers.
    Vec2 PositionAbove(const BallOwner& opponent, const BallOwner& teammate) const;
    /// Whether the two names would overlap below their footballers.
    bool WouldOverlap(const BallOwner& teammate, const BallOwner& opponent) const;
    void FadeOverBall(const Text& label) const;
    /// Shows the name of `player`, or hides the label if `player` is nullptr.
    void ShowName(TrackedName& state, const BallOwner* player, Text& label) const;
    void MoveLabel(TrackedName& state, Vec2 targetPosition, Text& label) const;

    Ref<Text> playerName, enemyPlayerName;
    float positionOffset = 60;  ///< distance below a footballer's position, in screen units
    float smoothTime = 0.01f;

    Ref<Game> match;
    Ref<Camera> camera;
    Ref<CameraBrain> cameraBrain;  ///< switches to other cameras, for example after a goal; may be nullptr
    bool isPlayUiVisible = false, isOpponentNameAbove = false;
    TrackedName trackedPlayer, trackedEnemy;
    std::map<int, std::string> namesById;  // by footballer id
};

}  // namespace Corvane::KeldarFootball
