#include "AiFixture.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {

TEST_F(AiFixture, OutplayedPlayersAreNotTackledForAWhile) {
    AiTestPlayer& person = Add(*home, {0, 0, 0});
    AiTestPlayer& opponent = Add(*away, {30, 0, 0});
    Begin(&person);
    Tick(10);
    struct Case {
        int ours, theirs;
        bool isPerson, isSpared;
    };
    for (const Case& c :
         {Case{0, 3, true, false}, Case{0, 4, true, true}, Case{3, 6, true, false}, Case{0, 9, false, false}}) {
        match.shotsOnTarget = {c.ours, c.theirs};
        home->isPlayerControlled = c.isPerson;
        EXPECT_EQ(Ai(*away).Difficulty().IsCarrierProtectedFromTackles(), c.isSpared) << c.ours << c.theirs;
    }
    match.shotsOnTarget = {0, 4};
    home->isPlayerControlled = true;
    Tick(12 * 60);
    EXPECT_FALSE(Ai(*away).Difficulty().IsCarrierProtectedFromTackles()) << "the carrier is only protected for a while";
    EXPECT_FALSE(Ai(*home).Difficulty().IsDifficultyReduced()) << "the player's team does not go easy on the AI";
    const auto give = [&](AiTestPlayer& owner) {
        ball->Owner()->GiveBall(nullptr);
        owner.GiveBall(ball);
    };
    give(person);
    EXPECT_FALSE(Ai(*away).Difficulty().IsCarrierProtectedFromTackles()) << "a pass does not restart the protection";
    give(opponent);
    give(person);
    EXPECT_TRUE(Ai(*away).Difficulty().IsCarrierProtectedFromTackles());
    ControllerOf(person).isTricking = true;
    Tick();
    ControllerOf(person).isTricking = false;
    Tick();
    EXPECT_FALSE(Ai(*away).Difficulty().IsCarrierProtectedFromTackles()) << "a player who can do tricks needs no help";
}

class BeginnerTest : public AiFixture {
protected:
    /// Whether the AI goes easy on a player after this many won balls, passes and shots on target, once the AI has had
    /// one more.
    bool IsSpared(int wins, int passes, int shots = 0) {
        AiTestPlayer& person = Add(*home, kZero);
        AiTestPlayer& teammate = Add(*home, {-30, 0, 0});
        AiTestPlayer& opponent = Add(*away, {30, 0, 0});
        Begin(&person);
        home->isPlayerControlled = true;
        const auto give = [&](AiTestPlayer& owner) {
            ball->Owner()->GiveBall(nullptr);
            owner.GiveBall(ball);
        };
        for (int i = 0; i < wins; ++i) {
            give(opponent);
            give(person);
        }
        for (int i = 0; i < passes; ++i) give(ball->Owner() == &person ? teammate : person);
        match.shotsOnTarget = {shots, shots + 1};
        Tick();
        return Ai(*away).Difficulty().IsDifficultyReduced();
    }
};
TEST_F(BeginnerTest, BeginnersAreSparedAsSoonAsTheyAreBehind) {
    EXPECT_TRUE(IsSpared(2, 1));
    match.shotsOnTarget = {1, 1};
    EXPECT_TRUE(Ai(*away).Difficulty().IsDifficultyReduced());
    match.shotsOnTarget = {2, 1};
    EXPECT_FALSE(Ai(*away).Difficulty().IsDifficultyReduced());
}
TEST_F(BeginnerTest, PlayersWhoOftenWinTheBallAreNotSpared) { EXPECT_FALSE(IsSpared(9, 1)); }
TEST_F(BeginnerTest, PlayersWhoOftenPassAreNotSpared) { EXPECT_FALSE(IsSpared(2, 4)); }
TEST_F(BeginnerTest, PlayersWhoHaveHadAShotOnTargetAreNotSpared) { EXPECT_FALSE(IsSpared(2, 1, 1)); }
TEST_F(BeginnerTest, FrequentLongRunsToTheGoalEndIt) {
    constexpr int kLong = 6 * 60, kShort = 60;  // ticks
    EXPECT_TRUE(IsSpared(2, 0));
    auto& person = static_cast<SoccerPlayer&>(*ball->Owner());
    const auto run = [&](int ticks, float x) {
        person.GiveBall(nullptr);
        person.GiveBall(ball);
        person.SetPosition(kZero);
        Tick(ticks);
        person.SetPosition({x, 0, 0});
        Tick(kShort);
    };
    for (int i = 0; i < 4; ++i) {
        run(kShort, 80);
        run(kLong, 60);
    }
    for (int i = 0; i < 2; ++i) run(kLong, 80);
    EXPECT_TRUE(Ai(*away).Difficulty().IsDifficultyReduced())
        << "only two of the runs were long and ended in front of goal";
    run(kLong, 80);
    EXPECT_FALSE(Ai(*away).Difficulty().IsDifficultyReduced());
    Tick();
    EXPECT_FALSE(Ai(*away).Difficulty().IsDifficultyReduced())
        << "the player is no beginner anymore, although they are still behind";
}

}  // namespace

}  // namespace Corvane::KeldarFootball::AI::v2
