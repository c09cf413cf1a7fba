#include "game/foundation/windows/Bublinka.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Bublinka> kBublinka;
constexpr float kFadeSpeed = 3;  // opacity per second
}  // namespace

void Bublinka::Describe(Type<Bublinka>& type) {
    type.Field("bubble", &Bublinka::bublinka);
    type.Fields<&Bublinka::canvas, &Bublinka::group, &Bublinka::anchor>();
    type.Field("failAnchor", &Bublinka::defeatMessageAnchor).MarkOptional();
    type.Fields<&Bublinka::displayDuration>();
}

void Bublinka::OnCreate() { HideBublinka(true); }

void Bublinka::ShowBublinka(float seconds, PratciseBubbleDirection direction) {
    if (isShown) return;
    ShowBublinkaCustomText(Loc::Get("label_nointernet"), bublinka->PositionForTarget(*anchor), direction, seconds);
}

void Bublinka::ShowBublinkaEvent(std::string_view text, Object& parent, float seconds) {
    constexpr int kOrder = 7;
    constexpr float kMaxTextWidth = 600;  // on tablets, a wider bubble would overlap the panel beside the map
    if (isShown) return;
    bublinka->GetObject().SetParent(&parent, false);
    if (Canvas* bubbleCanvas = bublinka->GetObject().Get<Canvas>()) {
        bubbleCanvas->overridesSortingOrder = true;
        bubbleCanvas->sortingOrder = kOrder;
    }
    const Object& target = defeatMessageAnchor ? *defeatMessageAnchor : *anchor;
    ShowBublinkaCustomText(text, bublinka->PositionForTarget(target), PratciseBubbleDirection::TopLeft, seconds,
                           {.maxTextWidth = kMaxTextWidth});
}

void Bublinka::ShowBublinkaCustomText(std::string_view text, Vec2 anchoredPosition, PratciseBubbleDirection direction,
                                      float seconds, const PratciseBubble::Options& options) {
    isShown = true;
    bublinka->Setup(text, anchoredPosition, direction, options);
    group->alpha = 0;
    timer = 0;
    displayDuration = seconds;
    canvas->SetEnabled(true);
}

void Bublinka::HideBublinka(bool immediately) {
    if (immediately) {
        isShown = false;
        group->alpha = timer = 0;
        canvas->SetEnabled(false);
    } else if (isShown) {
        isShown = false;
        timer = group->alpha;  // fades out from the current opacity
    }
}

void Bublinka::UpdateBublinka() {
    const float dt = DeltaTime();
    if (isShown) {
        timer += dt;
        group->alpha = Clamp01(timer * kFadeSpeed);
        if (timer >= displayDuration) HideBublinka(false);
        if (isShown) return;
    }
    if (timer <= 0) return;
    timer -= kFadeSpeed * dt;
    group->alpha = Clamp01(timer);
    if (timer <= 0) HideBublinka(true);
}

}  // namespace Corvane::KeldarFootball
