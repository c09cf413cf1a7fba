#include <bit>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Registration.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {

/// Reports at the end of an unwatched run how the ball and the footballers have moved: `moved ball=1830
/// all=4611686018427`. `ball` is the ball's distance in units, `all` a hash of everybody's position in every frame. Two
/// runs with the same hash were identical, even on different machines.
class MovementReport final : public Attendant {
    void Begin(World& world) override {
        if (!world.hasWindow) world.AddCallback(Phase::Draw, [this, &world] { Follow(world); });
    }

    void End(World&) override {
        if (folded != kNothing) Report(Format("moved ball={0:0} all={1}", way, int64_t(folded >> 1)));
    }

    void Follow(const World& world) {
        world.ForEach<FieldObject>([this](const FieldObject& each) {
            const Mat4& at = each.GetObject().ToWorld();
            for (const Vec3 part : {Vec3(at[2]), Vec3(at[3])}) {  // direction and position
                for (const float value : {part.x, part.y, part.z}) Fold(std::bit_cast<uint32_t>(value));
            }
        });
        if (const auto* ball = BallController::Instance()) {
            way += glm::distance(std::exchange(last, ball->Position()), ball->Position());
        }
    }

    void Fold(uint32_t value) {
        folded = (folded ^ value) * 1099511628211u;  // FNV-1a
        folded ^= folded >> 32;
    }

    static constexpr uint64_t kNothing = 14695981039346656037u;
    uint64_t folded = kNothing;
    Vec3 last{0};
    float way = 0;
};
const Registration<Attendant, MovementReport> kCourse;

}  // namespace

}  // namespace Corvane::KeldarFootball
