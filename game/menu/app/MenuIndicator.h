#pragma once

#include "game/foundation/windows/LoadingAnim.h"

namespace Corvane::KeldarFootball {

/// A loading indicator that MenuGuard controls. Blocks touches immediately, but becomes visible only after 0.2 s, so
/// that it doesn't flash during short loads.
class MenuIndicator : public Component {
public:
    static void Describe(Type<MenuIndicator>& type);

    void Acquire();
    /// Like Acquire, but visible immediately, to continue the previous scene's loading screen.
    void AcquireVisible();
    void Release();
    bool IsActive() const { return acquireCount > 0; }

    void OnCreate() override;
    void Update() override;

private:
    Ref<LoadingAnimBase> animation;
    Ref<Group> group;
    int acquireCount = 0;
    float timeSinceAcquired = 0;
};

}  // namespace Corvane::KeldarFootball
