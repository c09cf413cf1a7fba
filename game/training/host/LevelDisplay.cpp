#include "game/training/host/LevelDisplay.h"

#include "engine/scene/Camera.h"
#include "game/foundation/texts/Loc.h"
#include "game/training/host/LevelHost.h"
#include "game/training/host/PratciseChallengeStars.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<HorneUIPratcise> kHorneUIPratcise;
const ComponentRegistration<PratciseBlock> kPratciseBlock;
const ComponentRegistration<PratciseTapToContinue> kPratciseTapToContinue;
const ComponentRegistration<PratciseScoreText> kPratciseScoreText;
const ComponentRegistration<PratciseSmile> kPratciseSmile;

constexpr float kBannerDuration = 4;  // in seconds; the banner fades out during the last second
constexpr float kScaleDuration = 0.2f;
constexpr float kStartScale = 0.8f;  // scale of the prompt at the start of a level
constexpr float kPulseScale = 0.1f;  // how much the prompt's text grows

void SetScale(Object& object, float scale) { object.SetLocalScale({scale, scale, 1}); }

/// Turns an object towards the camera. Call every frame, because the camera may move.
void FaceCamera(Object& object) {
    const Camera* camera = Camera::Main(object.GetWorld());
    if (camera) object.SetRotation(LookRotation(object.Position() - camera->GetObject().Position()));
}
void MoveUp(Object& object, float distance) { object.SetPosition(object.Position() + kUp * distance); }

}  // namespace

// ---- Counters ----

void HorneUIPratcise::Describe(Type<HorneUIPratcise>& type) {
    type.Fields<&HorneUIPratcise::canvas, &HorneUIPratcise::objectives, &HorneUIPratcise::goals,
                &HorneUIPratcise::attempts, &HorneUIPratcise::time, &HorneUIPratcise::score, &HorneUIPratcise::timerBg,
                &HorneUIPratcise::challengeStars, &HorneUIPratcise::moveContainerAmmount>();
    type.Action("HintClicked", &HorneUIPratcise::HintClicked);
    type.Action("PauseClicked", &HorneUIPratcise::PauseClicked);
}
void HorneUIPratcise::Counter::Describe(Type<Counter>& type) { type.Fields<&Counter::container, &Counter::text>(); }

void HorneUIPratcise::SetCanvases(const VisibleCounters& visibleCounters) {
    float x = 0;
    const auto arrange = [&](const Counter& counter, bool isShown) {
        counter.container->Parent()->SetActive(isShown);
        if (!isShown) return;
        LayoutRect& rect = *counter.container->GetLayoutRect();
        rect.SetPosition({x, rect.Position().y});
        x += moveContainerAmmount;
    };
    arrange(goals, visibleCounters.goals);
    arrange(objectives, visibleCounters.objectives);
    arrange(attempts, visibleCounters.attempts);
    arrange(score, visibleCounters.score);
    arrange(time, visibleCounters.time);
    challengeStars->GetObject().SetActive(visibleCounters.stars);
}

void HorneUIPratcise::HintClicked() {
    if (LevelHost* host = LevelHost::Instance()) host->HintClicked();
}
void HorneUIPratcise::PauseClicked() {
    if (LevelHost* host = LevelHost::Instance()) host->PauseClicked();
}

// ---- Result banner ----

void PratciseBlock::Describe(Type<PratciseBlock>& type) {
    type.Fields<&PratciseBlock::canvas, &PratciseBlock::group, &PratciseBlock::panel, &PratciseBlock::text>();
}

void PratciseBlock::CanvasActive(bool active) {
    canvas->SetEnabled(active);
    group->alpha = active ? 1 : 0;
    timer = active ? kBannerDuration : 0;
}

void PratciseBlock::Update() {
    if (timer <= 0) return;
    timer -= DeltaTime();
    if (timer <= 0) return CanvasActive(false);
    group->alpha = Clamp01(timer);
    SetScale(*panel, Lerp(0.85f, 1, SmoothStep((kBannerDuration - timer) / kScaleDuration)));
}

// ---- Tap prompt ----

void PratciseTapToContinue::Describe(Type<PratciseTapToContinue>& type) {
    type.Fields<&PratciseTapToContinue::canvas, &PratciseTapToContinue::panel, &PratciseTapToContinue::startPosition,
                &PratciseTapToContinue::defaultPosition, &PratciseTapToContinue::text>();
}

void PratciseTapToContinue::CanvasActive(bool active, bool isStart) {
    canvas->SetEnabled(active);
    effectActive = active;
    if (!active) return;
    text->SetContent(Loc::Get(isStart ? "pratcise_taptostart" : "pratcise_taptocontinue"));
    panel->GetLayoutRect()->CopyFrom(*(isStart ? startPosition : defaultPosition)->GetLayoutRect());
    SetScale(*panel, isStart ? kStartScale : 1);
    timer = 0;
    scaleUp = true;
    SetScale(text->GetObject(), 1);
}

void PratciseTapToContinue::Update() {
    if (!effectActive) return;
    timer += (scaleUp ? 2 : -2) * DeltaTime();
    if (timer >= 1) scaleUp = false;
    if (timer <= 0) scaleUp = true;
    SetScale(text->GetObject(), 1 + kPulseScale * Clamp01(timer));
}

// ---- Score text ----

void PratciseScoreText::Describe(Type<PratciseScoreText>& type) { type.Fields<&PratciseScoreText::text>(); }

void PratciseScoreText::SetText(Vec3 position, std::string_view points, Color color, float size) {
    text->size = size;
    text->SetContent(points);
    text->color = color;
    timer = 2;
    GetObject().SetPosition(position);
    GetObject().SetActive(true);
    FaceCamera(GetObject());
}

void PratciseScoreText::Update() {
    if (timer <= 0) return;
    timer -= 2 * DeltaTime();
    if (timer <= 0) return GetObject().Destroy();
    MoveUp(GetObject(), 4 * DeltaTime());
    text->color.a = Clamp01(timer);
    FaceCamera(GetObject());
}

// ---- Faces ----

void PratciseSmile::Describe(Type<PratciseSmile>& type) {
    type.Fields<&PratciseSmile::image>();
    type.Field("success", &PratciseSmile::successSprite);
    type.Field("fail", &PratciseSmile::failSprite);
    type.Action("DestroySelf", &PratciseSmile::DestroySelf);
}

void PratciseSmile::SetSmile(Vec3 position, bool success, float duration) {
    constexpr float kHeadOffset = 6;
    image->SetSprite(success ? successSprite : failSprite);
    timer = 0;
    timerTo = duration;
    GetObject().SetPosition(position + kUp * kHeadOffset);
    GetObject().SetActive(true);
    UpdateFade();
}

void PratciseSmile::Update() {
    if (timer >= timerTo) return;
    timer += 2 * DeltaTime();
    if (timer >= timerTo) return DestroySelf();
    MoveUp(GetObject(), 2 * DeltaTime());
    UpdateFade();
}

void PratciseSmile::UpdateFade() {
    image->color.a = Clamp01(timer < 0.5f ? 2 * timer : timerTo - timer);
    FaceCamera(GetObject());
}

}  // namespace Corvane::KeldarFootball
