// What a level shows while it runs, and its dialog for pauses and results.

#include "engine/base/Format.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/challenges/DailyChallengeProgress.h"
#include "game/training/host/LevelDisplay.h"
#include "game/training/host/LevelHost.h"
#include "game/training/host/PracticeResultUI.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

/// Reacts to the dialog like a level, and logs its calls.
class Listener : public LevelHost {
public:
    void HintClicked() override { calls += "hint "; }
    void PauseClicked() override { calls += "pause "; }
    void ResumeClicked() override { calls += "resume ", window->Hide(); }
    void QuitClicked(bool) override { calls += "quit ", window->Hide(); }
    void RestartClicked() override { calls += "restart ", window->Hide(); }
    void SkipClicked() override { calls += "skip "; }
    void ResultClicked(bool quits) override { ++choices, window->Close(quits); }

    Ref<PracticeResultUI> window;
    std::string calls;
    int choices = 0;
};

class LevelScreensTest : public SavedWorld {
protected:
    LevelScreensTest() {
        world->GetService<PointerInput>();
        canvas = &world->Create("Canvas");
        canvas->Add<Canvas>();
    }

    template <class T>
    T& Spawn(std::string_view address) {
        return *world->Spawn(address, canvas)->Get<T>();
    }
    void Run(float seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) world->RunFrame();
    }
    void Tap(const Object& object) {
        const Vec2 at = LocalToScreen(object, object.GetLayoutRect()->LocalRect().Center());
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            world->GetService<PointerInput>().SetTouches({{0, phase, at, {}}});
            world->RunFrame();
        }
    }
    static const std::string& TextOf(const Object& object, std::string_view path) {
        return object.FindDescendant(path)->Get<Text>()->Content();
    }

    Object* canvas;
    Listener host;
};

// ---- The dialog ----

class ResultWindowTest : public LevelScreensTest {
protected:
    ResultWindowTest() {
        host.window = &window;
        level.pratciseId = 1;
    }
    Object& Part(std::string_view name) { return *window.GetObject().FindDescendant(name); }

    /// The labels of the visible buttons, from left to right. Also checks that they fill the whole row.
    std::string Buttons() {
        std::string labels;
        float end = 0;
        for (Object* place : Part("Buttons").Children()) {
            if (!place->IsActive()) continue;
            const LayoutRect& rect = *place->GetLayoutRect();
            EXPECT_EQ(rect.OffsetMin().x, end);
            end += rect.Size().x;
            labels += (labels.empty() ? "" : "|") + TextOf(*place, "Label");
        }
        EXPECT_EQ(end, Part("Buttons").GetLayoutRect()->Size().x);
        return labels;
    }
    std::string Rows() {
        std::string rows;
        for (const std::string_view name : {"Line1", "Line2", "Line3"}) {
            const Object& line = Part(name);
            if (line.IsActive()) rows += TextOf(line, "Label") + " " + TextOf(line, "Value") + ", ";
        }
        return rows;
    }

    void ExpectToHoldAllLines() {
        float lowest = std::numeric_limits<float>::max();
        for (const Object* line : Part("Lines").Children()) {
            if (line->IsActive()) lowest = std::min(lowest, line->GetLayoutRect()->WorldCorners()[0].y);
        }
        EXPECT_NEAR(lowest, Part("Dialog").GetLayoutRect()->WorldCorners()[0].y, 0.5f);
    }

    PracticeResultUI& window = Spawn<PracticeResultUI>("training/result");
    BaseChallengeDefinition level;
};

