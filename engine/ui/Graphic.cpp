#include "engine/ui/Graphic.h"

#include "engine/scene/Camera.h"
#include "engine/ui/Styles.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Image> kImage;
const ComponentRegistration<Panel> kPanel;
const ComponentRegistration<BlurredScreen> kBlurredScreen;
const ComponentRegistration<TouchCatcher> kTouchCatcher;
}  // namespace

void Graphic::Describe(Type<Graphic>& type) { type.Fields<&Graphic::color, &Graphic::receivesPointerEvents>(); }

Vec2 Graphic::PreferredSize() const {
    const LayoutRect* rect = GetObject().GetLayoutRect();
    return rect ? rect->Size() : Vec2(0);
}

Rect Graphic::VisualBounds() const {
    const LayoutRect* rect = GetObject().GetLayoutRect();
    return rect ? rect->LocalRect() : Rect{};
}

void Graphic::AddQuad(QuadBatch& batch, const Rect& area, const Rect& uv, Color tint) const {
    const Mat4& toWorld = GetObject().WorldMatrix();
    static constexpr Vec2 kCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (const Vec2 corner : kCorners) {
        const Vec2 point = area.min + area.size * corner;
        batch.vertices.push_back(
            {Vec3(toWorld * Vec4(point, 0, 1)), uv.min + uv.size * Vec2(corner.x, 1 - corner.y), tint});
    }
}

void Graphic::AddPanel(QuadBatch& batch, Vec2 center, Vec2 halfSize, Vec2 right, Vec2 up, Color shade) const {
    const Mat4& toWorld = GetObject().WorldMatrix();
    for (const Vec2 corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
        const Vec2 uv = corner * halfSize;
        batch.vertices.push_back({Vec3(toWorld * Vec4(center + right * uv.x + up * uv.y, 0, 1)), uv, shade});
    }
}

// ---- Images ----

void Image::Describe(Type<Image>& type) {
    type.Base<Graphic>();
    type.Fields<&Image::sprite, &Image::fill, &Image::visibleFraction, &Image::keepsAspect, &Image::desaturation,
                &Image::radius>();
}

void Image::SetSprite(Asset<Picture> value) {
    const auto previous = std::exchange(spriteOverride, nullptr);
    if (value == sprite && sprite.Get()) return;
    sprite.SwitchTo(std::move(value), previous, true);
}

void Image::SetSpriteOverride(std::shared_ptr<const Picture> value) { spriteOverride = std::move(value); }

void Image::OnEnable() {
    if (sprite.IsSet() && !sprite.Get()) sprite.StartLoading(true);
}

std::shared_ptr<const Picture> Image::CurrentSprite() const {
    return spriteOverride ? spriteOverride : sprite.ValueOrPlaceholder();
}

Vec2 Image::PreferredSize() const {
    const auto picture = CurrentSprite();
    return picture ? picture->Size() : Graphic::PreferredSize();
}

/// Paints the image. If it is still loading, gives it priority, because it is visible now.
void Image::Paint(DrawList& list, Color tint) const {
    if (!spriteOverride && !sprite.Get()) sprite.Prioritize();
    const auto picture = CurrentSprite();
    if (!picture || picture->width <= 0 || !GetObject().GetLayoutRect()) return;
    QuadBatch& batch = list.AddBatch(QuadBatch::Kind::Picture);
    batch.picture = picture;
    batch.desaturation = Clamp01(desaturation);
    Rect area = GetObject().GetLayoutRect()->LocalRect();
    if (keepsAspect) {
        const Vec2 size = picture->Size() * std::min(area.size.x / picture->Size().x, area.size.y / picture->Size().y);
        area = {area.Center() - size * 0.5f, size};
    }
    const Color tintedColor = color * tint;
    switch (fill) {
        case ImageFill::Simple:
            if (radius > 0) batch.halfSizeInCornerRadii = area.size / (2 * radius);
            return AddQuad(batch, area, {{0, 0}, {1, 1}}, tintedColor);
        case ImageFill::Tiled:
            return PaintTiled(batch, *picture, area, tintedColor);
        case ImageFill::Radial:
            return PaintRadial(batch, area, tintedColor);
    }
}

void Image::PaintTiled(QuadBatch& batch, const Picture& picture, const Rect& area, Color tintedColor) const {
    const Vec2 tile = picture.Size();
    for (float y = 0; y < area.size.y; y += tile.y) {
        for (float x = 0; x < area.size.x; x += tile.x) {
            const Vec2 size = glm::min(tile, area.size - Vec2(x, y));
            const Vec2 share = size / tile;
            AddQuad(batch, {area.min + Vec2(x, y), size}, {{0, 1 - share.y}, share}, tintedColor);
        }
    }
}

