#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Line;
}

namespace Corvane::KeldarFootball {

/// Marks the point on the grass that a goalkeeper will dive to.
class JumpTargetMarker : public Component {
public:
    static void Describe(Type<JumpTargetMarker>& type);
    /// The scene's marker, or nullptr.
    static JumpTargetMarker* Instance() { return instance; }

    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    void SetPosition(Vec3 position);

    void OnCreate() override;

private:
    void SetVisible(bool on);
    static inline Ref<JumpTargetMarker> instance;
    Ref<Line> markerLine;
};

}  // namespace Corvane::KeldarFootball
