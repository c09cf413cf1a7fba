// Levels with passes between dummies. Some dummies move across the path in rows, others rotate around the passer.

#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/training/host/HintArrow.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/MovingRows.h"
#include "game/training/levels/PassingLevel.h"

namespace Corvane::KeldarFootball {

namespace {

/// Settings that differ between these levels.
struct PassSettings {
    float spacing = 16;             ///< distance between rows
    bool rowsForSwipes = true;      ///< false: with swipe controls, there are only the rotating dummies
    bool movesFootballers = false;  ///< after each success both footballers move, and the pass gets longer
    bool showsGuides = false;       ///< arrow and tutorial hand show when the path is clear
    float maxPassTime = 0;          ///< time limit in seconds; 0: none
    bool showsPasserZone = true;    ///< false: only the receiver's zone is visible
};

class PassObstacles : public PassingLevel {
public:
    static void Describe(Type<PassObstacles>& type) {
        type.Base<PassingLevel>();
        type.Fields<&PassObstacles::walls>();
        type.Field("arrow", &PassObstacles::arrow).MarkOptional();
        type.Field("rotatingColliders", &PassObstacles::rotatingColliders).MarkOptional();
    }

    void Init(const PratciseDefinition& level) override {
        PassingLevel::Init(level);
        Host().playerSelector->SetOffsets(80, 50);  // above the arrow
        if (!arrow || !Controls().IsSwipe()) return;
        arrow->GetObject().SetActive(false);
        arrow = nullptr;
    }

    void Restart(bool isFirstAttempt) override {
        if (settings.movesFootballers) MoveFootballers();
        PassingLevel::Restart(isFirstAttempt);
        RandomizeRows(walls, settings.spacing);
        for (PratciseCheckpoint* row : walls) ResetRow(*row);
        for (const SoccerPlayer* footballer : players) {
            ZoneOf(*footballer).GreenColors();
            ZoneOf(*footballer).GetObject().SetActive(settings.showsPasserZone || footballer == &Receiver());
        }
        if (rotatingColliders) {
            rotatingColliders->SetPosition(StartPointOf(Passer()).Position());
            RandomizeRotation(*rotatingColliders);
            rotatingColliders->ForEach<PratciseCheckpoint>([](PratciseCheckpoint& arm) { arm.SetPanaci(2, true); });
        }
        failTimer = settings.maxPassTime;
        isPathClear = true;
        if (!arrow) return;
        arrow->PlaceBetween(Passer().Position(), Receiver().Position());
        arrow->Show();
    }

    void Play() override {
        PassingLevel::Play();
        if (UsesHand()) ShowHand({.state = HandState::Tap, .from = Receiver().Position()});
    }

    void OnAttemptEnded(bool isSuccess) override {
        PassingLevel::OnAttemptEnded(isSuccess);
        if (isSuccess) return;
        for (const SoccerPlayer* footballer : players) ZoneOf(*footballer).RedColors();
    }

    void Update() override {
        if (blockAll) return;
        const bool wasFree = passTracker.IsBallFree();
        const PassTracker::Result result = passTracker.Update(Ball(), &Passer());
        if (result == PassTracker::Result::Received) return Success();
        if (result != PassTracker::Result::None || IsPassLost()) return Fail();
        if (passTracker.IsBallFree() && !wasFree) HideGuides();
        MoveObstacles();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        constexpr int kDummies = 1;
        if (blockAll || zone.intData != kDummies) return;
        HighlightHitDummy(zone, other.Position());
        Fail();
    }

    void UpdateProgressExit(PratciseCheckpoint&, Object& other) override {
        if (!IsBall(other)) Fail();
    }

protected:
    explicit PassObstacles(const PassSettings& settings) : settings(settings) {}

private:
    /// Shows the instructions above the pass button or, with swipe controls, beside the passer.
    void ShowInstructions() override {
        constexpr Vec2 kBesidePasser{480, -300};
        Controls().IsSwipe() ? ShowInstructionsAt(kBesidePasser) : ShowPassInstructions();
    }

    bool UsesHand() const { return settings.showsGuides && Controls().IsSwipe(); }

    void MoveFootballers() {
        static constexpr float kOffsets[] = {0, -5, 10, 15};
        const float offset = kOffsets[std::min(Host().ActualObjectives(), 3)];
        for (const SoccerPlayer* footballer : players) {
            Vec3 position = StartPointOf(*footballer).Position();
            position.x = footballer == players[0] ? offset : -offset;
            StartPointOf(*footballer).SetPosition(position);
        }
    }

    void ResetRow(PratciseCheckpoint& row) const {
        const bool isEmpty = Controls().IsSwipe() && !settings.rowsForSwipes;
        row.SetPanaci(isEmpty ? 0 : GetWorld().random.Range(3, 7), Host().ActualObjectives() != 1);
    }

    void MoveObstacles() {
        if (PratciseCheckpoint* row = MoveRows(walls, settings.spacing * float(walls.size()) / 2, DeltaTime()))
            ResetRow(*row);
        if (rotatingColliders) RotateRows(*rotatingColliders, DeltaTime());
        if (settings.showsGuides) UpdateGuides();
    }

    /// Whether the pass takes too long or can no longer reach the receiver.
    bool IsPassLost() {
        if (Ball().HasOwner()) return false;
        failTimer -= DeltaTime();
        return (settings.maxPassTime > 0 && failTimer <= 0) || !CanBallReach(Receiver().Position());
    }

    // ---- Arrow and hand ----

    void HideGuides() {
        HideHand();
        if (arrow) arrow->FadeTo(0);
    }

    /// Whether a row of dummies would block a pass played now. The ball takes about a second to reach the row's path.
    static bool WillBlockPass(const PratciseCheckpoint& row) {
        constexpr float kWidth = 1.3f, kMinTime = 1, kMaxTime = 1.4f;
        const float x = row.GetObject().Position().x, half = kWidth * float(row.PanaciActive() + 1) / 2;
        return x + kRowSpeed * kMaxTime > -half && x + kRowSpeed * kMinTime < half;
    }

    void UpdateGuides() {
        constexpr float kDimAlpha = 0.3f;
        const bool isClear =
            std::ranges::none_of(walls, [](const PratciseCheckpoint* row) { return WillBlockPass(*row); });
        if (std::exchange(isPathClear, isClear) == isClear || passTracker.IsBallFree()) return;
        if (arrow) arrow->FadeTo(isClear ? HintArrow::kDefaultAlpha : HintArrow::kDimAlpha);
        if (UsesHand()) Host().tutorialHand->AlphaLerp(isClear ? kDimAlpha : 1, isClear ? 1 : kDimAlpha);
    }

    const PassSettings settings;
    std::vector<Ref<PratciseCheckpoint>> walls;
    Ref<HintArrow> arrow;
    Ref<Object> rotatingColliders;
    float failTimer = 0;
    bool isPathClear = true;  // as shown by arrow and tutorial hand
};

struct PassCareer3 final : PassObstacles {
    static void Describe(Type<PassCareer3>& type) { type.Base<PassObstacles>(); }
    PassCareer3() : PassObstacles({.movesFootballers = true, .showsGuides = true, .maxPassTime = 3}) {}
};
struct PassCareer4 final : PassObstacles {
    static void Describe(Type<PassCareer4>& type) { type.Base<PassObstacles>(); }
    PassCareer4() : PassObstacles({.spacing = 20, .rowsForSwipes = false, .showsPasserZone = false}) {}
};

const ComponentRegistration<PassCareer3> kPassCareer3;
const ComponentRegistration<PassCareer4> kPassCareer4;

}  // namespace

}  // namespace Corvane::KeldarFootball
