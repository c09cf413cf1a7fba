// Hit the green part of the goal: the middle first, then one side, then the other.

#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/SpotShot.h"

namespace Corvane::KeldarFootball {

namespace {

class ShootingCareer2 final : public SpotShot {
public:
    static void Describe(Type<ShootingCareer2>& type) {
        type.Base<SpotShot>();
        type.Fields<&ShootingCareer2::checkpoints>();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& who) override {
        if (!blockAll && &who == &Ball().GetObject()) End(zone.intData == kHit);
    }
    /// A goal has no effect by itself: the part that was hit counts.
    void CheckFlags(bool goal, bool, bool) override {
        if (!goal) Fail();
    }

private:
    static constexpr int kHit = 1, kMiss = 2;

    Spot SetUp() override {
        static constexpr std::array<float, 3> kAcross[] = {{0, 5.5f, -5.5f}, {4, -1.5f, -5.5f}, {-4, 1.5f, 5.5f}};
        const auto& across = kAcross[size_t(Host().ActualObjectives()) % std::size(kAcross)];
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            PratciseCheckpoint& zone = *checkpoints[i];
            const bool isGreen = i == 0;
            zone.StopParticles();
            zone.SetSize({5, 1, isGreen ? 7.0f : 4.0f});
            isGreen ? zone.GreenColors() : zone.RedColors();
            zone.SetAlpha({1, 0.55f, 1});
            zone.SpritesActive(isGreen, true);
            zone.intData = isGreen ? kHit : kMiss;
            zone.GetObject().SetLocalPosition({0, 0, across[i % across.size()]});
        }
        return {75, -3, 3};
    }
    Vec3 Mark() const override { return Flat(checkpoints[0]->GetObject().Position()); }
    bool NeedsHand() const override { return true; }

    void ShowOutcome(bool isSuccess) override {
        if (isSuccess) return checkpoints[0]->PlayParticles();
        for (PratciseCheckpoint* zone : checkpoints) zone->RedColors();
    }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;  // the first one is the target
};

const Register<ShootingCareer2> kShootingCareer2;

}  // namespace

}  // namespace Corvane::KeldarFootball
