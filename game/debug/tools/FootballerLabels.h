#pragma once

#include "engine/scene/Camera.h"
#include "engine/ui/Graphic.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

/// A number displayed below an object in the world, for debugging.
class DebugNumber : public Component {
public:
    static void Describe(Type<DebugNumber>& type);
    /// Sets the object below which the number is displayed, or hides the number if `tracked` is nullptr.
    void SetTrackedPlayer(const Object* tracked) { trackedPlayer = tracked; }
    void UpdateValue(float value);
    void LateUpdate() override;

private:
    Ref<Text> text;
    float offset = 50;  ///< distance below the object, in layout units
    Ref<const Object> trackedPlayer;
};

/// The debug label above a footballer, with his current action and a marker in his team's colour.
class PlayerDebugLocal : public Component {
public:
    static void Describe(Type<PlayerDebugLocal>& type);
    const SoccerPlayer* Player() const { return parentPlayer; }
    void SetPlayer(const SoccerPlayer& player) { parentPlayer = &player; }
    void LateUpdate() override;

private:
    Ref<Text> label;
    Ref<Graphic> marker;
    Ref<const SoccerPlayer> parentPlayer;
};

/// Shows a debug label above each footballer. Also shows the intended and actual speed of the footballer controlled by
/// the player.
class FootballerLabels : public Component {
public:
    static void Describe(Type<FootballerLabels>& type);
    void Update() override;

private:
    bool HasLabel(const SoccerPlayer& player) const;

    std::array<Ref<DebugNumber>, 2> numbers;
    Ref<Text> params;
    std::vector<Ref<PlayerDebugLocal>> labels;
};

}  // namespace Corvane::KeldarFootball
