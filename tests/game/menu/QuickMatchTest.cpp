// The quick match: which special matches the player may choose.

#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/quickmatch/QuickMatchNew.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class QuickMatchTest : public MenuFixture {
protected:
    QuickMatchNew& Window() { return *Menu().Window<QuickMatchNew>("quick-match"); }
    Object& Thing(const char* name) { return *Window().GetObject().FindDeep(name); }
    Object& OfMode(const char* name) { return *Thing("Mode").Find(name); }
    bool Reaches(std::string_view screen) {
        return RunUntil([&] { return Menu().Shown() == screen && Menu().TakesTaps(); }, 10);
    }
    void Press(Object& thing) { thing.Get<Button>()->Click(); }
};

TEST_F(QuickMatchTest, ASpecialMatchWaitsForTheTrophyOfItsDivision) {
    constexpr int kFirstTrophy = TrophyDatabase::DivisionStartId;
    CompleteBasics();
    CareerProgress::Instance().AddAndCompleteNode(kFirstTrophy);
    Enter();
    Menu().GoTo("quick-match");
    ASSERT_TRUE(Reaches("quick-match"));
    EXPECT_FALSE(OfMode("Next").IsActive());
    Press(Thing("MatchSettings"));
    Press(OfMode("Previous"));
    EXPECT_TRUE(OfMode("Notice").IsActive()) << "the last of them is locked";
    EXPECT_NE(OfMode("Notice").Find("Label")->Get<Text>()->Content().find("Adamas"), std::string::npos);
    Press(Thing("LineUps"));
    Press(Thing("Play"));
    EXPECT_EQ(Window().GetObject().FindDeep("Layers")->Get<LayerStack>()->Shown(), 1) << "it shows what is missing";
    Run(2);
    ASSERT_EQ(Menu().Shown(), "quick-match");
    Press(OfMode("Notice"));
    ASSERT_TRUE(Reaches("challenges")) << "where the trophy can be won";

    Menu().GoTo("quick-match");
    ASSERT_TRUE(Reaches("quick-match"));
    Press(Thing("MatchSettings"));
    Press(OfMode("Next"));
    EXPECT_FALSE(OfMode("Notice").IsActive());
    Press(Thing("Play"));
    EXPECT_EQ(GameInfo::Instance().specialMode, SpecialMode::MaxPower);
}

}  // namespace
