// The trophy room: what is won can be claimed, once.

#include "game/menu/trophies/Trophies3.h"
#include "game/modes/CareerProgress.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class TrophiesTest : public MenuFixture {
protected:
    Trophies3& Open() {
        CompleteBasics();
        Enter().GoTo("trophies");
        EXPECT_TRUE(RunUntil([&] { return Menu().Shown() == "trophies" && Menu().TakesTaps(); }));
        return *Menu().Window<Trophies3>("trophies");
    }
    static Trophy& CardOf(const Trophies3& room, int id) {
        const auto cards = room.Cards();
        return *std::ranges::find(cards, id, [](const auto& card) { return card->Definition().id; })->Get();
    }
};

TEST_F(TrophiesTest, AWonTrophyWaitsUntilItIsClaimed) {
    constexpr int kSeason = 13, kCareer = 19, kSeasonNode = 1000;
    Open();
    const int waiting = MainMenu::News("trophies");
    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kSeasonNode));
    EXPECT_EQ(MainMenu::News("trophies"), waiting + 1);

    Trophies3& room = Open();
    Trophy& won = CardOf(room, kSeason);
    EXPECT_EQ(CardOf(room, kCareer).State(), TrophyState::Locked);
    ASSERT_EQ(won.State(), TrophyState::Claimable);
    won.Claim();
    EXPECT_EQ(won.State(), TrophyState::Claimed);
    EXPECT_EQ(MainMenu::News("trophies"), waiting);

    EXPECT_EQ(CardOf(Open(), kSeason).State(), TrophyState::Claimed) << "also in the next menu";
}

TEST_F(TrophiesTest, OpensWhereSomethingWaits) {
    constexpr int kGold = 10, kCopa = 15, kGoldNode = 1102, kCopaNode = 1225;
    const auto isSeen = [](const Trophy& card) { return card.GetObject().IsActive(); };
    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kCopaNode));
    Trophies3& room = Open();
    EXPECT_TRUE(isSeen(CardOf(room, kCopa)));
    EXPECT_FALSE(isSeen(CardOf(room, kGold)));
    CardOf(room, kCopa).Claim();

    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kGoldNode));
    ScrollView& row = *room.GetObject().GetInChildren<ScrollView>();
    row.SetPosition({1, 0});
    ASSERT_TRUE(DetourToTheShop());
    EXPECT_TRUE(isSeen(CardOf(room, kCopa))) << "after a detour he finds all as he left it";
    EXPECT_NEAR(row.Position().x, 1, 0.01f);
    Menu().ResetWindows(true);
    ASSERT_TRUE(RunUntil([&] { return Menu().Shown() == "home"; }));
    MenuFixture::Open("trophies");
    EXPECT_TRUE(isSeen(CardOf(room, kGold)));
    EXPECT_FALSE(isSeen(CardOf(room, kCopa)));

    for (const Ref<Trophy>& card : room.Cards()) card->Claim();
    EXPECT_TRUE(isSeen(CardOf(Open(), kCopa))) << "nothing waits: he finds his first trophy";
}

}  // namespace
