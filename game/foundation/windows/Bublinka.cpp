#include "game/foundation/windows/Bublinka.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Bublinka> kBublinka;
constexpr float kFadeSpeed = 3;  // a second
}  // namespace

void Bublinka::Describe(Type<Bublinka>& type) {
    type.Field("bubble", &Bublinka::bublinka);
    type.Field("canvas", &Bublinka::canvas);
    type.Field("group", &Bublinka::group);
    type.Field("anchor", &Bublinka::anchor);
    type.Field("failAnchor", &Bublinka::failAnchor).Optional();
    type.Field("showTimer", &Bublinka::showTimer);
}

void Bublinka::OnCreate() { HideBublinka(true); }

void Bublinka::ShowBublinka(float seconds, PratciseBubbleDirection direction) {
    if (isActive) return;
    ShowBublinkaCustomText(Loc::Get("label_nointernet"), bublinka->PointAt(*anchor), direction, seconds);
}

void Bublinka::ShowBublinkaEvent(GameType gameType, Object& parentTo, bool isFail, float seconds) {
    if (isActive) return;
    bublinka->GetObject().SetParent(&parentTo, false);
    if (Canvas* own = bublinka->GetObject().Get<Canvas>()) {
        own->hasOwnOrder = true;
        own->sortingOrder = isFail ? 7 : 9;
    }
    const Object& place = isFail && failAnchor ? *failAnchor : *anchor;
    const std::string text = isFail ? GetLostMessage(gameType) : Loc::Get("label_nointernet");
    const auto direction = isFail ? PratciseBubbleDirection::TopLeft : PratciseBubbleDirection::RightTop;
    ShowBublinkaCustomText(text, bublinka->PointAt(place), direction, seconds);
}

void Bublinka::ShowBublinkaCustomText(std::string_view text, Vec2 at, PratciseBubbleDirection direction,
                                      float seconds) {
    isActive = true;
    bublinka->Setup(text, at, direction);
    group->alpha = 0;
    timer = 0;
    showTimer = seconds;
    canvas->SetEnabled(true);
}

std::string Bublinka::GetLostMessage(GameType gameType) {
    switch (gameType) {
        case GameType::Copa:
        case GameType::Euro:
        case GameType::Qatar:
            return Loc::Get("copa_msg_lost");
        case GameType::LoC:
            return Loc::Get("loc_msg_lost");
        default:
            return "";
    }
}

void Bublinka::HideBublinka(bool disable) {
    if (disable) {
        isActive = false;
        group->alpha = timer = 0;
        canvas->SetEnabled(false);
    } else if (isActive) {
        isActive = false;
        timer = group->alpha;  // it fades from what it is now
    }
}

void Bublinka::UpdateBublinka() {
    const float dt = Delta();
    if (isActive) {
        timer += dt;
        group->alpha = Clamp01(timer * kFadeSpeed);
        if (timer >= showTimer) HideBublinka(false);
        if (isActive) return;
    }
    if (timer <= 0) return;
    timer -= kFadeSpeed * dt;
    group->alpha = Clamp01(timer);
    if (timer <= 0) HideBublinka(true);
}

}  // namespace Corvane::KeldarFootball
