// A level with shots past a wall of dummies, which grows with every goal.

#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/ShootingLevel.h"
#include "game/training/levels/shots/TargetGroup.h"

namespace Corvane::KeldarFootball {

namespace {

class ShootingCareer4 final : public ShootingLevel {
public:
    static void Describe(Type<ShootingCareer4>& type) {
        type.Base<ShootingLevel>();
        type.Fields<&ShootingCareer4::panaciTr, &ShootingCareer4::panaci>();
    }

    void Init(const PratciseDefinition& level) override {
        ShootingLevel::Init(level);
        wall.CollectTargets(*panaciTr);
    }
    void UpdateProgress(PratciseCheckpoint& zone, Object&) override {
        if (blockAll || zone.intData != kDummy) return;
        TargetGroup::ShowHitInZone(zone);
        Fail();
    }

private:
    static constexpr int kDummy = 2;

    /// Places the wall, and returns the area for the shooter.
    ShooterArea PrepareAttempt() override {
        constexpr float kWallX = 85, kSideOffset = 6;
        static constexpr ShooterArea kSpots[] = {{60, 0, 0}, {65, 10, 10}, {65, -10, -10}};
        const int objectives = Host().ActualObjectives();
        panaciTr->SetPosition({kWallX, 0, objectives % 2 ? kSideOffset : -kSideOffset});
        for (size_t i = 0; i < panaci.size(); ++i) panaci[i]->SetActive(int(i) <= objectives + 1);
        wall.StandUp();
        return objectives < 3 ? kSpots[objectives] : kSpots[0];
    }
    bool ShouldShowTutorialHand() const override {
        return ShootingLevel::ShouldShowTutorialHand() && Host().GameType() == GameType::Pratcise;
    }

    Ref<Object> panaciTr;
    std::vector<Ref<Object>> panaci;
    TargetGroup wall;
};

const ComponentRegistration<ShootingCareer4> kShootingCareer4;

}  // namespace

}  // namespace Corvane::KeldarFootball
