#pragma once

#include <map>

#include "engine/animation/Shots.h"
#include "engine/ui/Graphic.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

class BallOwner;

/// Shows the names of two footballers below them: the player's footballer who has the ball or is controlled, and the
/// opponent who has the ball. If the names would overlap, the opponent's name moves above his head. The names are
/// visible only while the open-play camera is active.
class PlayerNameDisplay : public Component, public MatchCrew {
public:
    static void Describe(Type<PlayerNameDisplay>& type);

    /// Stores a footballer's name for display, unless a name is already stored for him.
    void RegisterPlayer(const TeamPlayerDefinition& player);

    void SetUp(Game& game) override;
    void SetPlayUiVisible(bool on) override { isPlayUiVisible = on; }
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
    /// The position for the opponent's name when both names would overlap: above the markers of both footballers.
    Vec2 PositionAbove(const BallOwner& opponent, const BallOwner& teammate) const;
    /// True if the two names would overlap below their footballers.
    bool WouldOverlap(const BallOwner& teammate, const BallOwner& opponent) const;
    void FadeOverBall(const Text& label) const;
    /// Shows the name of `player`, or hides the label if `player` is nullptr.
    void ShowName(TrackedName& tracked, const BallOwner* player, Text& label) const;
    void MoveLabel(TrackedName& tracked, Vec2 target, Text& label) const;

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
