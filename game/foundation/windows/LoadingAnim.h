#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"
#include "game/foundation/windows/LoadingHost.h"

namespace Corvane::KeldarFootball {

/// A loading indicator. The loader animates it in real time by calling UpdateLoading.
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

/// Four rings that rotate in alternating directions. Their angles are shared by all loading screens, so that a new
/// screen continues where the previous one stopped. The rings keep rotating even in frames in which the loader doesn't
/// update them.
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
    // In degrees per second, from the centre outwards.
    static constexpr std::array<float, kRingCount> kSpeeds{500, 350, 250, 150};
    static inline std::array<float, kRingCount> angles{};
    std::array<Ref<Object>, kRingCount> rings;
    bool wasUpdatedByLoader = false;  ///< whether the loader has called UpdateLoading in this frame
};

/// A single rotating indicator. It blocks taps on everything behind it.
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
