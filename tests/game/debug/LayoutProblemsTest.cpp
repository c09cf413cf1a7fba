// Checks the errors that the survey of all screens finds, on small test screens.

#include "engine/content/Content.h"
#include "engine/scene/Camera.h"
#include "game/debug/walks/tour/LayoutChecker.h"
#include "game/debug/walks/tour/LayoutProblems.h"
#include "game/debug/walks/tour/TextTranslator.h"
#include "game/foundation/texts/LocalizedText.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

class LayoutProblemsTest : public SavedWorld {
protected:
    ~LayoutProblemsTest() override { Loc::ChangeLanguage("en", false); }

    Object& Show(const std::string& description) {
        JsonReadContext context("test");
        Object& object = world->Build(*ParseJson(description), nullptr, context);
        EXPECT_TRUE(context.errors.empty()) << context.errors.front();
        world->RunFrame();
        return object;
    }
    Object& ShowOnScreen(const std::string& children) {
        return Show(R"({"name": "Screen", "Canvas": {}, "children": [)" + children + "]}");
    }
};

TEST_F(LayoutProblemsTest, TextsFitIfTheyDoAtTheirSmallestSize) {
    struct Case {
        const char *what, *text;
        Vec2 room;
        bool fits;
    };
    const Case cases[] = {
        {"short", R"("text": "Go")", {200, 60}, true},
        {"one line that is too long", R"("text": "A long line", "wraps": false)", {100, 60}, false},
        {"the same, smaller", R"("text": "A long line", "wraps": false, "minSize": 12)", {100, 60}, true},
        {"not small enough", R"("text": "A long line", "wraps": false, "minSize": 30)", {100, 60}, false},
        {"lines that break", R"("text": "A long line that breaks")", {120, 200}, true},
        {"too many of them", R"("text": "A long line that breaks")", {120, 60}, false},
        {"a word that is cut", R"("text": "Constantinople")", {120, 200}, false},
    };
    for (const Case& now : cases) {
        Object& screen =
            ShowOnScreen(R"({"name": "Label", "rect": {}, "Text": {"size": 40, )" + std::string(now.text) + "}}");
        Object& label = *screen.Find("Label");
        label.GetLayoutRect()->SetSize(now.room);
        EXPECT_EQ(RelativeTextSize(*label.Get<Text>()) <= 1.01f, now.fits) << now.what;
        screen.Destroy();
    }
}

TEST_F(LayoutProblemsTest, ReportsHowMuchTooLargeATextIs) {
    Object& label =
        *ShowOnScreen(R"({"name": "Label", "rect": {}, "Text": {"size": 100, "text": "Wide", "wraps": false}})")
             .Find("Label");
    const auto& text = *label.Get<Text>();
    label.GetLayoutRect()->SetSize({text.PreferredWidth() / 1.25f, 400});
    EXPECT_NEAR(RelativeTextSize(text), 1.25f, 0.01f);
}

constexpr std::string_view kButton =
    R"({"name": "Go", "rect": {"anchor": "left bottom", "at": [20, 20], "size": [200, 100]}, "TouchCatcher": {}, "Button": {}})";

