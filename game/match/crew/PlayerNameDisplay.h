#pragma once

#include <map>

#include "engine/animation/Shots.h"
#include "engine/ui/Graphic.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

class BallOwner;

/// Shows a name below the footballer controlled by the player, and another below the opponent with the ball. If the
/// names would overlap, the opponent's name moves above his head. Only visible in open play.
class PlayerNameDisplay : public Component, public MatchCrew {
public:
    static void Describe(Type<PlayerNameDisplay>& type);

    /// Caches a footballer's display name, unless it is already cached.
    void RegisterPlayer(const TeamPlayerDefinition& player);

    void SetUp(Game& game) override;
    void SetOpenPlayUiVisible(bool isVisible) override { isOpenPlayUiVisible = isVisible; }
    void LateUpdate() override;

private:
    struct LabelState {
        Ref<const BallOwner> player;
        Vec2 velocity{0};
        bool shouldSnap = false;
    };
    bool IsOpenPlayCameraActive() const;
    /// Projects a world position to the screen.
    Vec2 WorldToScreen(Vec3 position) const;
    Vec2 LabelPositionBelow(const BallOwner& player) const;
    /// The position for the opponent's name if the two names would overlap. It is above the markers of both
    /// footballers.
    Vec2 LabelPositionAbove(const BallOwner& opponent, const BallOwner& player) const;
    /// Whether the two names would overlap below their footballers.
    bool WouldLabelsOverlap(const BallOwner& player, const BallOwner& opponent) const;
    void FadeLabelOverBall(const Text& label) const;
    /// Shows the name of `player`, or hides the label if `player` is nullptr.
    void ShowName(LabelState& state, const BallOwner* player, Text& label) const;
    void MoveLabel(LabelState& state, Vec2 targetPosition, Text& label) const;

    Ref<Text> playerName, enemyPlayerName;
    float positionOffset = 60;  ///< distance below a footballer's position, in screen units
    float smoothTime = 0.01f;

    Ref<Game> match;
    Ref<Camera> camera;
    Ref<CameraController> cameraController;  ///< switches to other cameras, for example after a goal; may be nullptr
    bool isOpenPlayUiVisible = false, isOpponentNameAbove = false;
    LabelState playerLabelState, opponentLabelState;
    std::map<int, std::string> namesById;  // by footballer id
};

}  // namespace Corvane::KeldarFootball