TEST_F(ResultWindowTest, OffersTheAllowedButtons) {
    enum Ending { Paused, Won, Lost };
    enum State { Locked, Open, Completed };
    const struct {
        Ending ending;
        int node;
        State state;
        std::string_view header, buttons, calls;  // the calls of all buttons
    } cases[] = {
        {Paused, 2, Open, "Pause", "Quit|Resume", "quit resume "},
        {Paused, 1, Open, "Pause", "Resume", "resume "},
        {Paused, 1, Completed, "Pause", "Quit|Resume", "quit resume "},
        {Won, 1, Completed, "Training result", "Continue", "quit "},
        {Lost, 2, Open, "Training result", "Quit|Skip|Try again", "quit skip restart "},
        {Lost, 2, Completed, "Training result", "Quit|Try again", "quit restart "},
        {Lost, 2, Locked, "Training result", "Quit|Try again", "quit restart "},
        {Lost, 17, Open, "Training result", "Quit|Try again", "quit restart "},  // a special level
        {Lost, 1, Open, "Training result", "Skip|Try again", "skip restart "},
    };
    auto& progress = CareerProgress::Instance();
    ASSERT_TRUE(progress.Prepare());
    for (const auto& [ending, node, state, header, buttons, calls] : cases) {
        SCOPED_TRACE(testing::Message() << ending << " node " << node << " state " << state);
        progress.SetProgress(node, {});
        progress.GetProgressById(node)->open = state != Locked;
        progress.GetProgressById(node)->completed = state == Completed;
        const LevelOutcome outcome{.gameType = GameType::Pratcise,
                                   .level = Database::Get<CareerDatabase>().GetLevelDataById(node),
                                   .isLevelPaused = ending == Paused,
                                   .isWon = ending == Won};
        host.calls.clear();
        for (size_t i = 0; i < Part("Buttons").Children().size(); ++i) {
            window.SetValues(outcome);
            window.Open(ending == Paused);
            Run(0.6f);
            EXPECT_EQ(TextOf(window.GetObject(), "Kind"), header);
            EXPECT_EQ(Buttons(), buttons);
            if (ending != Paused) {
                EXPECT_EQ(TextOf(Part("Verdict"), "Text"), ending == Won ? "Well done!" : "Failed");
            }
            EXPECT_EQ(Part("SkipInfo").IsActive(), buttons.find("Skip") != buttons.npos);
            EXPECT_EQ(Part("Joy").IsActive() && Part("Size").LocalScale().x > 1, ending == Won);
            EXPECT_NE(TextOf(window.GetObject(), "SkipInfo"), "");
            const Object& place = *Part("Buttons").Children()[i];
            if (!place.IsActive()) continue;
            Tap(*place.Find("Button"));
            Run(0.5f);
        }
        EXPECT_EQ(host.calls, calls);
    }
}

TEST_F(ResultWindowTest, AcceptsOneChoiceAndWorksAgainAfterARetry) {
    const LevelOutcome lost{.gameType = GameType::Pratcise, .level = &level};
    for (int round = 1; round <= 2; ++round) {
        window.SetValues(lost);
        window.Open(false);
        Run(0.3f);
        Tap(*Part("Left").Find("Button"));  // too early: nobody can have read it yet
        Run(0.3f);
        for (int tap = 0; tap < 3; ++tap) Tap(*Part("Right").Find("Button"));
        Tap(*Part("Left").Find("Button"));
        EXPECT_FALSE(window.IsHidden()) << "closing takes a moment";
        Run(0.5f);
        EXPECT_TRUE(window.IsHidden());
        EXPECT_EQ(host.choices, round);
    }
    EXPECT_EQ(host.calls, "restart restart ");

    window.SetValues({.gameType = GameType::Pratcise, .level = &level, .isLevelPaused = true});
    window.Open(true);
    Run(0.1f);
    EXPECT_EQ(Part("Shade").Get<Group>()->alpha, 1) << "a pause appears without an animation";
    EXPECT_EQ(Part("Dialog").LocalScale().x, 1);
}

TEST_F(ResultWindowTest, TurnsSoundsOffAndOn) {
    window.SetValues({.level = &level, .isLevelPaused = true});
    window.Open(true);
    Run(0.6f);
    for (const bool sounds : {false, true}) {
        Tap(Part("Sounds"));
        EXPECT_EQ(StoredSettings::Sounds(), sounds);
        EXPECT_EQ(TextOf(Part("Sounds"), "Label"), sounds ? "On" : "Off");
    }
}

