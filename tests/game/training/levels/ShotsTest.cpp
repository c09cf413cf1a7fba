// What a shot is worth in levels where more counts than a goal, and what the next one finds.

#include "engine/content/Content.h"
#include "game/foundation/app/GameInfo.h"
#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/host/Target.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kLitHalf = 24, kGreenPart = 25, kPastWall = 27;

class ShotsTest : public SavedWorld {
protected:
    /// Nobody steers him who has just begun a try.
    void Open(int node) {
        Restart();
        world->isWatched = true;
        world->Use<Content>();
        GameInfo::Instance().SetPratciseGame(node);
        world->scenes.Load("level");
        for (int frames = 0; frames < 300 && !(host = PratciseGame::Instance(), host && host->IsReady()); ++frames) {
            world->RunFrame();
        }
        host->TryEnded.Subscribe(this, [this](const LevelRuling& ruling) { isWon = ruling.isSuccess; });
        isWon.reset();
        host->Data()->Play();
    }
    void NextTry() {
        isWon.reset();
        host->Data()->Restart(false);
    }
    void Run(float seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) world->RunFrame();
    }
    /// Along the ground, from where the footballer stands with the ball.
    void Shoot(Vec3 at) {
        const Vec3 from = Man().Position();
        Man().GiveBall(nullptr);
        host->canShoot = false;
        host->ball->SetPosition(from + Normalized(Flat(at - from)) * 2.0f, true);
        host->ball->AngleShoot(3, 0.6f, Normalized(Flat(at - from)));
        Run(8);
    }

    SoccerPlayer& Man() const { return dynamic_cast<SoccerPlayer&>(*host->controlledPlayer); }
    Object& Part(const char* name) const { return *host->Data()->GetObject().FindDeep(name); }

    Ref<PratciseGame> host;
    std::optional<bool> isWon;
};

TEST_F(ShotsTest, OnlyTheLitHalfCountsAndOnlyFromTheZone) {
    struct Case {
        const char* what;
        float fromX;
        bool intoLitHalf, isWon;
    };
    constexpr Case kCases[] = {
        {"from the zone", 72, true, true}, {"the other half", 72, false, false}, {"from too far", 55, true, false}};
    Open(kLitHalf);
    for (const Case& each : kCases) {
        SCOPED_TRACE(each.what);
        Man().SetPosition({each.fromX, 0, 0}, true);
        Man().GiveBall(host->ball);
        Run(0.2f);
        const float side = Part("Left").IsActive() == each.intoLitHalf ? 4 : -4;
        Shoot({100, 0, side});
        EXPECT_EQ(isWon, each.isWon);
        NextTry();
    }
}

TEST_F(ShotsTest, TheGreenPartCountsAndTheRedOnesDoNot) {
    Open(kGreenPart);
    for (const auto& [part, isGreen] : {std::pair("Green", true), std::pair("Red1", false), std::pair("Red2", false)}) {
        Shoot(Part(part).Position());
        EXPECT_EQ(isWon, isGreen) << part;
        NextTry();
    }
}

TEST_F(ShotsTest, ADummyOfTheWallFallsAndStandsAgainInTheNextTry) {
    Open(kPastWall);
    const Target& dummy = *Part("Dummy0").GetInChildren<Target>();
    const Vec3 place = dummy.GetObject().Position();
    Shoot(place);
    EXPECT_EQ(isWon, false);
    EXPECT_GT(AngleBetween(dummy.GetObject().Up(), kUp), 50);
    NextTry();
    Run(2);
    EXPECT_LT(AngleBetween(dummy.GetObject().Up(), kUp), 1);
    EXPECT_LT(glm::distance(dummy.GetObject().Position(), place), 0.1f);
    host->UpdateObjectives(1);
    NextTry();
    Run(0.5f);
    EXPECT_NEAR(dummy.GetObject().Position().z, -place.z, 0.1f) << "the wall changes sides with every goal";
    EXPECT_TRUE(Part("Dummy2").IsActive());
    EXPECT_FALSE(Part("Dummy3").IsActive());
}

}  // namespace

}  // namespace Corvane::KeldarFootball
