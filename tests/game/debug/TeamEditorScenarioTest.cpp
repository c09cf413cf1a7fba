// Names and a captain that were set by touch are kept for the next run, even if files are damaged.

#include "game/modes/TeamCustomizationProgress.h"
#include "tests/game/menu/MenuFixture.h"

namespace Corvane::KeldarFootball {

namespace {

class TeamEditorScenarioTest : public MenuFixture {
protected:
    std::string PrintNextRun(std::string_view scene) {
        Restart();
        UseContent();
        return Print(scene);
    }
    /// Damages the saved edits, which are kept in two files.
    void Damage(bool newest, bool older) {
        const auto& store = TeamCustomizationProgress::Instance();
        const int current = store.CurrentIndex();
        if (newest) Write(store.SaveFile(current), "damaged");
        if (older) Write(store.SaveFile(1 - current), "damaged");
    }
};

TEST_F(TeamEditorScenarioTest, KeepsEditsEvenIfAFileIsDamaged) {
    const std::string walked = Print("menu/team-editor/walk");
    EXPECT_TRUE(walked.starts_with("editor team=6 unlocked=yes edited=yes players=1 captain=44\n")) << walked;
    const std::string last = "row place=11 id=44 position=FC first=Zoë last=O'Neil-Жуков number=77 captain=yes\n";
    EXPECT_TRUE(walked.ends_with(last)) << walked;
    EXPECT_EQ(std::ranges::count(walked, '\n'), 12);
    EXPECT_EQ(PrintNextRun("menu/team-editor/6"), walked);

    Damage(true, false);
    EXPECT_NE(PrintNextRun("menu/team-editor/6").find("first=Zoë last=O'Neil-Жуков number=77"), std::string::npos)
        << "the player's name and number were lost";

    Damage(true, true);
    const std::string shipped = PrintNextRun("menu/team-editor/6");
    EXPECT_TRUE(shipped.starts_with("editor team=6 unlocked=yes edited=no players=0 captain=41\n")) << shipped;
    EXPECT_EQ(PrintNextRun("menu/team-editor/walk"), walked);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