TEST_F(ResultWindowTest, ListsTheCountersOfTheLevel) {
    using Type = LevelChallengeType;
    constexpr int kObjectives = 4, kAttempts = 8, kGoals = 16;
    const struct {
        Type type;
        int flags;
        std::string_view paused, won, lost;
    } cases[] = {
        {Type::Score, 0, "Points 250, ", "Points 250, ", "Points 250, "},
        {Type::Score, kAttempts | kGoals, "Attempts 2/5, Points 250, ", "Attempts 2/5, Points 250, ",
         "Attempts 2/5, Points 250, "},
        {Type::Time, kObjectives, "Objectives 3/4, Time left 01:15, ", "Objectives 3/4, Time 18s, ",
         "Objectives 3/4, "},
        {Type::Time, kObjectives | kAttempts, "Attempts 2/5, Time left 01:15, ", "Attempts 2/5, Time 18s, ",
         "Attempts 2/5, "},
        {Type::Attempts, kObjectives | kAttempts, "Objectives 3/4, Attempts 2/5, ", "Objectives 3/4, Attempts 2/5, ",
         "Objectives 3/4, Attempts 2/5, "},
        {Type::Attempts, kGoals, "Goals 3, ", "Goals 3, ", "Goals 3, "},
        {Type::Attempts, kObjectives | kGoals, "Objectives 3, ", "Objectives 3, ", "Objectives 3, "},
    };
    level.ranks = {{.threshold = 60}};
    LevelOutcome outcome{
        .level = &level, .objectives = 3, .allObjectives = 4, .attempts = 2, .allAttempts = 5, .score = 250};
    const auto rowsAt = [&](float time, bool isPause, bool isWon) {
        outcome.time = time, outcome.isLevelPaused = isPause, outcome.isWon = isWon;
        window.SetValues(outcome);
        return Rows();
    };
    for (const auto& [type, flags, paused, won, lost] : cases) {
        SCOPED_TRACE(testing::Message() << EnumName(type) << " " << flags);
        level.type = type;
        level.typeFlag = LevelChallengeTypeFlag(flags);
        EXPECT_EQ(rowsAt(75.4f, true, false), paused);
        EXPECT_EQ(rowsAt(41.7f, false, true), won);
        EXPECT_EQ(rowsAt(41.7f, false, false), lost);
    }
    level.pratciseId = 0;
    EXPECT_EQ(rowsAt(0, true, false), "Objectives 0/0, Attempts 0/0, ") << "no such drill";
}

TEST_F(ResultWindowTest, DailyChallengesShowTheirCoinsAndRanks) {
    auto& challenges = DailyChallengeProgress::Instance();
    ASSERT_TRUE(challenges.Prepare() && challenges.EnterName("Ada"));
    const int id = challenges.Items()[0].levelId;
    LevelOutcome outcome{.gameType = GameType::DailyChallenge,
                         .level = Database::Get<DailyChallengeDatabase>().GetLevelDataById(id),
                         .isLevelPaused = true};
    window.SetValues(outcome);
    EXPECT_EQ(TextOf(window.GetObject(), "Amount"), "25");
    EXPECT_FALSE(Part("Claimed").IsActive());
    outcome.isLevelPaused = false, outcome.isWon = true, outcome.reward = 80;
    LevelMode::Find(outcome.gameType, id).SaveResult(outcome);
    window.SetValues(outcome);
    EXPECT_EQ(TextOf(window.GetObject(), "Amount"), "25");
    EXPECT_TRUE(Part("Claimed").IsActive());

    using Type = LevelChallengeType;
    constexpr int kObjectives = 4, kGoals = 16;
    const std::tuple<Type, int, std::string_view> cases[] = {{Type::Time, 0, "seconds"},
                                                             {Type::Score, 0, "points"},
                                                             {Type::Attempts, 0, "attempts"},
                                                             {Type::Attempts, kGoals, "goals"},
                                                             {Type::Attempts, kGoals | kObjectives, "objectives"}};
    for (const auto& [type, flags, unit] : cases) {
        level.type = type, level.typeFlag = LevelChallengeTypeFlag(flags);
        EXPECT_TRUE(CareerModeInfoRank::FormatRequirement(level, {.threshold = 5}).ends_with(unit)) << unit;
    }
}

