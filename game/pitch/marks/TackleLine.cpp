#include "game/pitch/marks/TackleLine.h"

#include "engine/draw/Effects.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TackleLine> kTackleLine;
}

void TackleLine::Describe(Type<TackleLine>& type) {
    type.Field("height", &TackleLine::defaultY);
    type.Fields<&TackleLine::hasOwnColor>();
}

void TackleLine::OnCreate() {
    line = GetObject().Get<Line>();
    if (line) line->points.resize(2);
}

void TackleLine::Setup(const Object& from, const Object& to) {
    start = &from;
    end = &to;
}

void TackleLine::Setup(const Object& from, Vec3 to) {
    start = &from;
    end = nullptr;
    endPosition = to;
    UpdateLine();
}

void TackleLine::Show(bool visible) {
    if (line) line->SetEnabled(visible);
}

void TackleLine::SetColor(Color color) {
    if (!line || hasOwnColor) return;
    for (auto& stop : line->colors.stops) stop.color = color.WithAlpha(stop.color.a);
}

void TackleLine::LateUpdate() { UpdateLine(); }

void TackleLine::UpdateLine() {
    if (!line || !line->IsEnabled() || !start) return;
    const auto onGrass = [this](Vec3 point) { return Vec3(point.x, defaultY, point.z); };
    line->points[0] = onGrass(end ? end->Position() : endPosition);
    line->points[1] = onGrass(start->Position());
}

}  // namespace Corvane::KeldarFootball
