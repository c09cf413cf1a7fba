#pragma once

#include "game/debug/Kickabout.h"

namespace Corvane::KeldarFootball {

class PlayCamera;
class RegionsUI;
class SoccerPlayer;
class TackleIndicators;

/// What a person can do in a Kickabout. Tab takes over the left team, always with its man on the ball, and hands it
/// back; Q goes on to another man of it. G lays what the pitch is worth to either team over the grass. The camera
/// follows the ball.
class KickaboutControls : public Component {
public:
    static void Describe(Type<KickaboutControls>& type);

    bool IsSteering() const { return isSteering; }
    void ToggleSteering();
    /// Steers whoever else is nearest to the ball.
    void SwitchPlayer();
    /// To the next: left, right, none.
    void SwitchOverlay();

    void OnStart() override;
    void OnDisable() override;
    void Update() override;
    void LateStep() override;

private:
    void OnOwnerChanged(BallOwner* owner);
    void Steer(SoccerPlayer& player);
    void Act(SoccerPlayer& player);
    void Pass(SoccerPlayer& player);
    void Challenge(SoccerPlayer& player);
    void PlaceMark();

    Ref<Kickabout> match;
    Ref<Team> home, away;
    Ref<RegionsUI> overlay;
    Ref<PlayCamera> eye;
    Ref<TackleIndicators> marks;  // under the one who is steered
    bool isSteering = false;
};

}  // namespace Corvane::KeldarFootball