/// A mode whose challenges give coins, and double points for each rank.
class MadeUpMode : public LevelMode {
public:
    MadeUpMode() { gameType = GameType::QuickMatch; }
    void FillResultScreen(PracticeResultUI& window, const LevelOutcome& outcome) override {
        window.SetHeader("challenge_results");
        window.SetCoins(75, outcome.isWon);
        const auto& level = dynamic_cast<const BaseChallengeDefinition&>(*outcome.level);
        if (outcome.isLevelPaused) window.ShowRequirements(level, {}, true);
    }
};

TEST_F(ResultWindowTest, ModesCanAddTheirOwnContent) {
    const Registration<LevelMode, MadeUpMode> mode;
    level.type = LevelChallengeType::Score;
    level.ranks = {{.threshold = 100}, {.threshold = 200}, {.reward = 500, .threshold = 300}};
    LevelOutcome outcome{.gameType = mode->gameType, .level = &level, .isWon = true};
    window.SetValues(outcome);
    EXPECT_EQ(TextOf(window.GetObject(), "Kind"), "Challenge result");
    EXPECT_EQ(TextOf(window.GetObject(), "Amount"), "75");
    EXPECT_TRUE(Part("Claimed").IsActive());
    EXPECT_FALSE(Part("Requirements").IsActive());
    ExpectToHoldAllLines();

    outcome.isLevelPaused = true, outcome.isWon = false;
    window.SetValues(outcome);
    EXPECT_EQ(TextOf(window.GetObject(), "Kind"), "Pause");
    EXPECT_FALSE(Part("Claimed").IsActive());
    ExpectToHoldAllLines();
    const std::string_view rewards[] = {"160", "320", "1000"}, asked[] = {"100", "200", "300"};
    for (int i = 0; i < 3; ++i) {
        const Object& rank = Part(Format("Rank{0}", i + 1));
        EXPECT_EQ(TextOf(rank, "Points"), rewards[i]);
        EXPECT_NE(TextOf(rank, "Label").find(asked[i]), std::string::npos);
    }
}

// ---- The display ----

TEST_F(LevelScreensTest, CountersAreSideBySide) {
    auto& display = Spawn<HorneUIPratcise>("training/display");
    const auto counters = [&](const HorneUIPratcise::VisibleCounters& shown) {
        display.SetCanvases(shown);
        std::map<int, std::string> found;  // by the number of counters between it and the pause button
        for (const std::string name : {"Goals", "Objectives", "Attempts", "Score", "Time"}) {
            const Object& plate = *display.GetObject().FindDescendant(name)->Find("Plate");
            const float step = plate.GetLayoutRect()->Size().x + 12;
            if (plate.IsActive()) found[int(-plate.GetLayoutRect()->Position().x / step)] += name;
        }
        std::string row;
        for (const auto& [place, name] : found) row += Format("{0}:{1} ", place, name);
        return row;
    };
    EXPECT_EQ(counters({.objectives = true, .attempts = true}), "0:Objectives 1:Attempts ");
    EXPECT_EQ(counters({.attempts = true, .time = true}), "0:Attempts 1:Time ");
    EXPECT_EQ(counters({.goals = true, .time = true, .score = true}), "0:Goals 1:Score 2:Time ");

    for (const std::string_view button : {"Hint", "Pause"}) Tap(*display.GetObject().FindDescendant(button));
    EXPECT_EQ(host.calls, "hint pause ");
    display.SetUICanvas(false);
    for (const std::string_view button : {"Hint", "Pause"}) Tap(*display.GetObject().FindDescendant(button));
    EXPECT_EQ(host.calls, "hint pause ") << "hidden buttons cannot be pressed";
}