TEST_F(LayoutProblemsTest, ReportsControlsOutsideTheSafeArea) {
    world->GetService<Screen>().size = {1080, 540};  // two layout units per pixel
    Object& screen = ShowOnScreen(std::string(kButton));
    const Button& go = *screen.Find("Go")->Get<Button>();
    EXPECT_EQ(UnitsOutsideSafeArea(go), 0);
    world->GetService<Screen>().insets = {40, 0, 0, 0};
    EXPECT_FLOAT_EQ(UnitsOutsideSafeArea(go), 60);
    go.GetObject().GetLayoutRect()->SetPosition({-300, 20});
    EXPECT_EQ(UnitsOutsideSafeArea(go), 0) << "a button outside the screen isn't a problem";
    go.GetObject().GetLayoutRect()->SetOffsets({0, 0}, {2160, 1080});
    EXPECT_EQ(UnitsOutsideSafeArea(go), 0) << "a button that fills the screen isn't a problem";
    screen.Destroy();

    Object& lists = ShowOnScreen(
        R"({"name": "List", "rect": {"anchor": "fill"}, "ScrollView": {"content": "Content", "horizontal": true, "vertical": false},
        "children": [{"name": "Content", "rect": {"anchor": "fill"}, "children": [)" +
        std::string(kButton) + "]}]}");
    const Button& row = *lists.Find("List/Content/Go")->Get<Button>();
    EXPECT_EQ(UnitsOutsideSafeArea(row), 0) << "the row can be scrolled into the safe area";
    world->GetService<Screen>().insets = {0, 40, 0, 0};
    EXPECT_FLOAT_EQ(UnitsOutsideSafeArea(row), 60) << "the row can't be scrolled in this direction";
}

TEST_F(LayoutProblemsTest, ReportsWhatCoversAControl) {
    ShowOnScreen(kButton.data());
    const Button& go = *world->FindObject("Go")->Get<Button>();
    EXPECT_EQ(FindCoveringObject(go), nullptr);
    EXPECT_EQ(FindFullScreenObject(*world), nullptr);
    Object& note = Show(R"({"name": "Window", "Canvas": {"sortingOrder": 2}, "children": [
        {"name": "Shade", "active": false, "rect": {"anchor": "fill"}, "TouchCatcher": {}},
        {"name": "Note", "rect": {"anchor": "left bottom", "size": [150, 150]}, "TouchCatcher": {}}]})");
    ASSERT_NE(FindCoveringObject(go), nullptr);
    EXPECT_EQ(FindCoveringObject(go)->Name(), "Note");
    note.Find("Note")->GetLayoutRect()->SetSize({60, 60});
    EXPECT_EQ(FindCoveringObject(go), nullptr) << "the centre of the button isn't covered";
    note.Find("Note")->GetLayoutRect()->SetSize({150, 150});
    note.Find("Shade")->SetActive(true);
    EXPECT_EQ(FindCoveringObject(go), nullptr) << "buttons below another dialog should be ignored";
    ASSERT_NE(FindFullScreenObject(*world), nullptr);
    EXPECT_EQ(FindFullScreenObject(*world)->Name(), "Shade");
    EXPECT_TRUE(note.Find("Note")->Get<Graphic>()->receivesPointerEvents) << "the check should restore all graphics";
}

TEST_F(LayoutProblemsTest, ReportsUnparsedTagsAndPlaceholders) {
    struct Case {
        const char* text;
        int marks;
    };
    const Case cases[] = {{"Match <b>7</b> of <color=gold>9</color>", 0},
                          {"Match {0} of 9", 2},
                          {"<bold>Match</bold>", 4},
                          {"Match <b>7", 2}};
    for (const Case& now : cases) {
        Object& label = Show(R"({"name": "Label", "Canvas": {}, "Text": {}})");
        label.Get<Text>()->SetContent(now.text);
        EXPECT_EQ(CountUnfilledPlaceholders(*label.Get<Text>()), now.marks) << now.text;
        label.Get<Text>()->ignoresTags = true;
        EXPECT_EQ(CountUnfilledPlaceholders(*label.Get<Text>()), 0) << "plain text may contain any character";
        label.Destroy();
    }
}

