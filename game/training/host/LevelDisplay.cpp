#include "game/training/host/LevelDisplay.h"

#include "engine/scene/Camera.h"
#include "game/foundation/texts/Loc.h"
#include "game/training/host/LevelHost.h"
#include "game/training/host/PratciseChallengeStars.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<HorneUIPratcise> kDisplay;
const Register<PratciseBlock> kBlock;
const Register<PratciseTapToContinue> kPrompt;
const Register<PratciseScoreText> kScoreText;

constexpr float kBlockTime = 4;  // seconds; it fades in the last one
constexpr float kSettleTime = 0.2f;
constexpr float kStartScale = 0.8f;  // of the prompt that begins a level
constexpr float kPulse = 0.1f;       // by which its writing grows

void SetScale(Object& object, float scale) { object.SetLocalScale({scale, scale, 1}); }

}  // namespace

// ---- Counters ----

void HorneUIPratcise::Describe(Type<HorneUIPratcise>& type) {
    type.Field("canvas", &HorneUIPratcise::canvas);
    type.Field("objectives", &HorneUIPratcise::objectives);
    type.Field("goals", &HorneUIPratcise::goals);
    type.Field("attempts", &HorneUIPratcise::attempts);
    type.Field("time", &HorneUIPratcise::time);
    type.Field("score", &HorneUIPratcise::score);
    type.Field("timerBg", &HorneUIPratcise::timerBg);
    type.Field("challengeStars", &HorneUIPratcise::challengeStars);
    type.Field("moveContainerAmmount", &HorneUIPratcise::moveContainerAmmount);
    type.Action("HintClicked", &HorneUIPratcise::HintClicked);
    type.Action("PauseClicked", &HorneUIPratcise::PauseClicked);
}
void HorneUIPratcise::Counter::Describe(Type<Counter>& type) {
    type.Field("container", &Counter::container);
    type.Field("text", &Counter::text);
}

void HorneUIPratcise::SetCanvases(const Counters& shown) {
    float at = 0;
    const auto place = [&](const Counter& counter, bool on) {
        counter.container->Parent()->SetActive(on);
        if (!on) return;
        Rect& rect = *counter.container->GetRect();
        rect.SetPosition({at, rect.Position().y});
        at += moveContainerAmmount;
    };
    place(goals, shown.goals);
    place(objectives, shown.objectives);
    place(attempts, shown.attempts);
    place(score, shown.score);
    place(time, shown.time);
    challengeStars->GetObject().SetActive(shown.stars);
}

void HorneUIPratcise::HintClicked() {
    if (LevelHost* host = LevelHost::Instance()) host->HintClicked();
}
void HorneUIPratcise::PauseClicked() {
    if (LevelHost* host = LevelHost::Instance()) host->PauseClicked();
}

// ---- How a try ended ----

void PratciseBlock::Describe(Type<PratciseBlock>& type) {
    type.Field("canvas", &PratciseBlock::canvas);
    type.Field("group", &PratciseBlock::group);
    type.Field("plate", &PratciseBlock::plate);
    type.Field("text", &PratciseBlock::text);
}

void PratciseBlock::CanvasActive(bool active) {
    canvas->SetEnabled(active);
    group->alpha = active ? 1 : 0;
    timer = active ? kBlockTime : 0;
}

void PratciseBlock::Update() {
    if (timer <= 0) return;
    timer -= Delta();
    if (timer <= 0) return CanvasActive(false);
    group->alpha = Clamp01(timer);
    SetScale(*plate, Lerp(0.85f, 1, SmoothStep((kBlockTime - timer) / kSettleTime)));
}

// ---- The prompt ----

void PratciseTapToContinue::Describe(Type<PratciseTapToContinue>& type) {
    type.Field("canvas", &PratciseTapToContinue::canvas);
    type.Field("panel", &PratciseTapToContinue::panel);
    type.Field("startPosition", &PratciseTapToContinue::startPosition);
    type.Field("defaultPosition", &PratciseTapToContinue::defaultPosition);
    type.Field("text", &PratciseTapToContinue::text);
}

void PratciseTapToContinue::CanvasActive(bool active, bool isStart) {
    canvas->SetEnabled(active);
    effectActive = active;
    if (!active) return;
    text->SetContent(Loc::Get(isStart ? "pratcise_taptostart" : "pratcise_taptocontinue"));
    panel->GetRect()->CopyFrom(*(isStart ? startPosition : defaultPosition)->GetRect());
    SetScale(*panel, isStart ? kStartScale : 1);
    timer = 0;
    scaleUp = true;
    SetScale(text->GetObject(), 1);
}

void PratciseTapToContinue::Update() {
    if (!effectActive) return;
    timer += (scaleUp ? 2 : -2) * Delta();
    if (timer >= 1) scaleUp = false;
    if (timer <= 0) scaleUp = true;
    SetScale(text->GetObject(), 1 + kPulse * Clamp01(timer));
}

// ---- Points ----

void PratciseScoreText::Describe(Type<PratciseScoreText>& type) { type.Field("text", &PratciseScoreText::text); }

void PratciseScoreText::SetText(Vec3 position, std::string_view points, Color color, float size) {
    text->size = size;
    text->SetContent(points);
    text->color = color;
    timer = 2;
    GetObject().SetPosition(position);
    GetObject().SetActive(true);
    FaceEye();
}

void PratciseScoreText::FaceEye() {
    const Camera* eye = Camera::Main(GetWorld());
    if (eye) GetObject().SetRotation(LookAlong(GetObject().Position() - eye->GetObject().Position()));
}

void PratciseScoreText::Update() {
    if (timer <= 0) return;
    timer -= 2 * Delta();
    if (timer <= 0) return GetObject().Destroy();
    GetObject().SetPosition(GetObject().Position() + kUp * (4 * Delta()));
    text->color.a = Clamp01(timer);
    FaceEye();  // which may have jumped
}

}  // namespace Corvane::KeldarFootball
