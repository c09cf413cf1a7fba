#include "game/menu/pieces/Landscape.h"

namespace Corvane::KeldarFootball {

namespace {

/// The visible part of a graphic, in its local coordinates.
Rect VisibleArea(const Graphic& graphic) {
    const Object& screen = graphic.GetObject().GetInParents<Canvas>()->RootCanvas().GetObject();
    const Rect whole = screen.GetLayoutRect()->LocalRect();
    const Vec2 low(graphic.GetObject().PointToLocal(screen.PointToWorld({whole.min, 0})));
    const Vec2 high(graphic.GetObject().PointToLocal(screen.PointToWorld({whole.Max(), 0})));
    return {low, high - low};
}

constexpr float kSoftEdge = 2;  // margin for the soft edge of a shape

/// Paints hills across the full width of the object. Their outline is a sum of sine waves.
class Hills final : public Graphic {
public:
    static void Describe(Type<Hills>& type) {
        type.Base<Graphic>();
        type.Fields<&Hills::waves, &Hills::topColor, &Hills::bottomColor>();
    }

    void Paint(DrawList& list, Color tint) const override {
        constexpr float kStep = 48;
        const Rect bounds = GetObject().GetLayoutRect()->LocalRect(), visible = VisibleArea(*this);
        const float left = std::max(bounds.min.x, visible.min.x), right = std::min(bounds.Max().x, visible.Max().x);
        QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
        // Rotate the gradient by 90 degrees, because the panel's x axis is vertical here.
        quads.panelStyle = {.topColor = topColor,
                            .middleColor = Lerp(topColor, bottomColor, 0.5f),
                            .bottomColor = bottomColor,
                            .gradientAngle = 90};
        quads.panelSize = {bounds.size.y, 1e5f};
        for (float x = std::floor(left / kStep) * kStep; x < right; x += kStep) {
            AddSlice(quads, x, std::min(x + kStep, bounds.Max().x), bounds, color * tint);
        }
    }

    /// The object's rectangle, extended upwards by the maximum height of the hills.
    Rect VisualBounds() const override {
        const Rect ownArea = GetObject().GetLayoutRect()->LocalRect();
        float crests = 0;
        for (const Vec3& wave : waves) crests += std::abs(wave.x);
        return {ownArea.min, ownArea.size + Vec2(0, crests)};
    }

private:
    float Crest(float x) const {
        float y = 0;
        for (const Vec3& wave : waves) y += wave.x * std::sin(x / wave.y * 2 * kPi + wave.z);
        return y;
    }
    void AddSlice(QuadBatch& quads, float from, float to, const Rect& ownArea, Color shade) const {
        const float half = ownArea.size.y / 2;
        const auto add = [&](float x, bool isCrest) {
            const float yInPanel = isCrest ? -half - kSoftEdge : half + kSoftEdge;
            const Vec3 position(x, ownArea.Max().y + Crest(x) - half - yInPanel, 0);
            quads.vertices.push_back({GetObject().PointToWorld(position), {yInPanel, 0}, shade});
        };
        add(from, false), add(from, true), add(to, true), add(to, false);
    }

    std::vector<Vec3> waves;  ///< amplitude, wavelength, and phase in radians
    Color topColor, bottomColor;
};

/// Paints rays of light that fade outwards from the centre of the object.
class Rays final : public Graphic {
public:
    static void Describe(Type<Rays>& type) {
        type.Base<Graphic>();
        type.Fields<&Rays::count>();
    }

    void Paint(DrawList& list, Color tint) const override {
        const Rect bounds = GetObject().GetLayoutRect()->LocalRect();
        QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
        quads.panelStyle = {};
        quads.panelSize = Vec2(1e5f);
        const Color shade = color * tint;
        const auto add = [&](Vec2 direction, float alpha) {
            const Vec3 position = GetObject().PointToWorld({bounds.Center() + direction * bounds.size * 0.5f, 0});
            quads.vertices.push_back({position, Vec2(0), shade.WithAlpha(shade.a * alpha)});
        };
        for (int i = 0; i < count; ++i) {
            const float angle = 2 * kPi * float(i) / float(count), half = kPi / 2 / float(count);
            const Vec2 left(std::cos(angle - half), std::sin(angle - half));
            const Vec2 right(std::cos(angle + half), std::sin(angle + half));
            add(Vec2(0), 1), add(left, 0), add(right, 0), add(right, 0);
        }
    }

private:
    int count = 12;
};

/// A row of pictures in random order along the lower edge, such as a skyline, a mountain range or clouds.
class Skyline final : public Scenery {
public:
    static void Describe(Type<Skyline>& type) {
        type.Base<Scenery>();
        type.Fields<&Skyline::gapRange, &Skyline::scaleRange, &Skyline::driftSpeed>();
    }

