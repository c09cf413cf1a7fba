#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/training/host/LevelHost.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

class BallController;
class CameraFollowTarget;
struct CameraMode;
class PlayerInputManager;
class PratciseData;
class Sipka;
class TutorialHand;
class Weather;

/// Base class of PratciseGame. Manages the pitch during a training level: the ball, the footballers, and the level's
/// script, which is notified of events on the pitch.
class LevelStage : public LevelHost {
public:
    static void Describe(Type<LevelStage>& type);

    // ---- For level scripts ----

    Ref<BallController> ball;
    Ref<PlayerInputManager> gameControls;
    Ref<CameraFollowTarget> pratciseCamera;
    Ref<PratciseBubble> bubble, hintBubble;  ///< the level's instructions, and its help
    Ref<PlayerSelector> enemyPlayerSelector;
    Ref<TutorialHand> tutorialHand;
    std::string playerPrefab, goaliePrefab, celebrationParticlesPrefab;

    KeldarFootball::GameType GameType() const { return gameType; }
    LevelMode& Mode() const { return *levelMode; }
    const BaseCareerDefinition* CareerDef() const { return careerDef; }
    PratciseData* Data() const { return data; }

    /// Shows a score that rises from `position` and fades out.
    void CreateScoreText(Vec3 position, int score, Color color, float size);
    void CreateScoreText(Vec3 position, std::string_view score, Color color, float size);
    /// Enables one of the scene's decoration sets.
    void PratciseFluff(int pattern);

    // ---- The controlled footballer ----

    void SwitchControlledPlayer(BallOwner* player) override;
    /// Sets whether an arrow is shown below the controlled footballer. Takes effect at the start of the next attempt.
    void ShowPlayerArrow(bool isVisible) { showPlayerArrow = isVisible; }

    // ---- Called by the pitch and the controls ----

    class RegionFactory* RegionFactory() const override { return regionFactory; }
    Team* OtherTeam(const Team* team) const override;
    int CameraMode() const override;
    bool IsHintBubbleHidden() const override { return hintBubble->IsHidden(); }
    void SetupStadion(Stadium& stadium) override;
    void UpdateBallFlags(bool isGoal, bool isBehindGoal, bool isOut) override;
    void CheckpointEnter(Object& checkpoint, Object& other) override;
    void NextStage() override;
    bool HasLocalRefDistance(Vec3 ballPosition, float& squaredDistance) const override;
    void NotifyPenaltyAngle(Vec2 angle) override;
    void CelebrationFinished(SoccerPlayer* player, int index) override;
    void CryFinished(SoccerPlayer* player, int index) override;

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    /// The definition of the drill played in this level, or nullptr if the level doesn't exist.
    const PratciseDefinition* DrillDefinition() const { return def; }

    // ---- Setup steps, in this order ----

    Routine StartStadium();
    void PrepareControls();
    /// Spawns the level's template and initialises its script. Returns false if there is no script.
    bool CreateScript();
    void ChooseWeather();

    /// Updates the arrow under the controlled footballer. Call after all footballers have been placed.
    void UpdatePlayerArrow();

private:
    void FindLevel();
    void OnOwnerChanged(BallOwner* owner);
    void OnCameraChanged(const KeldarFootball::CameraMode& mode, int index);

    // Set by the scene.
    Ref<Sipka> sipky;
    std::vector<Ref<Object>> pratciseFluff;
    std::string pratciseScoreTextPrefab;
    Ref<Weather> weather;

    KeldarFootball::GameType gameType = KeldarFootball::GameType::Unknown;
    LevelMode* levelMode = nullptr;
    const BaseCareerDefinition* careerDef = nullptr;
    const PratciseDefinition* def = nullptr;
    Ref<PratciseData> data;
    Ref<class RegionFactory> regionFactory;
    bool showPlayerArrow = true;
};

}  // namespace Corvane::KeldarFootball
