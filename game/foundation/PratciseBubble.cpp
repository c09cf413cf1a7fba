#include "game/foundation/PratciseBubble.h"

#include "engine/base/Text.h"
#include "engine/scene/Camera.h"
#include "game/foundation/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<PratciseBubble> kRegistered;
using Direction = PratciseBubbleDirection;

Direction DirectionFor(Vec2 at) {
    if (at.x == 0) return at.y < 0 ? Direction::CenterTop : at.y > 0 ? Direction::CenterBottom : Direction::Center;
    if (at.y <= 0) return at.x < 0 ? Direction::LeftBottom : Direction::RightBottom;
    return at.x < 0 ? Direction::LeftTop : Direction::RightTop;
}

}  // namespace

void PratciseBubble::Describe(Type<PratciseBubble>& type) {
    type.Base<GameWindow>();
    type.Field("rect", &PratciseBubble::bgRect);
    type.Field("background", &PratciseBubble::bublinqaBg);
    type.Field("backgrounds", &PratciseBubble::backgrounds);
    type.Field("contents", &PratciseBubble::contents);
    type.Field("animator", &PratciseBubble::animator).Optional();
    type.Field("verticalPadding", &PratciseBubble::verticalPadding);
    type.Field("horizontalPadding", &PratciseBubble::horizontalPadding);
    type.Field("arrowOffsetX", &PratciseBubble::arrowOffsetX);
    type.Field("arrowOffsetY", &PratciseBubble::arrowOffsetY);
    type.Field("extraLeftPadding", &PratciseBubble::extraLeftPadding);
    type.Field("extraRightPadding", &PratciseBubble::extraRightPadding);
    type.Action("Clicked", &PratciseBubble::Clicked);
    type.Action("AnimationEventHide", &PratciseBubble::AnimationEventHide);
    type.Action("AnimationEventEnd", &PratciseBubble::AnimationEventEnd);
    type.Awaits({"AnimationEventHide", "AnimationEventEnd"});
}

void PratciseBubble::Setup(std::string_view text, Vec2 at, PratciseBubbleDirection wished, Options options) {
    PreSetup();
    showCounter = 0;
    isSwipeMode = options.swipeMode;
    const std::string shown(text.empty() ? "EMPTY" : text);
    contents->SetContent(options.upperCase ? ToUpper(shown, Loc::CurrentLanguageLabel()) : shown);
    contents->align = options.centerText ? Align::Center : Align::Left;
    contents->wraps = false;

    anchoredPos = at;
    autoTurn = options.autoTurn;
    direction = autoTurn ? DirectionFor(at) : wished;

    const Vec2 needs{contents->PreferredWidth(), contents->PreferredHeight()};
    const float hp = horizontalPadding, vp = verticalPadding, ax = arrowOffsetX, ay = arrowOffsetY;
    const float margin = options.hotfix ? vp : hp;
    Vec2 size = needs + Vec2(2 * hp, 2 * vp), textAt{hp, -vp}, place = at, scale{1, 1};
    Vec2 room = needs + Vec2(options.centerText ? 10 : 0, 0);
    Vec4 offsets{0};  // of the background within the whole, lower left and upper right
    Tail tail = None;
    switch (direction) {
        case Direction::LeftBottom:
        case Direction::LeftTop:
            tail = Side;
            size.x += ax + extraLeftPadding;
            textAt.x += ax + extraLeftPadding;
            offsets.x = -hp;
            scale.y = direction == Direction::LeftTop ? -1.0f : 1.0f;
            place = at + Vec2(ax + extraLeftPadding, direction == Direction::LeftTop ? -size.y : 0);
            break;
        case Direction::RightBottom:
        case Direction::RightTop:
            tail = Side;
            size.x += ax + extraRightPadding;
            offsets.z = hp;
            scale = {-1, direction == Direction::RightTop ? -1.0f : 1.0f};
            place = at - Vec2(size.x + ax + extraRightPadding, direction == Direction::RightTop ? size.y : 0);
            break;
        case Direction::Center:
            if (options.hotfix) {
                size += Vec2(options.centerText ? 20 : -30, 40);
                room += Vec2(options.centerText ? 20 : 0, 40);
            }
            place = at - size * 0.5f;
            break;
        case Direction::CenterTop:
            place = at - Vec2(size.x / 2, 0);
            break;
        case Direction::CenterBottom:
            place = at - Vec2(size.x / 2, size.y);
            break;
        case Direction::BottomLeft:
        case Direction::BottomRight:
            tail = Edge;
            size.y += ay;
            offsets.y = -margin;
            scale = {direction == Direction::BottomRight ? -1.0f : 1.0f, -1};
            place = at + Vec2(direction == Direction::BottomRight ? -size.x : 0, ay);
            break;
        case Direction::TopLeft:
        case Direction::TopRight:
            tail = Edge;
            size.y += ay;
            textAt.y -= ay;
            offsets.w = margin;
            scale.x = direction == Direction::TopRight ? -1.0f : 1.0f;
            place = at - Vec2(direction == Direction::TopRight ? size.x : 0, size.y + ay);
            break;
    }

    Rect& whole = *bgRect->GetRect();
    whole.SetAnchor({0.5f, 0.5f});
    whole.SetPivot({0, 0});
    whole.SetSize(size);
    whole.SetPosition(place);
    PlaceTail(offsets, scale, tail);
    Rect& letters = *contents->GetObject().GetRect();
    letters.SetAnchor({0, 1});
    letters.SetPivot({0, 1});
    letters.SetSize(room);
    letters.SetPosition(textAt);
}

