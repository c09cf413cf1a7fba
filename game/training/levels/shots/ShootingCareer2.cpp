// A level with shots at the green part of the goal: the middle first, then one side, then the other.

#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/ShootingLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class ShootingCareer2 final : public ShootingLevel {
public:
    static void Describe(Type<ShootingCareer2>& type) {
        type.Base<ShootingLevel>();
        type.Fields<&ShootingCareer2::checkpoints>();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (!blockAll && &other == &Ball().GetObject()) EndAttempt(zone.intData == kHit);
    }
    /// Fails the attempt if the ball misses the goal. Goals are judged by UpdateProgress, because only the green part
    /// of the goal counts.
    void CheckFlags(bool isGoal, bool, bool) override {
        if (!isGoal) Fail();
    }

private:
    static constexpr int kHit = 1, kMiss = 2;

    ShooterArea PrepareAttempt() override {
        static constexpr std::array<float, 3> kOffsets[] = {{0, 5.5f, -5.5f}, {4, -1.5f, -5.5f}, {-4, 1.5f, 5.5f}};
        const auto& offsets = kOffsets[size_t(Host().ActualObjectives()) % std::size(kOffsets)];
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            PratciseCheckpoint& zone = *checkpoints[i];
            const bool isGreen = i == 0;
            zone.StopParticles();
            zone.SetSize({5, 1, isGreen ? 7.0f : 4.0f});
            isGreen ? zone.GreenColors() : zone.RedColors();
            zone.SetAlpha({1, isGreen ? 0.55f : 0.85f, 1});
            zone.SpritesActive(isGreen, true);
            zone.intData = isGreen ? kHit : kMiss;
            zone.GetObject().SetLocalPosition({0, 0, offsets[i % offsets.size()]});
        }
        return {75, -3, 3};
    }
    Vec3 FacingPoint() const override { return Flat(checkpoints[0]->GetObject().Position()); }
    bool ShouldShowTutorialHand() const override { return true; }

    void ShowOutcome(bool isSuccess) override {
        if (isSuccess) return checkpoints[0]->PlayParticles();
        for (PratciseCheckpoint* zone : checkpoints) zone->RedColors();
    }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;  // the first one is the target
};

const ComponentRegistration<ShootingCareer2> kShootingCareer2;

}  // namespace

}  // namespace Corvane::KeldarFootball
