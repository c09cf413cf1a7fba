// Mini-games with shots at targets in the goal mouth: some lit cells of a grid, all cells of a grid, or one drifting
// target.

#include "game/pitch/ball/BallController.h"
#include "game/training/levels/shots/DriftingTarget.h"
#include "game/training/minigames/ShotGame.h"

namespace Corvane::KeldarFootball {

namespace {

/// Shows or hides the target image on a zone.
void ShowTarget(const PratciseCheckpoint& zone, bool shown) { zone.GetObject().Find("Target")->SetActive(shown); }

/// Base class of games with a grid of twelve target cells in the goal mouth, numbered row by row from the bottom. A hit
/// cell stays cleared until the game ends.
class GridGame : public ShotGame {
public:
    static void Describe(Type<GridGame>& type) {
        type.Base<ShotGame>();
        type.Fields<&GridGame::checkpointPrefab>();
    }

    void Init(const PratciseDefinition& level) override {
        ShotGame::Init(level);
        BuildGrid();
    }

    void Restart(bool isFirstAttempt) override {
        isFirstAttempt ? ResetAndBeginAttempt(true) : Play();
        if (isFirstAttempt) LightCells();
        timeSinceShot = 0;
        BeginShot();
    }

    void Update() override {
        if (blockAll) return;
        if (DetectShot()) ++objectives;
        if (HasShotBeenTaken()) timeSinceShot += DeltaTime();
        if (HasShotBeenTaken() && IsShotOver()) EndShot();
        UpdateClock(GracePeriod());
    }

protected:
    static constexpr int kActive = 1, kCleared = 2;  // intData of a cell
    static constexpr int kColumns = 4, kRows = 3;

    using ShotGame::ShotGame;

    // ---- Differences between games ----

    /// Selects the target cells at the beginning of a game.
    virtual void LightCells() = 0;
    virtual bool IsShotOver() const { return timeSinceShot >= kShotDuration; }
    /// Called when a shot is over. Begins the next shot, or ends the game.
    virtual void EndShot() = 0;

    bool HasLiveCell() const {
        return std::ranges::any_of(cells, [](const PratciseCheckpoint* cell) { return cell->intData == kActive; });
    }

    std::vector<Ref<PratciseCheckpoint>> cells;

private:
    static constexpr float kShotDuration = 2.5f;                          // seconds from a kick to the next shot
    static constexpr PratciseCheckpoint::Alphas kCellAlphas{1, 0.6f, 1};  // visible in front of the crowd

    /// Creates the grid of cells. The cells stand upright, so the x component of their size is the height.
    void BuildGrid() {
        const Vec3 size = checkpointPrefab->Size();
        Object& original = checkpointPrefab->GetObject();
        for (int i = 0; i < kColumns * kRows; ++i) {
            Object& cell = GetWorld().Clone(original, original.Parent());
            const float row = float(i / kColumns), column = float(i % kColumns);
            cell.Get<PratciseCheckpoint>()->SetAlpha(kCellAlphas);
            cell.SetLocalPosition({0, size.x * (row + 0.5f), size.z * (column - float(kColumns - 1) / 2)});
            cells.push_back(cell.Get<PratciseCheckpoint>());
        }
        original.SetActive(false);
    }

    Ref<PratciseCheckpoint> checkpointPrefab;
    float timeSinceShot = 0;
};

constexpr ShotGameSettings kFourCellSettings{
    .isFreeKick = false, .maxPenaltyPower = 0.8f, .elevationRange = Vec2(2, 20)};

/// A grid game in which four random cells are the targets.
class TargetShootCareer final : public GridGame {
public:
    TargetShootCareer() : GridGame(kFourCellSettings) {}
    static void Describe(Type<TargetShootCareer>& type) { type.Base<GridGame>(); }