void PratciseBubble::PlaceTail(const Vec4& offsets, Vec2 scale, Tail tail) {
    Rect& background = *bublinqaBg->GetRect();
    background.SetAnchors({0, 0}, {1, 1});
    background.SetOffsets({offsets.x, offsets.y}, {offsets.z, offsets.w});
    bublinqaBg->SetLocalScale({scale, 1});  // mirrors the tail
    for (const Tail kind : {None, Side, Edge}) backgrounds[kind]->SetActive(kind == tail);
}

void PratciseBubble::SetupCanvas(CanvasPlace place, Camera* camera, int order, float distance) {
    mainCanvas->place = place;
    mainCanvas->camera = camera;
    mainCanvas->hasOwnOrder = true;
    mainCanvas->sortingOrder = order;
    mainCanvas->distance = distance;
}

void PratciseBubble::UpdateText(std::string_view text) {
    Setup(std::string(text), anchoredPos, direction, {.autoTurn = autoTurn});
}

void PratciseBubble::Show() {
    ++showCounter;
    GameWindow::Show();
}

void PratciseBubble::Clicked() {
    if (animating) return;
    animating = true;
    if (!IsHidden()) return animator->SetTrigger("hide");
    animator->SetTrigger("show");
    Show();
    currentTimeScale = std::exchange(GetWorld().clock.scale, 0.0f);
}

void PratciseBubble::AnimationEventHide() {
    animating = false;
    Hide();
    GetWorld().clock.scale = currentTimeScale;
    if (HintHost* host = GetWorld().FindFirst<HintHost>()) host->HintBubbleDefaultText();
}

void PratciseBubble::DefaultState() {
    animating = false;
    Hide();
    if (animator) animator->SetTrigger("default");
}

void PratciseBubble::ForceHide() {
    AnimationEventHide();
    if (animator) animator->SetTrigger("default");
}

Vec2 PratciseBubble::TransformPoint(Vec3 point) const {
    const Camera* eye = Camera::Main(GetWorld());
    return eye ? (Vec2(eye->WorldToViewport(point)) - 0.5f) * mainCanvas->GetObject().GetRect()->Size() : Vec2(0);
}

Vec2 PratciseBubble::TransformPos(Vec2 point) const {
    return Vec2(mainCanvas->GetObject().PointToLocal({point, mainCanvas->GetObject().Position().z}));
}

void PratciseBubble::SetFontSize(float size) {
    if (contents) contents->size = size;
}

void PratciseBubble::ChangeColor(Color color) {
    contents->color = color;
    bublinqaBg->ForEach<Graphic>([&](Graphic& graphic) { graphic.color = color; });
}

}  // namespace Corvane::KeldarFootball
