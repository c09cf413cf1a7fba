// Piles that fall over, and free kicks past what slides.

#include "engine/physics/Body.h"
#include "game/training/host/Target.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kBowling = 3, kMovingKeeper = 7, kBoxes = 9, kPins = 17, kRealKeeper = 19;

class PilesTest : public LevelWorld {
protected:
    void OpenChallenge(int id, bool isSwipe = false) {
        Open(id, isSwipe, GameType::DailyChallenge);
    }
    /// All that belongs to the pile.
    std::vector<Target*> Pile() const {
        std::vector<Target*> targets;
        Part("Pile").ForEach<Target>([&](Target& target) { targets.push_back(&target); });
        return targets;
    }
    /// A shot that touches nothing.
    void ShootAside() {
        ball->SetPosition({0, 0, 0}, true);
        ball->ShootTo({0, 0, 50}, 0.1f);
        Run(0.1f);
    }
    void Knock(int count) {
        for (Target* target : Pile()) {
            if (count-- > 0) target->GetObject().SetPosition(target->GetObject().Position() + Vec3(0, 0, 20));
        }
        Run(0.1f);
    }
    int Standing() const {
        return int(std::ranges::count_if(Pile(), [](const Target* each) { return !each->IsMarked(); }));
    }
};

TEST_F(PilesTest, EverythingSleepsBeforeTheFirstKick) {
    for (const int id : {kBowling, kBoxes, kPins}) {
        SCOPED_TRACE(id);
        OpenChallenge(id);
        ASSERT_EQ(Pile().size(), 10u);
        std::vector<Vec3> places;
        for (const Target* target : Pile()) places.push_back(target->GetObject().Position());
        Run(3);
        for (size_t i = 0; i < places.size(); ++i) {
            EXPECT_FALSE(Pile()[i]->IsMoving());
            EXPECT_LT(glm::distance(Pile()[i]->GetObject().Position(), places[i]), 0.1f);
        }
        EXPECT_EQ(Standing(), 10);
    }
}

TEST_F(PilesTest, FiveShotsAddUpAndEachFindsAllStanding) {
    OpenChallenge(kBowling);
    for (int shot = 1; shot <= 5; ++shot) {
        ShootAside();
        EXPECT_FALSE(host->canShoot && shot == 6);
        Knock(3);
        EXPECT_EQ(host->Judge().score, 30 * shot);
        Run(0.5f);
        EXPECT_EQ(Standing(), 7) << "settled too early";
        EXPECT_FALSE(isWon);
        ASSERT_TRUE(RunUntil([&] { return isWon || Standing() == 10; }, 6)) << "never settled";
    }
    EXPECT_TRUE(isWon.has_value());
    EXPECT_EQ(host->Judge().score, 150);
}

TEST_F(PilesTest, EachBoxOfAShotIsWorthTwiceTheLastUpToEighty) {
    OpenChallenge(kBoxes);
    ShootAside();
    for (Target* box : Pile()) box->GetObject().Get<Body>()->SetUsesGravity(false);
    const int sums[] = {10, 30, 70, 150, 230, 310};
    for (size_t i = 0; i < std::size(sums); ++i) {
        Pile()[i]->ForceUpdateCounter();
        EXPECT_EQ(host->Judge().score, sums[i]);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