    void UpdateProgress(PratciseCheckpoint& cell, Object&) override {
        if (blockAll || cell.intData != kActive) return;
        cell.intData = kCleared;
        cell.PlayParticles();
        ShowTarget(cell, false);
        AudioManager::Play(SoundType::PratciseCheckpoint);
        if (!IsScoreChallenge()) Success(IsTimeChallenge() && HasLiveCell());
    }
    void CheckFlags(bool, bool, bool) override {
        if (!IsTimeChallenge()) Fail();
    }

private:
    void LightCells() override {
        constexpr int kLitCells = 4;
        for (PratciseCheckpoint* cell : cells) {
            cell->StopParticles();
            cell->intData = kCleared;
            cell->GetObject().SetActive(false);
        }
        for (int lit = 0; lit < kLitCells;) {
            PratciseCheckpoint& cell = *cells[size_t(GetWorld().random.Range(0, int(cells.size())))];
            if (cell.intData == kActive) continue;
            cell.intData = kActive;
            cell.GreenColors();
            cell.GetObject().SetActive(true);
            ShowTarget(cell, true);
            ++lit;
        }
    }
    bool IsShotOver() const override { return IsTimeChallenge() ? GridGame::IsShotOver() : !Ball().IsMoving(); }
    void EndShot() override { IsTimeChallenge() ? Restart(false) : Fail(); }
};

constexpr ShotGameSettings kAllCellSettings{
    .isFreeKick = false, .maxPenaltyPower = 0.8f, .elevationRange = Vec2(2, 20), .swipePowerFactor = 0.75f};

/// A grid game in which all cells have to be cleared. A hit also clears the adjacent cells.
class TargetShootCareer4 final : public GridGame {
public:
    TargetShootCareer4() : GridGame(kAllCellSettings) {}
    static void Describe(Type<TargetShootCareer4>& type) { type.Base<GridGame>(); }

    void UpdateProgress(PratciseCheckpoint& cell, Object&) override {
        if (blockAll || cell.intData != kActive) return;
        const int hit = int(std::ranges::find(cells, Ref(&cell)) - cells.begin()), column = hit % kColumns;
        ClearCell(hit);
        ClearCell(hit - kColumns);
        ClearCell(hit + kColumns);
        if (column > 0) ClearCell(hit - 1);
        if (column < kColumns - 1) ClearCell(hit + 1);
        AudioManager::Play(SoundType::PratciseCheckpoint);
        if (!HasLiveCell()) Success(false);
    }
    void CheckFlags(bool, bool, bool) override {}

private:
    void LightCells() override {
        shots = 0;
        for (PratciseCheckpoint* cell : cells) {
            cell->StopParticles();
            cell->WhiteColors();
            cell->intData = kActive;
            ShowTarget(*cell, true);
        }
    }
    void ClearCell(int index) {
        if (index < 0 || index >= int(cells.size())) return;
        PratciseCheckpoint& cell = *cells[size_t(index)];
        if (std::exchange(cell.intData, kCleared) == kCleared) return;
        cell.GreenColors();
        ShowTarget(cell, false);
    }
    void EndShot() override {
        if (!IsTimeChallenge() && ++shots == Challenge().numAttempts) return Fail();
        Success(true);
        if (!blockAll) Restart(false);
    }

    int shots = 0;
};

constexpr ShotGameSettings kDriftingTargetSettings{.onlyAllowsUpwardSwipes = false, .initialElevation = 25};

/// A game with a drifting target, and one shot per attempt.
class TargetShootCareer2 final : public ShotGame {
public:
    TargetShootCareer2() : ShotGame(kDriftingTargetSettings) {}
    static void Describe(Type<TargetShootCareer2>& type) {
        type.Base<ShotGame>();
        type.Field("targetCheckpoint", &TargetShootCareer2::target);
        type.Fields<&TargetShootCareer2::targetSpeed>();
    }

    void Restart(bool isFirstAttempt) override {
        ResetAndBeginAttempt(isFirstAttempt);
        BeginShot();
        target->StopParticles();
        target->WhiteColors();
        ShowTarget(*target, true);
        driftingTarget.Begin(*target);
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        constexpr int kHit = 1;
        if (blockAll || &other != &Ball().GetObject()) return;
        if (zone.intData != kHit) return Fail();
        zone.PlayParticles();
        ShowTarget(zone, false);
        Success();
    }

    void Update() override {
        if (blockAll) return;
        if (HasShotBeenTaken() && !CanBallReachGoal()) return Fail();
        DetectShot();
        driftingTarget.Move(DeltaTime() * targetSpeed);
    }

private:
    Ref<PratciseCheckpoint> target;
    float targetSpeed = 2;
    DriftingTarget driftingTarget;
};

const ComponentRegistration<TargetShootCareer> kTargetShootCareer;
const ComponentRegistration<TargetShootCareer4> kTargetShootCareer4;
const ComponentRegistration<TargetShootCareer2> kTargetShootCareer2;

}  // namespace

}  // namespace Corvane::KeldarFootball
