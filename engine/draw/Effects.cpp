#include "engine/draw/Effects.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
const Register<Line> kLine;
const Register<Trail> kTrail;
const Register<Particles> kParticles;
}  // namespace

void Gradient::Stop::Describe(Type<Stop>& type) {
    type.Field("at", &Stop::at);
    type.Field("color", &Stop::color);
}
void Gradient::Describe(Type<Gradient>& type) { type.Field("stops", &Gradient::stops); }

Color Gradient::At(float share) const {
    if (stops.empty()) return {};
    const auto next = std::ranges::find_if(stops, [&](const Stop& stop) { return stop.at >= share; });
    if (next == stops.begin()) return stops.front().color;
    if (next == stops.end()) return stops.back().color;
    const Stop& last = *(next - 1);
    return Lerp(last.color, next->color, InverseLerp(last.at, next->at, share));
}

void Line::Describe(Type<Line>& type) {
    type.Field("points", &Line::points);
    type.Field("isLocal", &Line::isLocal);
    type.Field("width", &Line::width);
    type.Field("endWidth", &Line::endWidth);
    type.Field("colors", &Line::colors);
    type.Field("liesFlat", &Line::liesFlat);
    type.Field("isClosed", &Line::isClosed);
}

// ---- Trails ----

void Trail::Describe(Type<Trail>& type) {
    type.Field("seconds", &Trail::seconds);
    type.Field("width", &Trail::width);
    type.Field("minDistance", &Trail::minDistance);
    type.Field("usesRealTime", &Trail::usesRealTime);
    type.Field("isEmitting", &Trail::isEmitting);
    type.Field("colors", &Trail::colors);
}

void Trail::LateStep() {
    const Clock& clock = GetWorld().clock;
    const double now = usesRealTime ? clock.RealTime() : clock.Time();
    std::erase_if(points, [&](const Point& point) { return now - point.time > seconds; });
    const Vec3 here = GetObject().Position();
    if (isEmitting && (points.empty() || glm::distance(points.back().position, here) >= minDistance)) {
        points.push_back({here, now});
    }
}

// ---- Particles ----

void Particles::Describe(Type<Particles>& type) {
    type.Field("playsAtStart", &Particles::playsAtStart);
    type.Field("loops", &Particles::loops);
    type.Field("usesRealTime", &Particles::usesRealTime);
    type.Field("delay", &Particles::delay);
    type.Field("duration", &Particles::duration);
    type.Field("rate", &Particles::rate);
    type.Field("burst", &Particles::burst);
    type.Field("life", &Particles::life);
    type.Field("speed", &Particles::speed);
    type.Field("size", &Particles::size);
    type.Field("spin", &Particles::spin);
    type.Field("shape", &Particles::shape);
    type.Field("shapeSize", &Particles::shapeSize);
    type.Field("angle", &Particles::angle);
    type.Field("gravity", &Particles::gravity);
    type.Field("drag", &Particles::drag);
    type.Field("colors", &Particles::colors);
    type.Field("tints", &Particles::tints);
    type.Field("sizeOverLife", &Particles::sizeOverLife);
    type.Field("picture", &Particles::picture);
    type.Field("most", &Particles::most);
    type.Action("Play", &Particles::Play);
    type.Action("Stop", &Particles::Stop);
}

void Particles::OnEnable() {
    chance.Seed(GetObject().EntityId());
    if (picture.IsSet()) picture.Begin();
    if (playsAtStart) Play();
}

void Particles::OnDisable() {
    Stop();
    Clear();
}

void Particles::Play() {
    isPlaying = true;
    hasBurst = false;
    time = -delay;
    owed = 0;
}

void Particles::Stop() { isPlaying = false; }

Vec3 Particles::Start(Vec3& direction) {
    const auto inside = [&] {
        return Vec3(chance.Range(-1.0f, 1.0f), chance.Range(-1.0f, 1.0f), chance.Range(-1.0f, 1.0f));
    };
    switch (shape) {
        case EmitterShape::Point:
            direction = Normalized(inside());
            return kZero;
        case EmitterShape::Sphere:
            direction = Normalized(inside());
            return direction * shapeSize * chance.Value();
        case EmitterShape::Box:
            direction = kUp;
            return inside() * shapeSize * 0.5f;
        case EmitterShape::Cone:
            break;
    }
    const float around = chance.Range(0.0f, 2 * kPi), tilt = Radians(angle) * std::sqrt(chance.Value());
    direction = {std::sin(tilt) * std::cos(around), std::cos(tilt), std::sin(tilt) * std::sin(around)};
    return Vec3(direction.x, 0, direction.z) * shapeSize;
}

void Particles::Emit() {
    if (int(alive.size()) >= most) return;
    Particle particle{};
    Vec3 direction;
    const Vec3 start = Start(direction);
    particle.position = GetObject().PointToWorld(start);
    particle.velocity = GetObject().Rotation() * direction * chance.Range(speed.x, speed.y);
    particle.life = std::max(chance.Range(life.x, life.y), 0.01f);
    particle.size = chance.Range(size.x, size.y);
    particle.angle = chance.Range(0.0f, 360.0f);
    particle.spin = chance.Range(spin.x, spin.y);
    if (!tints.empty()) particle.tint = tints[size_t(chance.Range(0, int(tints.size())))];
    alive.push_back(particle);
}

void Particles::LateStep() {
    const Clock& clock = GetWorld().clock;
    const float step = usesRealTime ? clock.RealDelta() : clock.Delta();
    for (Particle& particle : alive) {
        particle.age += step;
        particle.velocity.y -= 9.81f * gravity * step;
        particle.velocity *= std::exp(-drag * step);
        particle.position += particle.velocity * step;
        particle.angle += particle.spin * step;
    }
    std::erase_if(alive, [](const Particle& particle) { return particle.age >= particle.life; });

    if (!isPlaying || step <= 0) return;
    time += step;
    if (time < 0) return;
    if (!std::exchange(hasBurst, true)) {
        for (int i = 0; i < burst; ++i) Emit();
    }
    for (owed += rate * step; owed >= 1; --owed) Emit();
    if (time < duration) return;
    time = 0;
    hasBurst = false;
    isPlaying = loops;
}

}  // namespace Corvane::Engine
