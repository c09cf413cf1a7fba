#pragma once

#include "game/foundation/windows/LoadingAnim.h"

namespace Corvane::KeldarFootball {

/// A loading picture of the menu. It catches touches from the first moment, but is seen only after 0.2 s: most loads
/// are shorter, and nothing blinks. It sits beside the animation that it shows; MenuGuard holds it.
class MenuIndicator : public Component {
public:
    static void Describe(Type<MenuIndicator>& type);

    void Hold();
    /// Goes on with the loading screen of the last scene: it is seen at once.
    void TakeOver();
    void LetGo();
    bool IsUp() const { return holders > 0; }

    void OnCreate() override;
    void Update() override;

private:
    Ref<LoadingAnimBase> animation;
    Ref<Group> group;
    int holders = 0;
    float time = 0;
};

}  // namespace Corvane::KeldarFootball
