#pragma once

#include "game/foundation/windows/LoadingAnim.h"

namespace Corvane::KeldarFootball {

/// A loading indicator, controlled by MenuGuard. Blocks touches immediately, but appears only after 0.2 seconds, so
/// that it doesn't flash during short loads.
class LoadingIndicator : public Component {
public:
    static void Describe(Type<LoadingIndicator>& type);

    void Show();
    /// Like Show, but shows the indicator without a delay, for example to take over from the loading screen of the
    /// previous scene.
    void ShowImmediately();
    void Hide();
    bool IsActive() const { return showRequestCount > 0; }

    void OnCreate() override;
    void Update() override;

private:
    Ref<LoadingAnimBase> animation;
    Ref<Group> group;
    int showRequestCount = 0;
    float timeSinceShowRequest = 0;
};

}  // namespace Corvane::KeldarFootball
