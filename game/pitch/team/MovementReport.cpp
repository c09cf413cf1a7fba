#include <bit>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Registration.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {

/// At the end of a headless run, prints how the ball and the footballers have moved: `moved ball=1830
/// all=4611686018427`. `ball` is the distance covered by the ball. `all` is a hash of all positions and directions in
/// every frame, so two runs with the same hash were identical.
class MovementReport final : public AppExtension {
    void OnRunStart(World& world) override {
        if (!world.hasWindow) world.AddCallback(Phase::Draw, [this, &world] { RecordFrame(world); });
    }

    void OnRunEnd(World&) override {
        if (hash != kEmptyHash) Report(Format("moved ball={0:0} all={1}", ballDistance, int64_t(hash >> 1)));
    }

    void RecordFrame(const World& world) {
        world.ForEach<FieldObject>([this](const FieldObject& object) {
            const Mat4& transform = object.GetObject().WorldMatrix();
            for (const Vec3 vector : {Vec3(transform[2]), Vec3(transform[3])}) {  // direction and position
                for (const float value : {vector.x, vector.y, vector.z}) AddToHash(std::bit_cast<uint32_t>(value));
            }
        });
        if (const auto* ball = BallController::Instance()) {
            ballDistance += glm::distance(std::exchange(lastBallPosition, ball->Position()), ball->Position());
        }
    }

    void AddToHash(uint32_t value) {
        hash = (hash ^ value) * 1099511628211u;  // FNV-1a
        hash ^= hash >> 32;
    }

    static constexpr uint64_t kEmptyHash = 14695981039346656037u;
    uint64_t hash = kEmptyHash;
    Vec3 lastBallPosition{0};
    float ballDistance = 0;
};
const Registration<AppExtension, MovementReport> kMovementReport;

}  // namespace

}  // namespace Corvane::KeldarFootball
