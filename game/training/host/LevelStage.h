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

/// A level as it stands: which one it is, its script, and all that a try needs, from the ball to the marks above heads.
/// It says whom the human steers, and tells the script what happens on the pitch. It knows nothing of tries, taps and
/// results: these are PratciseGame's, the floor above.
class LevelStage : public LevelHost {
public:
    static void Describe(Type<LevelStage>& type);

    // ---- What scripts work with ----

    Ref<BallController> ball;
    Ref<PlayerInputManager> gameControls;
    Ref<CameraFollowTarget> pratciseCamera;
    Ref<PratciseBubble> bubble, hintBubble;  ///< the level's instructions, and help on demand
    Ref<PlayerSelector> enemyPlayerSelector;
    Ref<TutorialHand> tutorialHand;
    std::string playerPrefab, goaliePrefab, celebrationParticlesPrefab;

    KeldarFootball::GameType GameType() const { return type; }
    LevelMode& Mode() const { return *levelMode; }
    const BaseCareerDefinition* CareerDef() const { return careerDef; }
    PratciseData* Data() const { return data; }

    /// Lets points, or a word, rise from the pitch.
    void CreateScoreText(Vec3 position, int score, Color color, float size);
    void CreateScoreText(Vec3 position, std::string_view score, Color color, float size);
    /// Switches on one of the scene's sets of decoration.
    void PratciseFluff(int pattern);

    // ---- Who is steered ----

    void SwitchControlledPlayer(BallOwner* player) override;
    /// Whether the arrow shows below whoever is steered next.
    void ShowPlayerArrow(bool shown) { showPlayerArrow = shown; }

    // ---- What pitch and controls ask ----

    class RegionFactory* RegionFactory() const override {
        return regionFactory;
    }
    Team* OtherTeam(const Team* team) const override;
    int CameraMode() const override;
    bool IsBubbleHidden() const override { return hintBubble->IsHidden(); }
    int PratciseId() const override { return def ? def->id : 0; }
    void SetupStadion(Stadium& stadium) override;
    void UpdateBallFlags(bool goal, bool behindGoal, bool aut) override;
    void CheckpointEnter(Object& checkpoint, Object& who) override;
    void NextStage() override;
    bool HasLocalRefDistance(Vec3 ballPosition, float& distance) const override;
    void NotifyPenaltyAngle(Vec2 angle) override;
    void CelebrationFinished(SoccerPlayer* player, int index) override;
    void CryFinished(SoccerPlayer* player, int index) override;

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    /// What is played, whatever mode it belongs to; null if there is no such level.
    const PratciseDefinition* Drill() const { return def; }

    // ---- How it is set up, in this order ----

    Routine StartStadium();
    void PrepareControls();
    /// Creates the level from its template, with its script and its men. False if it has no script.
    bool CreateScript();
    void ChooseWeather();

    /// Points the arrow below whoever is steered, if the level shows one. Call it once a try has placed everybody.
    void RenewArrow();

private:
    void FindLevel();
    void OnOwnerChanged(BallOwner* owner);
    void OnCameraChanged(const KeldarFootball::CameraMode& mode, int index);

    // Of the scene.
    Ref<Sipka> sipky;
    std::vector<Ref<Object>> pratciseFluff;
    std::string pratciseScoreTextPrefab;
    Ref<Weather> weather;

    KeldarFootball::GameType type = KeldarFootball::GameType::Unknown;
    LevelMode* levelMode = nullptr;
    const BaseCareerDefinition* careerDef = nullptr;
    const PratciseDefinition* def = nullptr;
    Ref<PratciseData> data;
    Ref<class RegionFactory> regionFactory;
    bool showPlayerArrow = true;
};

}  // namespace Corvane::KeldarFootball
