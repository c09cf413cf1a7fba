// The trophy room, where won trophies can be claimed once.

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
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "trophies" && Menu().IsAcceptingInput(); }));
        return *Menu().FindScreen<Trophies3>("trophies");
    }
    static Trophy& CardOf(const Trophies3& room, int id) {
        const auto cards = room.Cards();
        return *std::ranges::find(cards, id, [](const auto& card) { return card->Definition().id; })->Get();
    }
};

TEST_F(TrophiesTest, WonTrophyCanBeClaimedOnce) {
    constexpr int kSeason = 13, kCareer = 19, kSeasonNode = 1000;
    Open();
    const int claimable = MainMenu::NewItemCount("trophies");
    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kSeasonNode));
    EXPECT_EQ(MainMenu::NewItemCount("trophies"), claimable + 1);

    Trophies3& room = Open();
    Trophy& won = CardOf(room, kSeason);
    EXPECT_EQ(CardOf(room, kCareer).State(), TrophyState::Locked);
    ASSERT_EQ(won.State(), TrophyState::Claimable);
    const auto pictureOf = [](const Trophy& card) { return card.GetObject().Find("Picture")->Get<Image>()->Sprite(); };
    EXPECT_EQ(pictureOf(won), won.Definition().trophyUnlockedSprite);
    EXPECT_EQ(pictureOf(CardOf(room, kCareer)), CardOf(room, kCareer).Definition().trophyLockedSprite);
    won.Claim();
    EXPECT_EQ(won.State(), TrophyState::Claimed);
    EXPECT_EQ(MainMenu::NewItemCount("trophies"), claimable);

    EXPECT_EQ(CardOf(Open(), kSeason).State(), TrophyState::Claimed) << "still claimed after the menu has reloaded";
}

TEST_F(TrophiesTest, OpensAtClaimableTrophies) {
    constexpr int kGold = 10, kCopa = 15, kGoldNode = 1102, kCopaNode = 1225;
    const auto isVisible = [](const Trophy& card) { return card.GetObject().IsActive(); };
    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kCopaNode));
    Trophies3& room = Open();
    EXPECT_TRUE(isVisible(CardOf(room, kCopa)));
    EXPECT_FALSE(isVisible(CardOf(room, kGold)));
    CardOf(room, kCopa).Claim();

    ASSERT_TRUE(CareerProgress::Instance().AddAndCompleteNode(kGoldNode));
    ScrollView& row = *room.GetObject().GetInChildren<ScrollView>();
    row.SetNormalizedPosition({1, 0});
    ASSERT_TRUE(VisitShop());
    EXPECT_TRUE(isVisible(CardOf(room, kCopa))) << "visiting the shop changes nothing";
    EXPECT_NEAR(row.NormalizedPosition().x, 1, 0.01f);
    for (const int tab : {0, 1}) room.ShowTrophies(tab);
    EXPECT_NEAR(row.NormalizedPosition().x, 1, 0.01f) << "neither does a look at the other tab";
    Menu().ResetWindows(true);
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "home"; }));
    MenuFixture::Open("trophies");
    EXPECT_TRUE(isVisible(CardOf(room, kGold)));
    EXPECT_FALSE(isVisible(CardOf(room, kCopa)));

    for (const Ref<Trophy>& card : room.Cards()) card->Claim();
    EXPECT_TRUE(isVisible(CardOf(Open(), kCopa)))
        << "without claimable trophies, the first one of the player is visible";
}

}  // namespace