    void OnEnable() override {
        const Rect ownArea = GetObject().GetLayoutRect()->LocalRect();
        Random random{uint64_t(seed)};
        std::vector<Prop> row;
        float x = ownArea.min.x;
        while (!propTypes.empty() && x < ownArea.Max().x + (driftSpeed > 0 ? kOffscreenMargin : 0)) {
            const size_t kind = PickRandomType(random, row.empty() ? propTypes.size() : row.back().typeIndex);
            const float scale = random.Range(scaleRange.x, scaleRange.y), wide = propTypes[kind].size.x * scale;
            row.push_back({{x + wide / 2, ownArea.min.y}, scale, kind});
            x += std::max(wide + random.Range(gapRange.x, gapRange.y), 1.0f);
        }
        length = x - ownArea.min.x;
        SetProps(std::move(row));
    }

    /// Moves the pictures slowly to the right. Pictures that leave the screen reappear on the left.
    void Update() override {
        if (driftSpeed <= 0) return;
        const float end = GetObject().GetLayoutRect()->LocalRect().Max().x + kOffscreenMargin / 2;
        for (Prop& item : Props()) {
            item.basePosition.x += driftSpeed * GetWorld().clock.RealDeltaTime();
            if (item.basePosition.x > end) item.basePosition.x -= length;
        }
    }

private:
    static constexpr float kOffscreenMargin = 600;  // wider than any drifting picture
    Vec2 gapRange{0, 0}, scaleRange{1, 1};          ///< smallest and largest
    float driftSpeed = 0;                           ///< to the right, in units per second
    float length = 0;                               // length of the whole row
};

const ComponentRegistration<Hills> kHills;
const ComponentRegistration<Rays> kRays;
const ComponentRegistration<Skyline> kSkyline;
const ComponentRegistration<Polyline> kPolyline;
const ComponentRegistration<ScatteredScenery> kScatteredScenery;

}  // namespace

// ---- Polylines ----

void Polyline::Describe(Type<Polyline>& type) {
    type.Base<Graphic>();
    type.Fields<&Polyline::width, &Polyline::dashLength, &Polyline::gapLength, &Polyline::completedColor,
                &Polyline::borderWidth, &Polyline::borderColor>();
}

void Polyline::SetPath(std::vector<Vec2> points) {
    vertices = std::move(points);
    vertexDistances.assign(1, 0.0f);
    for (size_t i = 1; i < vertices.size(); ++i)
        vertexDistances.push_back(vertexDistances.back() + glm::distance(vertices[i - 1], vertices[i]));
    totalLength = vertexDistances.back();
}

bool Polyline::Intersects(const Rect& area) const {
    const Rect wider{area.min - width / 2 - borderWidth, area.size + width + 2 * borderWidth};
    for (size_t i = 1; i < vertices.size(); ++i) {
        const Vec2 low = glm::min(vertices[i - 1], vertices[i]);
        if (Engine::Intersects(wider, {low, glm::max(vertices[i - 1], vertices[i]) - low})) return true;
    }
    return false;
}

Rect Polyline::VisualBounds() const {
    if (vertices.empty()) return {};
    Vec2 low = vertices[0], high = vertices[0];
    for (const Vec2 point : vertices) low = glm::min(low, point), high = glm::max(high, point);
    return {low - width, high - low + 2 * width};
}

Polyline::PathPoint Polyline::PathPointAt(float distance) const {
    const auto next = std::ranges::upper_bound(vertexDistances, distance);
    const size_t i = std::clamp<size_t>(size_t(next - vertexDistances.begin()), 1, vertices.size() - 1);
    const Vec2 along = Normalized(vertices[i] - vertices[i - 1]);
    return {vertices[i - 1] + along * (distance - vertexDistances[i - 1]), along};
}

void Polyline::Paint(DrawList& list, Color tint) const {
    if (totalLength <= 0) return;
    const Rect screen = VisibleArea(*this), visible{screen.min - width, screen.size + 2 * width};
    if (dashLength > 0) return PaintDashes(list, visible, tint);
    if (borderWidth > 0) PaintBand(list, visible, width + 2 * borderWidth, borderColor * tint, totalLength);
    PaintBand(list, visible, width, color * tint, totalLength);
    if (completedFraction > 0)
        PaintBand(list, visible, width, completedColor * tint, totalLength * Clamp01(completedFraction));
}

/// Paints the path from its start to the distance `endDistance`. Neighbouring segments share their vertices, so that
/// there are no gaps between them.
void Polyline::PaintBand(DrawList& list, const Rect& visible, float bandWidth, Color bandColor,
                         float endDistance) const {
    QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
    quads.panelStyle = {.radius = bandWidth / 2};
    quads.panelSize = {bandWidth, endDistance};
    const float half = bandWidth / 2 + kSoftEdge;
    const auto add = [&](size_t i, float side) {
        const Vec2 previousDirection = Normalized(vertices[i] - vertices[i > 0 ? i - 1 : 0]);
        const Vec2 nextDirection = Normalized(vertices[std::min(i + 1, vertices.size() - 1)] - vertices[i]);
        const Vec2 direction = Normalized(previousDirection + nextDirection);
        const Vec2 position = vertices[i] + Vec2(-direction.y, direction.x) * side * half;
        quads.vertices.push_back(
            {GetObject().PointToWorld({position, 0}), {side * half, vertexDistances[i] - endDistance / 2}, bandColor});
    };
    for (size_t i = 1; i < vertices.size() && vertexDistances[i - 1] < endDistance; ++i) {
        if (std::max(vertices[i - 1].x, vertices[i].x) < visible.min.x ||
            std::min(vertices[i - 1].x, vertices[i].x) > visible.Max().x)
            continue;
        add(i - 1, -1), add(i - 1, 1), add(i, 1), add(i, -1);
    }
}

void Polyline::PaintDashes(DrawList& list, const Rect& visible, Color tint) const {
    QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
    quads.panelStyle = {.radius = width / 2};
    quads.panelSize = {width, dashLength};
    const Vec2 half(width / 2 + kSoftEdge, dashLength / 2 + kSoftEdge);
    for (float from = gapLength / 2; from + dashLength <= totalLength; from += dashLength + gapLength) {
        const PathPoint middle = PathPointAt(from + dashLength / 2);
        if (middle.position.x < visible.min.x - dashLength || middle.position.x > visible.Max().x + dashLength)
            continue;
        const Color shade = Lerp(color, completedColor, (completedFraction * totalLength - from) / dashLength) * tint;
        const Vec2 across(-middle.direction.y, middle.direction.x);
        AddPanel(quads, middle.position, half, across, middle.direction, shade);
    }
}

// ---- Scenery ----

void PropType::Describe(Type<PropType>& type) {
    type.Fields<&PropType::picture, &PropType::size, &PropType::frequency, &PropType::hasShadow>();
}

void Scenery::Describe(Type<Scenery>& type) {
    type.Base<Graphic>();
    type.Fields<&Scenery::propTypes, &Scenery::shadowColor, &Scenery::seed>();
}

Rect Scenery::BoundsOf(const Prop& prop) const {
    const Vec2 size = propTypes[prop.typeIndex].size * prop.scale;
    return {prop.basePosition - Vec2(size.x / 2, 0), size};
}

size_t Scenery::PickRandomType(Random& random, size_t previous) const {
    int totalShare = 0;
    const auto shareOf = [&](size_t kind) {
        return kind == previous && propTypes.size() > 1 ? 0 : propTypes[kind].frequency;
    };
    for (size_t kind = 0; kind < propTypes.size(); ++kind) totalShare += shareOf(kind);
    int remaining = random.Range(0, totalShare);
    size_t kind = 0;
    while (kind + 1 < propTypes.size() && (remaining -= shareOf(kind)) >= 0) ++kind;
    return kind;
}

void Scenery::SetProps(std::vector<Prop> newProps) {
    props = std::move(newProps);
    for (PropType& kind : propTypes) kind.picture.StartLoading();
    Vec2 low(1e9f), high(-1e9f);
    for (const Prop& item : props) {
        const Rect area = BoundsOf(item);
        low = glm::min(low, area.min - area.size * 0.2f), high = glm::max(high, area.Max());
    }
    bounds = props.empty() ? Rect() : Rect{low, high - low};
}

void Scenery::Paint(DrawList& list, Color tint) const {
    const Rect visible = VisibleArea(*this);
    if (shadowColor.a > 0) PaintShadows(list, visible, shadowColor * tint);
    for (const Prop& item : props) {
        const Rect area = BoundsOf(item);
        const auto picture = propTypes[item.typeIndex].picture.ValueOrPlaceholder();
        if (!picture || !Intersects(area, visible)) continue;
        QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Picture);
        quads.picture = picture;
        AddQuad(quads, area, {{0, 0}, {1, 1}}, color * tint);
    }
}

