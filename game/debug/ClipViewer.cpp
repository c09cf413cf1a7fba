#include "game/debug/ClipViewer.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/draw/people/Figure.h"
#include "engine/scene/Camera.h"
#include "game/pitch/footballer/AnimationPreview.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<ClipViewer> kClipViewer;

constexpr int kPathSteps = 100;
constexpr float kLoopPause = 0.5f;  // seconds until a clip that doesn't loop starts again
constexpr float kFigureZ = -5.5f;

}  // namespace

void ClipViewer::Describe(Type<ClipViewer>& type) {
    type.Fields<&ClipViewer::stateTables, &ClipViewer::title, &ClipViewer::note, &ClipViewer::slider,
                &ClipViewer::events>();
    type.Action("Next", &ClipViewer::Next);
    type.Action("Previous", &ClipViewer::Previous);
    type.Action("PlayOrPause", &ClipViewer::PlayOrPause);
    type.Action("Scrub", &ClipViewer::Scrub);
}

void ClipViewer::OnStart() {
    const std::string& wanted = GetObject().GetScene()->options;
    const NameHash name = HashName(wanted);
    const auto found =
        std::ranges::find_if(stateTables, [name](const auto& each) { return each->FindState(name) >= 0; });
    if (found == stateTables.end() && !wanted.empty())
        RejectScene(GetWorld(), "there is no animation state \"" + wanted + "\"");
    previewStateTable = MakePreviewMachine(found == stateTables.end() ? *stateTables.front() : **found);
    movingFigure = AddFigure("Walker");
    for (Ref<Object>& phase : poseFigures) phase = AddFigure("Phase");
    for (Ref<Object>& mark : pathMarkers) mark = AddMarker(Color::FromHex(0xffffff), 0.16f);
    ball = AddMarker(Color::FromHex(0xffffff), 0.86f);
    ShowState(std::max(0, previewStateTable->FindState(name)));
    if (!GetWorld().hasWindow)
        Report(Format("clip name={0} states={1}", ShownState().info->name, int(previewStateTable->States().size())));
}

Ref<Object> ClipViewer::AddFigure(std::string_view name) {
    Object& figure = GetWorld().Create(name, &GetObject());
    SetFigure(figure.Add<SkinnedModel>(), {}, {});
    auto& animator = figure.Add<Animator>();
    animator.SetStateTable(previewStateTable);
    animator.speed = 0;
    return &figure;
}

Ref<Object> ClipViewer::AddMarker(Color color, float size) {
    Object& mark = GetWorld().Create("Mark", &GetObject());
    mark.SetActive(false);
    auto& model = mark.Add<Model>();
    model.shape = "sphere";
    model.size = Vec3(size);
    model.materials[0].color = color;
    mark.SetActive(true);
    return &mark;
}

void ClipViewer::ShowState(int stateIndex) {
    const int count = int(previewStateTable->States().size());
    shownStateIndex = (stateIndex + count) % count;
    progress = 0;
    SampleRootMotion();
    ShowPoses();
    ShowEvents();
    const Clip& clip = *ShownState().mainClip.clip;
    title->SetContent(ShownState().info->name);
    note->SetContent(Format("{0} s{1}, {2} units", clip.length, clip.loops ? ", loops" : "",
                            glm::length(rootMotionSamples.back().translation)));
}

void ClipViewer::SampleRootMotion() {
    StateMachine body(previewStateTable);
    SetPreviewParameters(ShownState().info->name,
                         [&](std::string_view name, float value) { body.SetParameter(HashName(name), value); });
    body.Play(ShownState().name);
    const float step = ShownState().mainClip.clip->length / kPathSteps / ShownState().info->speed;
    rootMotionSamples.assign(1, {});
    for (int i = 0; i < kPathSteps; ++i) rootMotionSamples.push_back(rootMotionSamples.back().Then(body.Step(step)));
}

RootMotion ClipViewer::RootMotionAt(float fraction) const {
    return rootMotionSamples[size_t(std::lround(Clamp01(fraction) * kPathSteps))];
}

void ClipViewer::PoseFigure(Object& figure, float fraction) const {
    Animator& animator = *figure.Get<Animator>();
    SetPreviewParameters(ShownState().info->name,
                         [&](std::string_view name, float value) { animator.SetFloat(name, value); });
    animator.Play(ShownState().name, std::min(fraction, 0.9999f));
}

