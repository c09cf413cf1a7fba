#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shows what the states of footballers, goalkeepers and officials do: a body that goes its way over marks on the
/// ground, its phases side by side behind it, and its events on a slider that scrubs. "clips/sprint" opens a state by
/// its name.
class ClipViewer : public Component {
public:
    static void Describe(Type<ClipViewer>& type);
    void Next() { Show(shown + 1); }
    void Previous() { Show(shown - 1); }
    void PlayOrPause() { isPlaying = !isPlaying; }
    void Scrub();

    void OnStart() override;
    void Update() override;

private:
    static constexpr int kPhases = 8, kRows = 2, kWayMarks = 25;

    Ref<Object> AddFigure(std::string_view name);
    Ref<Object> AddMark(Color color, float size);
    void Show(int state);
    void MeasureWay();
    void ShowPhases();
    void ShowEvents();
    void ShowMoment();
    void ShowBall(Vec3 start);
    /// Puts a body into the shown state at a share of it.
    void Pose(Object& figure, float share) const;
    RootMotion WayAt(float share) const;
    const StateTable::State& State() const { return machine->States()[size_t(shown)]; }

    std::vector<std::shared_ptr<const StateTable>> machines;
    std::shared_ptr<const StateTable> machine;  ///< the one of them that has the wanted state
    int shown = 0;
    float share = 0;
    bool isPlaying = true;
    std::vector<RootMotion> way;  // of the body, at even steps through the state

    Ref<Object> walker, ball;
    std::array<Ref<Object>, kPhases * kRows> phases;
    std::array<Ref<Object>, kWayMarks> wayMarks;
    std::vector<Ref<Object>> eventMarks;
    Ref<Text> title, note;
    Ref<Slider> slider;
    Ref<Object> events;
};

}  // namespace Corvane::KeldarFootball