TEST_F(LayoutProblemsTest, ReportsWhatAControlHides) {
    struct Case {
        const char *what, *below, *above;
        std::vector<std::string> hidden;
    };
    constexpr const char* kWords =
        R"({"name": "Words", "rect": {"anchor": "left bottom", "at": [150, 40], "size": [200, 60]}, "Text": {"text": "Eleven against eleven", "wraps": false}})";
    constexpr const char* kMan =
        R"({"name": "Man", "rect": {"anchor": "left bottom", "at": [150, 0], "size": [200, 400]}, "Image": {}})";
    constexpr const char* kSeen =
        R"({"name": "Go", "rect": {"anchor": "left bottom", "at": [20, 20], "size": [200, 100]}, "Panel": {}, "Button": {},
        "children": [{"name": "Label", "rect": {"anchor": "fill"}, "Text": {"text": "Go"}}]})";
    constexpr const char* kOnPanel =
        R"({"name": "Note", "rect": {"anchor": "left bottom", "size": [500, 300]}, "Panel": {}, "children": [
        {"name": "Go", "rect": {"anchor": "left bottom", "at": [20, 20], "size": [200, 100]}, "Panel": {}, "Button": {}}]})";
    const Case cases[] = {
        {"a text", kWords, kSeen, {"Words"}},
        {"a man", kMan, kSeen, {"Man"}},
        {"both lie over it", kSeen, kWords, {}},
        {"the button shows nothing itself", kWords, kButton.data(), {}},
        {"a picture that carries it", R"({"name": "Lawn", "rect": {"anchor": "fill"}, "Image": {}})", kSeen, {}},
        {"all lies below the note on which it stands", kWords, kOnPanel, {}},
    };
    for (const Case& now : cases) {
        Object& screen = ShowOnScreen(std::string(now.below) + ", " + now.above);
        std::vector<std::string> hidden;
        for (const CoveredGraphic& each : FindCoveredGraphics(*world))
            hidden.push_back(each.graphic->GetObject().Name());
        EXPECT_EQ(hidden, now.hidden) << now.what;
        screen.Destroy();
        world->RunFrame();
    }
}

TEST_F(LayoutProblemsTest, TranslatesTextsThatWereFilledIn) {
    Loc::ChangeLanguage("en", false);
    const std::string plain = Loc::Get("label_continue");
    std::string counted = Loc::GetPlural("objective_wins", 5);
    counted.replace(counted.find("{0}"), 3, "<b>5</b>");
    const TextTranslator interpreter(*world, "en");
    Loc::ChangeLanguage("de", false);
    EXPECT_EQ(interpreter.Translate(plain), Loc::Get("label_continue"));
    std::string expected = Loc::GetPlural("objective_wins", 5);
    expected.replace(expected.find("{0}"), 3, "<b>5</b>");
    EXPECT_EQ(interpreter.Translate(counted), expected);
    EXPECT_EQ(interpreter.Translate(plain + ": 4"), Loc::Get("label_continue") + ": 4");
    EXPECT_EQ(interpreter.Translate("Real Valdoria"), "Real Valdoria");
}

TEST_F(LayoutProblemsTest, ReportsTheLanguageOfAnError) {
    Loc::ChangeLanguage("en", false);
    Object& label =
        *ShowOnScreen(
             R"({"name": "Language", "rect": {}, "Text": {"size": 40, "wraps": false}, "LocalizedUIText": {"key": "label_continue"}})")
             .Find("Language");
    float widest = 0;
    std::string worst;
    for (const Localization& language : Loc::Localizations()) {
        Loc::ChangeLanguage(language.languageLabel, false);
        const float width = label.Get<Text>()->PreferredWidth();
        if (width > widest) widest = width, worst = language.languageLabel;
    }
    Loc::ChangeLanguage("en", false);
    label.GetLayoutRect()->SetSize({widest / 1.1f, 100});
    auto& watch = world->Create("Watch").Add<LayoutChecker>();
    watch.SetScreenName("test");
    for (int frame = 0; frame < 20; ++frame) world->RunFrame();
    testing::internal::CaptureStdout();
    watch.PrintIssues();
    const std::string printed = testing::internal::GetCapturedStdout();
    EXPECT_TRUE(printed.starts_with("bad screen=test language=" + worst + " what=text name=Language by=1.1"))
        << printed;
    EXPECT_TRUE(printed.ends_with("screen name=test bad=1\nscreens count=1 bad=1\n")) << printed;
    EXPECT_EQ(Loc::CurrentLanguageLabel(), "en");
}

}  // namespace

}  // namespace Corvane::KeldarFootball