TEST_F(LevelScreensTest, BannersFadeAfterThreeSeconds) {
    for (const std::string_view address : {"training/success", "training/fail"}) {
        auto& banner = Spawn<PratciseBlock>(address);
        const Canvas& shown = *banner.GetObject().Get<Canvas>();
        const Group& group = *banner.GetObject().Get<Group>();
        banner.CanvasActive(true);
        Run(3.5f);
        EXPECT_NEAR(group.alpha, 0.5f, 0.05f);
        banner.CanvasActive(true);
        Run(2.9f);
        EXPECT_EQ(group.alpha, 1) << "showing the banner again should restart its timer";
        Run(1.2f);
        EXPECT_FALSE(shown.IsEnabled());
    }
}

TEST_F(LevelScreensTest, PromptPulsesAtItsPosition) {
    auto& prompt = Spawn<PratciseTapToContinue>("training/prompt");
    const Object& plate = *prompt.GetObject().FindDescendant("Plate");
    const Object& words = *plate.Find("Words");
    const auto place = [&](std::string_view name) { return prompt.GetObject().FindDescendant(name)->Position(); };

    prompt.CanvasActive(true, true);
    EXPECT_EQ(plate.Position(), place("AtStart"));
    EXPECT_FLOAT_EQ(plate.LocalScale().x, 0.8f);
    EXPECT_EQ(words.Get<Text>()->Content(), "Tap to start");
    Run(0.5f);
    EXPECT_NEAR(words.LocalScale().x, 1.1f, 0.01f);
    Run(0.5f);
    EXPECT_NEAR(words.LocalScale().x, 1, 0.01f);

    prompt.CanvasActive(true, false);
    EXPECT_EQ(plate.Position(), place("BetweenTries"));
    EXPECT_EQ(plate.LocalScale().x, 1);
    EXPECT_EQ(words.Get<Text>()->Content(), "Tap to continue");
    prompt.CanvasActive(false);
    EXPECT_FALSE(prompt.GetObject().Get<Canvas>()->IsEnabled());
}

TEST_F(LevelScreensTest, ScoreTextRisesAndFades) {
    Object& eye = world->Create("Eye");
    eye.Add<Camera>();
    eye.SetPosition({0, 10, -30});
    const Ref<Object> object = world->Spawn("training/score_text");
    object->Get<PratciseScoreText>()->SetText({5, 2, 0}, "+12", {0, 1, 0, 1}, 144);
    EXPECT_EQ(object->Get<Text>()->Content(), "+12");
    EXPECT_GT(glm::dot(object->Forward(), glm::normalize(object->Position() - eye.Position())), 0.999f);
    Run(0.75f);
    EXPECT_NEAR(object->Position().y, 5, 0.1f);
    EXPECT_NEAR(object->Get<Text>()->color.a, 0.5f, 0.05f);
    Run(0.3f);
    EXPECT_FALSE(object) << "the object should destroy itself";
}

TEST_F(LevelScreensTest, SmileyRisesAboveTheFootballer) {
    world->Create("Eye").Add<Camera>().GetObject().SetPosition({0, 10, -30});
    for (const bool success : {true, false}) {
        const Ref<Object> object = world->Spawn("training/smile");
        const Image& image = *object->Get<Image>();
        object->Get<PratciseSmile>()->SetSmile({5, 0, 0}, success, 3);
        EXPECT_TRUE(image.Sprite().Address().ends_with(success ? "glad" : "sad"));
        EXPECT_EQ(object->Position().y, 6);
        EXPECT_EQ(image.color.a, 0);
        Run(0.5f);
        EXPECT_NEAR(object->Position().y, 7, 0.05f);
        EXPECT_EQ(image.color.a, 1);
        Run(0.75f);
        EXPECT_NEAR(image.color.a, 0.5f, 0.05f);
        Run(0.3f);
        EXPECT_FALSE(object) << "the object should destroy itself";
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