/// Shows evenly spaced poses of the animation in two rows. The front row is seen from the side, the back row from the
/// front.
void ClipViewer::ShowPoses() {
    const bool loops = ShownState().mainClip.clip->loops;
    for (int i = 0; i < kPosesPerRow * kRowCount; ++i) {
        const int column = i % kPosesPerRow, row = i / kPosesPerRow;
        const float at = float(column) / float(loops ? kPosesPerRow : kPosesPerRow - 1);
        Object& figure = *poseFigures[size_t(i)];
        PoseFigure(figure, at);
        const float turn = RootMotionAt(at).yaw;
        figure.SetPositionAndRotation({3.1f * (float(column) - 0.5f * (kPosesPerRow - 1)), 0, row ? 8.0f : 1.0f},
                                      YawRotation((row ? 160.0f : 90.0f) + (row ? 0 : turn)));
    }
}

void ClipViewer::ShowEvents() {
    for (const Ref<Object>& mark : eventMarkers) {
        if (mark) mark->Destroy();
    }
    eventMarkers.clear();
    for (const StateTable::Event& event : ShownState().events) {
        Object& mark = GetWorld().Create("Event", &*events);
        LayoutRect& rect = mark.AddLayoutRect();
        rect.SetAnchor({float(event.time), 0.5f});
        rect.SetSize({8, 60});
        mark.Add<Panel>().SetStyleName("button gold");
        Object& label = GetWorld().Create("Name", &mark);
        label.AddLayoutRect().SetSize({300, 40});
        label.GetLayoutRect()->SetPosition({0, 52 + 34.0f * float(eventMarkers.size() % 3)});
        auto& text = label.Add<Text>();
        text.SetStyleName("small");
        text.color = Color();
        text.SetContent(Format("{0}({1})", previewStateTable->ActionNames()[size_t(event.actionIndex)],
                               JsonAccess::ToText(JsonAccess::ArrayItem(*event.arguments, 0))));
        eventMarkers.push_back(&mark);
    }
}

void ClipViewer::Scrub() {
    progress = slider->Value();
    isPlaying = false;
    UpdateFigures();
}

void ClipViewer::Update() {
    const Input& input = GetWorld().GetService<Input>();
    if (input.WasKeyPressed(Key::Right)) Next();
    if (input.WasKeyPressed(Key::Left)) Previous();
    if (input.WasKeyPressed(Key::Space)) PlayOrPause();
    const Clip& clip = *ShownState().mainClip.clip;
    if (isPlaying) progress += float(GetWorld().clock.DeltaTime()) / clip.length;
    if (progress > (clip.loops ? 1 : 1 + kLoopPause / clip.length)) progress = 0;
    slider->SetValue(Clamp01(progress), false);
    UpdateFigures();
}

/// Shows the ball until the animation kicks it. The ball lies still during a run-up, and otherwise moves with the
/// footballer.
void ClipViewer::ShowBall(Vec3 start) {
    const Clip& clip = *ShownState().mainClip.clip;
    const auto meets = [](const ClipEvent& event) {
        return event.name == "PassingBall" || event.name == "ShootingDoneEvent" || event.name == "PenaltyDoneEvent";
    };
    const auto met = std::ranges::find_if(clip.events, meets);
    const float end = met == clip.events.end() ? -1 : met->time / clip.length;
    const RootMotion owner = RootMotionAt(clip.forwardParameter == "runUp" ? end : std::min(progress, end));
    ball->SetActive(progress <= end);
    ball->SetPosition(start + YawRotation(90) * owner.Then({{0, 0.43f, 1}, 0}).translation);
}

void ClipViewer::UpdateFigures() {
    const Vec3 start(-0.5f * rootMotionSamples.back().translation.z, 0, kFigureZ);
    const Quat ahead = YawRotation(90);
    for (int i = 0; i < kPathMarkerCount; ++i) {
        pathMarkers[size_t(i)]->SetPosition(start +
                                            ahead * RootMotionAt(float(i) / (kPathMarkerCount - 1)).translation);
    }
    const RootMotion now = RootMotionAt(progress);
    movingFigure->SetPositionAndRotation(start + ahead * now.translation, YawRotation(90 + now.yaw));
    PoseFigure(*movingFigure, progress);
    ShowBall(start);
}

}  // namespace Corvane::KeldarFootball
