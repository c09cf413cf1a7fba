#include "engine/draw/Effects.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Line> kLine;
const ComponentRegistration<Trail> kTrail;
const ComponentRegistration<Emitter> kEmitter;
}  // namespace

void Gradient::Stop::Describe(Type<Stop>& type) { type.Fields<&Stop::at, &Stop::color>(); }
void Gradient::Describe(Type<Gradient>& type) { type.Fields<&Gradient::stops>(); }

Color Gradient::Evaluate(float position) const {
    if (stops.empty()) return {};
    const auto next = std::ranges::find_if(stops, [&](const Stop& stop) { return stop.at >= position; });
    if (next == stops.begin()) return stops.front().color;
    if (next == stops.end()) return stops.back().color;
    const Stop& previous = *(next - 1);
    return Lerp(previous.color, next->color, InverseLerp(previous.at, next->at, position));
}

void Line::Describe(Type<Line>& type) {
    type.Fields<&Line::points, &Line::isLocal, &Line::width, &Line::endWidth, &Line::colors, &Line::liesFlat,
                &Line::isClosed>();
}

// ---- Trails ----

void Trail::Describe(Type<Trail>& type) {
    type.Fields<&Trail::duration, &Trail::width, &Trail::usesRealTime, &Trail::isEmitting, &Trail::colors>();
}

void Trail::LateUpdate() {
    constexpr float kLeastStep = 0.1f;
    const Clock& clock = GetWorld().clock;
    const double now = usesRealTime ? clock.RealTime() : clock.Time();
    std::erase_if(points, [&](const Point& point) { return now - point.creationTime > duration; });
    const Vec3 here = GetObject().Position();
    if (isEmitting && (points.empty() || glm::distance(points.back().position, here) >= kLeastStep)) {
        points.push_back({here, now});
    }
}

// ---- Emitter ----

void Emitter::Describe(Type<Emitter>& type) {
    type.Fields<&Emitter::playsAtStart, &Emitter::loops, &Emitter::usesRealTime, &Emitter::delay, &Emitter::duration,
                &Emitter::particlesPerSecond, &Emitter::burstCount, &Emitter::lifetime, &Emitter::speed, &Emitter::size,
                &Emitter::spin, &Emitter::shape, &Emitter::shapeSize, &Emitter::angle, &Emitter::gravity,
                &Emitter::drag, &Emitter::streakLength, &Emitter::tumbles, &Emitter::liesFlat, &Emitter::colors,
                &Emitter::randomTints, &Emitter::sizeOverLifetime, &Emitter::picture, &Emitter::maxParticles,
                &Emitter::isSkippedWhenHeadless>();
    type.Action("Play", &Emitter::Play);
    type.Action("Stop", &Emitter::Stop);
}

void Emitter::OnEnable() {
    random.Seed(GetObject().EntityId());
    if (picture.IsSet()) picture.StartLoading(true);
    if (playsAtStart) Play();
}

void Emitter::OnDisable() {
    Stop();
    Clear();
    wasAlive = false;
}

void Emitter::Play() {
    isPlaying = wasAlive = true;
    hasEmittedBurst = false;
    time = -delay;
    pendingParticles = 0;
}

void Emitter::Stop() { isPlaying = false; }

void Emitter::Prewarm(float seconds) {
    constexpr float kStep = 0.1f;
    if (IsSuspended()) return;
    Clear();
    for (; seconds > 0; seconds -= kStep) Step(std::min(seconds, kStep));
}

Vec3 Emitter::RandomStart(Vec3& direction) {
    const auto inside = [&] {
        return Vec3{random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f)};
    };
    switch (shape) {
        case EmitterShape::Point:
            direction = Normalized(inside());
            return kZero;
        case EmitterShape::Sphere:
            direction = Normalized(inside());
            return direction * shapeSize * random.NextFloat();
        case EmitterShape::Box:
            direction = kUp;
            return inside() * shapeSize * 0.5f;
        case EmitterShape::Cone:
            break;
    }
    const float around = random.Range(0.0f, 2 * kPi), tilt = Radians(angle) * std::sqrt(random.NextFloat());
    direction = {std::sin(tilt) * std::cos(around), std::cos(tilt), std::sin(tilt) * std::sin(around)};
    return Vec3(direction.x, 0, direction.z) * shapeSize;
}

void Emitter::Emit() {
    if (int(particles.size()) >= maxParticles) return;
    Particle particle{};
    Vec3 direction;
    const Vec3 start = RandomStart(direction);
    particle.position = GetObject().PointToWorld(start);
    particle.velocity = GetObject().Rotation() * direction * random.Range(speed.x, speed.y);
    particle.lifetime = std::max(random.Range(lifetime.x, lifetime.y), 0.01f);
    particle.size = random.Range(size.x, size.y);
    particle.angle = random.Range(0.0f, 360.0f);
    particle.spin = random.Range(spin.x, spin.y);
    if (!randomTints.empty()) particle.tint = randomTints[size_t(random.Range(0, int(randomTints.size())))];
    particles.push_back(particle);
}

void Emitter::WrapParticlesInsideBox() {
    const Vec3 center = GetObject().Position();
    const Quat rotation = GetObject().Rotation();
    for (Particle& particle : particles) {
        const Vec3 boxOffset = glm::round(glm::inverse(rotation) * (particle.position - center) / shapeSize);
        particle.position -= rotation * (Flat(boxOffset) * shapeSize);
    }
}

bool Emitter::IsSuspended() const { return isSkippedWhenHeadless && !Renderer::Current(); }

void Emitter::LateUpdate() {
    if (IsSuspended()) return;
    const Clock& clock = GetWorld().clock;
    Step(usesRealTime ? clock.RealDeltaTime() : clock.DeltaTime());
    if (std::exchange(wasAlive, IsAlive()) && !wasAlive) finished.Raise();
}

void Emitter::Step(float step) {
    for (Particle& particle : particles) {
        particle.age += step;
        particle.velocity.y -= 9.81f * gravity * step;
        particle.velocity *= std::exp(-drag * step);
        particle.position += particle.velocity * step;
        particle.angle += particle.spin * step;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });

    if (!isPlaying || step <= 0) return;
    time += step;
    if (time < 0) return;
    if (!std::exchange(hasEmittedBurst, true)) {
        for (int i = 0; i < burstCount; ++i) Emit();
    }
    for (pendingParticles += particlesPerSecond * step; pendingParticles >= 1; --pendingParticles) Emit();
    if (time < duration) return;
    time = 0;
    hasEmittedBurst = false;
    isPlaying = loops;
}

}  // namespace Corvane::Engine
