// Gallery page with the UI of a training level, without the level.

#include "engine/base/Format.h"
#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"
#include "game/training/host/LevelDisplay.h"
#include "game/training/host/LevelHost.h"
#include "game/training/host/PracticeResultUI.h"
#include "game/training/host/PratciseChallengeStars.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kFirstLevel = 1, kOtherLevel = 3, kCupLevel = 7, kDailyLevel = 9;

struct WindowCase {
    std::string_view name;
    int level;
    bool isPause, isWon;
    GameType type = GameType::Pratcise;
    int stars = 0;
};
constexpr WindowCase kCases[] = {{"paused", kOtherLevel, true, false},
                                 {"won", kOtherLevel, false, true},
                                 {"lost", kOtherLevel, false, false},
                                 {"first_paused", kFirstLevel, true, false},
                                 {"first_lost", kFirstLevel, false, false},
                                 {"cup_won", kCupLevel, false, true, GameType::Copa, 2},
                                 {"daily_won", kDailyLevel, false, true, GameType::DailyChallenge, 3}};

class LevelPage : public GalleryPage {
public:
    static void Describe(Type<LevelPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "The counters, banners and dialogs of a training level. Any button of a dialog closes it.";
    }
    float DisplayTime() const override { return 16; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        display = Add("training/display", UiArea()).Get<HorneUIPratcise>();
        successBanner = Add("training/success", UiArea()).Get<PratciseBlock>();
        failBanner = Add("training/fail", UiArea()).Get<PratciseBlock>();
        prompt = Add("training/prompt", UiArea()).Get<PratciseTapToContinue>();
        window = Add("training/result", FullScreenArea()).Get<PracticeResultUI>();
        successBanner->SetText("Well done!   2/3");
        host.window = window;
        AddButtons(*GetWorld().Spawn("gallery/level", &UiArea())->Find("Buttons"));
    }
    /// Shows a level's HUD with example values. In headless runs, also shows the banners and the result window one
    /// after another.
    void OnStart() override {
        display->SetCanvases({.objectives = true, .attempts = true, .stars = true});
        display->ChallengeStars().Setup(false, LevelChallengeType::Attempts);
        display->ChallengeStars().UpdateIcons(2);
        display->ChallengeStars().IconAnimation();
        display->SetObjectivesText("2/3");
        display->SetAttemptsText("4/10");
        if (!GetWorld().hasWindow) StartRoutine(ShowAll());
    }
    void OnDestroy() override {
        for (const Ref<Object>& object : spawnedObjects) {
            if (object) object->Destroy();
        }
    }

private:
    /// A minimal LevelHost for the result window, whose buttons only open and close that window.
    struct Host : LevelHost {
        void HintClicked() override {}
        void PauseClicked() override { window->Open(true); }
        void ResumeClicked() override { window->Hide(); }
        void QuitClicked(bool) override { window->Hide(); }
        void ResultClicked(bool quits) override { window->Close(quits); }
        void RestartClicked() override { window->Hide(); }
        void SkipClicked() override { window->Close(true); }
        Ref<PracticeResultUI> window;
    };
    Object& Add(std::string_view address, Object& parent) {
        Object& object = *GetWorld().Spawn(address, &parent);
        spawnedObjects.emplace_back(&object);
        return object;
    }
    void AddButtons(Object& panel) {
        constexpr Vec2 kCell{226, 66};
        AddGridButton(panel, "start", kCell, [this] { prompt->CanvasActive(true, true); });
        AddGridButton(panel, "next_try", kCell, [this] { prompt->CanvasActive(true, false); });
        AddGridButton(panel, "success", kCell, [this] { successBanner->CanvasActive(true); });
        AddGridButton(panel, "fail", kCell, [this] { failBanner->CanvasActive(true); });
        AddGridButton(panel, "points", kCell, [this] { ShowPoints(); });
        for (const WindowCase& windowCase : kCases)
            AddGridButton(panel, windowCase.name, kCell, [this, &windowCase] { Open(windowCase); });
    }
    void Open(const WindowCase& windowCase) {
        window->SetValues({.gameType = windowCase.type,
                           .level = LevelMode::Find(windowCase.type, windowCase.level).FindLevel(windowCase.level),
                           .isLevelPaused = windowCase.isPause,
                           .isWon = windowCase.isWon,
                           .progressBefore = windowCase.stars / 2,
                           .progressAfter = windowCase.stars,
                           .objectives = windowCase.isWon ? 3 : 2,
                           .allObjectives = 3,
                           .attempts = 4,
                           .allAttempts = 10});
        window->Open(windowCase.isPause);
        ReportLine(Format("level window={0}", windowCase.name));
    }
    void ShowPoints() const {
        Object& points = *GetWorld().Spawn("training/score_text", &GetObject());
        points.Get<PratciseScoreText>()->SetText({-14, 4, 40}, "+100", Color{0, 1, 0}, 144);
    }
    Routine ShowAll() {
        prompt->CanvasActive(true, true);
        ShowPoints();
        co_await RealSeconds(0.9f);
        prompt->CanvasActive(true, false);
        for (PratciseBlock* banner : {successBanner.Get(), failBanner.Get()}) {
            banner->CanvasActive(true);
            co_await RealSeconds(0.9f);
            banner->CanvasActive(false);
        }
        prompt->CanvasActive(false);
        for (const WindowCase& windowCase : kCases) {
            Open(windowCase);
            co_await RealSeconds(windowCase.stars > 0 ? 2.2f : 1.5f);
            window->Close(true);
            co_await Until([this] { return window->IsHidden(); });
        }
    }

    Host host;
    Ref<HorneUIPratcise> display;
    Ref<PratciseBlock> successBanner, failBanner;
    Ref<PratciseTapToContinue> prompt;
    Ref<PracticeResultUI> window;
    std::vector<Ref<Object>> spawnedObjects;
};

const GalleryPageRegistration<LevelPage> kLevelPage("level", 133);

}  // namespace

}  // namespace Corvane::KeldarFootball
