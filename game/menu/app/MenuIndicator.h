#pragma once

#include "game/foundation/windows/LoadingAnim.h"

namespace Corvane::KeldarFootball {

/// A loading indicator of the menu, controlled by MenuGuard. It blocks touches immediately, but is only visible after
/// 0.2 s, so that it doesn't flash during short loads.
class MenuIndicator : public Component {
public:
    static void Describe(Type<MenuIndicator>& type);

    void Acquire();
    /// Continues the loading screen of the last scene, so it is visible immediately.
    void AcquireVisible();
    void Release();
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