/// Paints a soft shadow below each picture, as a triangle fan that fades out towards its edge.
void Scenery::PaintShadows(DrawList& list, const Rect& visible, Color tint) const {
    constexpr int kSegments = 8;
    QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
    quads.panelStyle = {};
    quads.panelSize = Vec2(1e5f);
    for (const Prop& item : props) {
        const Vec2 half(BoundsOf(item).size.x * 0.62f, 24 * item.scale);
        const bool isVisible =
            item.basePosition.x + half.x > visible.min.x && item.basePosition.x - half.x < visible.Max().x;
        if (!isVisible || !propTypes[item.typeIndex].hasShadow) continue;
        const auto add = [&](Vec2 direction, float alpha) {
            const Vec3 position = GetObject().PointToWorld({item.basePosition + direction * half, 0});
            quads.vertices.push_back({position, Vec2(0), tint.WithAlpha(tint.a * alpha)});
        };
        const auto onEdge = [](float part) {
            return Vec2(std::cos(part / kSegments * 2 * kPi), std::sin(part / kSegments * 2 * kPi));
        };
        for (float part = 0; part < kSegments; ++part) {
            add(Vec2(0), 1), add(onEdge(part), 0), add(onEdge(part + 0.5f), 0), add(onEdge(part + 1), 0);
        }
    }
}