void Image::PaintRadial(QuadBatch& batch, const Rect& area, Color tintedColor) const {
    // Approximate the sector by a fan of triangles, clockwise from the top. Each triangle reaches the edge of the
    // rectangle.
    constexpr int kSlices = 64;
    const Mat4& toWorld = GetObject().WorldMatrix();
    const auto add = [&](Vec2 share) {  // relative to the centre, from -0.5 to 0.5
        const Vec2 point = area.Center() + area.size * share;
        batch.vertices.push_back({Vec3(toWorld * Vec4(point, 0, 1)), {share.x + 0.5f, 0.5f - share.y}, tintedColor});
    };
    const auto edgeAt = [&](float fraction) {
        const float angle = fraction * 2 * kPi;
        const Vec2 direction{std::sin(angle), std::cos(angle)};
        return direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y)));
    };
    const float end = Clamp01(visibleFraction);
    for (int i = 0; i < kSlices && float(i) / kSlices < end; ++i) {
        const Vec2 from = edgeAt(float(i) / kSlices), to = edgeAt(std::min(float(i + 1) / kSlices, end));
        add({0, 0});
        add(from);
        add(to);
        add(to);
    }
}

// ---- Panels ----

void Panel::Describe(Type<Panel>& type) {
    type.Base<Graphic>();
    type.Field("look", &Panel::StyleName, &Panel::SetStyleName).MarkReadFirst();
    type.Fields<&Panel::style, &Panel::visibleFraction>();
}

void Panel::SetStyleName(std::string name) {
    styleName = std::move(name);
    if (styleName.empty()) return;
    style = PanelStyle();
    ApplyStyle("styles/panels", styleName, InfoOf<PanelStyle>(), &style);
}

Vec2 Panel::VisualMargin() const {
    return Vec2(style.shadowSize + 2) + glm::abs(style.shadowOffset) * (style.shadowSize > 0 ? 1.0f : 0.0f) +
           Vec2(std::abs(style.slantOffset), 0);
}

Rect Panel::VisualBounds() const {
    const Rect area = Graphic::VisualBounds();
    return {area.min - VisualMargin(), area.size + VisualMargin() * 2.0f};
}

void Panel::Paint(DrawList& list, Color tint) const {
    if (!GetObject().GetLayoutRect() || visibleFraction <= 0) return;
    Rect area = GetObject().GetLayoutRect()->LocalRect();
    if (visibleFraction < 1)
        area.size.x = std::max(area.size.x * visibleFraction, std::min(2 * style.radius, area.size.y));
    const float down = style.bottomEdgeHeight * pressFraction;
    area.size.y -= down;
    QuadBatch& batch = list.AddBatch(QuadBatch::Kind::Panel);
    batch.panelStyle = style;
    batch.panelStyle.bottomEdgeHeight -= down;
    batch.panelSize = area.size;
    AddPanel(batch, area.Center(), area.size * 0.5f + VisualMargin(), {1, 0}, {0, 1}, color * tint);
}

bool Panel::ContainsPoint(Vec2 point) const {
    // Ignore touches outside the rounded corners.
    const Rect area = GetObject().GetLayoutRect()->LocalRect();
    const float radius = std::min({style.radius, area.size.x / 2, area.size.y / 2});
    const Vec2 beyond = glm::abs(point - area.Center()) - area.size * 0.5f + radius;
    return glm::length(glm::max(beyond, Vec2(0))) <= radius || radius <= 0;
}

// ---- Blurred screen ----

bool BlurredScreen::IsShown() const {
    for (const Object* object = &GetObject(); object; object = object->Parent()) {
        const Canvas* canvas = object->Get<Canvas>();
        const Group* group = object->Get<Group>();
        if ((canvas && !canvas->IsActive()) || (group && group->IsActive() && group->alpha <= 0)) return false;
    }
    return true;
}

void BlurredScreen::LateUpdate() {
    constexpr int kDownscale = 2;
    if (!IsShown()) return snapshot.reset();
    const Vec2 size = glm::max(GetWorld().GetService<Screen>().size / float(kDownscale), Vec2(1));
    if (snapshot && snapshot->width == int(size.x) && snapshot->height == int(size.y)) return;
    auto picture = std::make_shared<Picture>();
    picture->width = int(size.x);
    picture->height = int(size.y);
    snapshot = picture;
}

void BlurredScreen::Paint(DrawList& list, Color tint) const {
    const Canvas* canvas = GetObject().GetInParents<Canvas>();
    if (!snapshot || !canvas || !GetObject().GetLayoutRect()) return;
    QuadBatch& batch = list.AddBatch(QuadBatch::Kind::Picture);
    batch.picture = list.blurredBackdrop = snapshot;
    // Find the part of the screen that this graphic covers.
    const Object& screen = canvas->RootCanvas().GetObject();
    const Rect whole = screen.GetLayoutRect()->LocalRect(), own = GetObject().GetLayoutRect()->LocalRect();
    const Mat4 toScreen = glm::inverse(screen.WorldMatrix()) * GetObject().WorldMatrix();
    const Vec2 low = (Vec2(toScreen * Vec4(own.min, 0, 1)) - whole.min) / whole.size;
    const Vec2 high = (Vec2(toScreen * Vec4(own.Max(), 0, 1)) - whole.min) / whole.size;
    AddQuad(batch, own, {{low.x, 1 - high.y}, high - low}, color * tint);
}

void TouchCatcher::Describe(Type<TouchCatcher>& type) { type.Base<Graphic>(); }

}  // namespace Corvane::Engine
