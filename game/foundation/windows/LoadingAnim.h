#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"
#include "game/foundation/windows/LoadingHost.h"

namespace Corvane::KeldarFootball {

/// Base class for loading indicators. The code that loads the scene calls UpdateLoading to animate them.
class LoadingAnimBase : public Component {
public:
    static void Describe(Type<LoadingAnimBase>& type);
    virtual void ResetLoading() {}
    virtual void UpdateLoading(float /*dt*/) {}
    virtual void UpdateRotation() {}
    virtual void Show();
    virtual void Hide();
    bool IsShown() const { return !loadingCanvas || loadingCanvas->IsEnabled(); }

protected:
    Ref<Canvas> loadingCanvas;
};

/// A loading indicator with four rings that rotate in alternating directions. All loading screens share the angles of
/// the rings, so that the animation continues smoothly on the next screen.
class LoadingAnim : public LoadingAnimBase {
public:
    static void Describe(Type<LoadingAnim>& type);
    void ResetLoading() override;
    void UpdateLoading(float dt) override;
    void UpdateRotation() override;
    void OnStart() override;
    void LateUpdate() override;

private:
    static constexpr int kRingCount = 4;
    // Rotation speeds in degrees per second, from the innermost ring to the outermost.
    static constexpr std::array<float, kRingCount> kRingDegreesPerSecond{500, 350, 250, 150};
    static inline std::array<float, kRingCount> ringAngles{};
    std::array<Ref<Object>, kRingCount> rings;
    bool wasUpdatedThisFrame = false;  ///< whether the loader has called UpdateLoading in this frame
};

/// A loading indicator with a single rotating image. It blocks taps on everything behind it.
class LoadingAnimSimple : public LoadingAnimBase, public ClickHandler {
public:
    static void Describe(Type<LoadingAnimSimple>& type);
    void ResetLoading() override;
    void UpdateLoading(float dt) override;
    void UpdateRotation() override;
    void Show() override;
    void Hide() override;
    void OnPointerClick(const PointerEvent&) override {}

private:
    Ref<Object> indicator;
    float speed = 500, angle = 0;
};

}  // namespace Corvane::KeldarFootball
