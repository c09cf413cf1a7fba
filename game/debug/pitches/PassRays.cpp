// Draws the twelve directions in which the last pass could have been played, on the pitch around its receiver.

#include "engine/device/Input.h"
#include "engine/draw/Effects.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/debug/pitches/TouchPracticePitch.h"

namespace Corvane::KeldarFootball {

namespace {

/// Draws the directions in which the receiver of a pass could run: green if the path is free, gold if an opponent is in
/// the way, and red if an opponent is too close for a lob. Pressing G toggles the rays.
class PassRays : public Component {
public:
    static void Describe(Engine::Type<PassRays>& type) { type.SetLateUpdateOrder(10); }
    void OnStart() override;
    void Update() override;
    void LateUpdate() override;

private:
    const SoccerPlayer* Receiver() const;
    void Draw(Vec3 from);

    Ref<TouchPracticePitch> pitch;
    std::vector<Ref<Line>> rays;
    Ref<const SoccerPlayer> receiver;
    bool isShown = false;
};

const ComponentRegistration<PassRays> kPassRays;

void PassRays::OnStart() {
    pitch = GetObject().Get<TouchPracticePitch>();
    isShown = GetObject().GetScene()->options == "passes";
    for (int i = 0; i < PassSearch::kDirectionCount; ++i) {
        Line& ray = GetWorld().Create("Pass ray", &GetObject()).Add<Line>();
        ray.liesFlat = true;
        ray.width = 0.3f;
        ray.endWidth = 0.1f;
        rays.emplace_back(&ray);
    }
}

void PassRays::Update() {
    if (!GetWorld().GetService<Input>().WasKeyPressed(Key::G)) return;
    isShown = !isShown;
    for (const Ref<Line>& ray : rays) ray->points.clear();
}

const SoccerPlayer* PassRays::Receiver() const {
    const auto& players = pitch->HomePlayers();
    const auto found = std::ranges::find_if(players, [](const auto& player) { return player->IsPasee(); });
    return found == players.end() ? nullptr : found->Get();
}

void PassRays::LateUpdate() {
    const SoccerPlayer* now = Receiver();
    if (isShown && now && now != receiver) Draw(Flat(now->Position()));
    receiver = now;
}

void PassRays::Draw(Vec3 from) {
    constexpr float kNearest = 1.5f, kLength = 10, kAboveGrass = 0.06f;
    const PassSearch& search = pitch->Controls().LastPassSearch();
    for (size_t i = 0; i < rays.size(); ++i) {
        const PassDirection& direction = search.Directions()[i];
        const Vec3 rayDirection = search.DirectionVector(direction), start = from + kUp * kAboveGrass;
        const Color color = direction.hardObstacle   ? Color{0.9f, 0.2f, 0.2f, 0.9f}
                            : direction.softObstacle ? Color{1, 0.8f, 0.2f, 0.9f}
                                                     : Color{0.3f, 1, 0.5f, 0.9f};
        rays[i]->points = {start + rayDirection * kNearest, start + rayDirection * kLength};
        rays[i]->colors.stops = {{0, color}};
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