void ScatteredScenery::Describe(Type<ScatteredScenery>& type) {
    type.Base<Scenery>();
    type.Fields<&ScatteredScenery::groupDensity, &ScatteredScenery::scaleRange>();
}

void ScatteredScenery::Scatter(const std::function<bool(const Rect& area)>& isFree) {
    constexpr int kMaxGroupSize = 4;
    const Rect ownArea = GetObject().GetLayoutRect()->LocalRect();
    Random random{uint64_t(seed)};
    std::vector<Prop> placed;
    const auto fits = [&](const Prop& item) {
        const Rect area = BoundsOf(item);
        return ownArea.Contains(item.basePosition) && isFree(area) &&
               std::ranges::none_of(placed, [&](const Prop& otherItem) {
                   const Vec2 distance = glm::abs(otherItem.basePosition - item.basePosition),
                              size = (BoundsOf(otherItem).size + area.size) / 2.0f;
                   return distance.x < size.x * 0.8f && distance.y < size.y * 0.7f;
               });
    };
    for (int attempts = int(groupDensity * ownArea.size.x / 1000); attempts > 0 && !propTypes.empty(); --attempts) {
        const float yShare = random.NextFloat(), xShare = random.NextFloat();
        Vec2 position = ownArea.min + ownArea.size * Vec2(xShare, yShare);
        size_t kind = PickRandomType(random);
        for (int remaining = random.Range(1, kMaxGroupSize + 1); remaining > 0; --remaining) {
            const float nearness = Clamp01((ownArea.Max().y - position.y) / ownArea.size.y);
            const Prop item{position, Lerp(scaleRange.x, scaleRange.y, nearness) * random.Range(0.9f, 1.1f), kind};
            if (fits(item)) placed.push_back(item);
            const float yOffset = random.Range(-70.0f, 70.0f), xOffset = random.Range(-190.0f, 190.0f);
            position += Vec2(xOffset, yOffset) * item.scale;
            if (random.NextFloat() < 0.6f) kind = PickRandomType(random, kind);
        }
    }
    std::ranges::sort(placed, std::ranges::greater(), [](const Prop& item) { return item.basePosition.y; });
    SetProps(std::move(placed));
}

}  // namespace Corvane::KeldarFootball
