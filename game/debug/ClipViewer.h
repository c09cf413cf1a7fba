#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Previews the footballers' animation states. A footballer moves along a marked path, in front of still poses from the
/// same animation. A slider scrubs through the animation and marks its events. The scene "clips/sprint" opens the state
/// "sprint".
class ClipViewer : public Component {
public:
    static void Describe(Type<ClipViewer>& type);
    void Next() { ShowState(shownStateIndex + 1); }
    void Previous() { ShowState(shownStateIndex - 1); }
    void PlayOrPause() { isPlaying = !isPlaying; }
    void Scrub();

    void OnStart() override;
    void Update() override;

private:
    static constexpr int kPosesPerRow = 8, kRowCount = 2, kPathMarkerCount = 25;

    Ref<Object> AddFigure(std::string_view name);
    Ref<Object> AddMarker(Color color, float size);
    void ShowState(int stateIndex);
    void SampleRootMotion();
    void ShowPoses();
    void ShowEvents();
    void UpdateFigures();
    void ShowBall(Vec3 start);
    /// Shows a footballer model in the pose at a point of the animation, from 0 (start) to 1 (end).
    void PoseFigure(Object& figure, float fraction) const;
    RootMotion RootMotionAt(float fraction) const;
    const StateTable::State& ShownState() const { return previewStateTable->States()[size_t(shownStateIndex)]; }

    std::vector<std::shared_ptr<const StateTable>> stateTables;
    /// A copy of the state table that contains the animation, modified for previews.
    std::shared_ptr<const StateTable> previewStateTable;
    int shownStateIndex = 0;
    float progress = 0;
    bool isPlaying = true;
    /// Root motion since the start of the state, sampled at regular intervals.
    std::vector<RootMotion> rootMotionSamples;

    Ref<Object> movingFigure, ball;
    std::array<Ref<Object>, kPosesPerRow * kRowCount> poseFigures;
    std::array<Ref<Object>, kPathMarkerCount> pathMarkers;
    std::vector<Ref<Object>> eventMarkers;
    Ref<Text> title, note;
    Ref<Slider> slider;
    Ref<Object> events;
};

}  // namespace Corvane::KeldarFootball
