// The animations and texts of the home screen.

#include "engine/base/Format.h"
#include "game/catalogue/modes/AchievementDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/SmallWidgets.h"
#include "game/menu/home/MainMenuButtonsWindow.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class HomeTest : public MenuFixture {
protected:
    HomeTest() { CompleteBasics(); }
    Object& Home() { return world->FindFirst<MainMenuButtonsWindow>()->GetObject(); }

    static constexpr const char* kTiles[] = {"quick-match", "events",       "training", "career", "team-editor",
                                             "quests",      "achievements", "trophies", "shop"};
};

TEST_F(HomeTest, HighlightCrossesOneTileAfterAnother) {
    Enter();
    std::vector<std::pair<const LayoutRect*, float>> lights;
    for (const char* tile : kTiles) {
        const LayoutRect* light = Home().FindDescendant(tile)->FindDescendant("Streak")->GetLayoutRect();
        lights.emplace_back(light, light->Position().x);
    }
    std::vector<const LayoutRect*> crossed;
    for (int frames = 60 * 30; frames > 0; --frames) {
        world->RunFrame();
        for (const auto& [light, atRest] : lights) {
            if (light->Position().x != atRest && (crossed.empty() || crossed.back() != light)) crossed.push_back(light);
        }
    }
    EXPECT_GE(crossed.size(), 30 / 6u) << "never the same one twice in a row";
    EXPECT_LE(crossed.size(), 30 / 4u);
}

TEST_F(HomeTest, TilesShowTheProgress) {
    int total = 0, completed = 0;
    CareerProgress::Instance().GetStats(total, completed);
    ASSERT_LT(completed, total);
    Enter();
    const Object& tile = *Home().FindDescendant("training");
    EXPECT_EQ(tile.Find("Note")->Get<Text>()->Content(), Format(Loc::Get("menu_note_training"), completed + 1, total));
    const int trophies = Database::Get<TrophyDatabase>().Size();
    EXPECT_EQ(Home().FindDescendant("trophies")->Find("Note")->Get<Text>()->Content(), Format("0 of {0}", trophies))
        << "one can be claimed";
    EXPECT_EQ(Read(Home(), "trophies/Badge/Count"), "1");
    const int achievements = int(Database::Get<AchievementDatabase>().achievements.size());
    EXPECT_EQ(Home().FindDescendant("achievements")->Find("Note")->Get<Text>()->Content(),
              Format("0 of {0}", achievements));
}

TEST_F(HomeTest, NotesFitTheirBackgroundInEveryLanguage) {
    Enter();
    for (const Localization& each : Loc::Localizations()) {
        Loc::ChangeLanguage(each.languageLabel, false);
        world->RunFrame();
        for (const char* name : kTiles) {
            const Object& tile = *Home().FindDescendant(name);
            const Rect ground = TransformBoundsTo(tile.Find("Ground"), tile);
            const Text& note = *tile.Find("Note")->Get<Text>();
            const float words = note.PreferredWidth() * note.FittedFontSize() / note.size;
            EXPECT_NEAR(ground.size.x, words + 28, 1) << name << " in " << each.languageLabel;
            EXPECT_LE(words, note.GetObject().GetLayoutRect()->Size().x * 1.01f)
                << name << " in " << each.languageLabel;
            EXPECT_LT(ground.Max().x, tile.GetLayoutRect()->LocalRect().Max().x)
                << name << " in " << each.languageLabel;
        }
    }
    Loc::ChangeLanguage("en", false);
}

TEST_F(HomeTest, DecorationsDoNotUseTheRandomNumbersOfPlay) {
    Enter();
    for (const char* stage : {"menu/home/stage", "menu/tiles/stage", "training/winners"}) {
        const Random::State before = world->random.GetState();
        Object* spawned = world->Spawn(stage);
        Run(0.5f);
        EXPECT_EQ(world->random.GetState(), before) << stage;
        spawned->Destroy();
    }
}

}  // namespace
