#pragma once

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/LevelRules.h"

namespace Corvane::Engine {
class Button;
class Draggable;
class Line;
class Panel;
class Text;
struct PointerEvent;
}  // namespace Corvane::Engine

namespace Corvane::KeldarFootball {

struct KickPreset {
    KickType type;
    std::string_view name;        ///< name in reports
    std::string_view buttonName;  ///< button on the keyboard and the gamepad
    float startHeight;            ///< height of the ball at the moment of the kick
};

struct KickSettings {
    const KickPreset* preset = nullptr;
    Vec3 ballPosition{0};
    float yaw = 90;
    float elevation = 10;
    float power = 0;  ///< 0 to 1

    Vec3 Direction() const { return DirectionFromYaw(yaw); }
};

struct KickOutcome {
    float flightTime = 0;
    float bounceDistance = 0, bounceTime = 0;  ///< at the first bounce; 0 if the ball only rolled
    float peakHeight = 0;                      ///< maximum height before the first bounce
    std::string_view exitEvent;                ///< "goal", "behind" or "out" if the ball left the pitch
};

/// A test scene for the ball's flight, in which the ball can be kicked from different spots of a stadium. Draws the
/// ball's actual path and its predicted path. The scene "kick/NAME" opens another stadium, "kick/first" uses the legacy
/// ball, and "kick/samples" draws passes from the ball's trajectory table. In headless runs, reports a fixed series of
/// kicks.
class KickTestPitch : public LevelRules {
public:
    static void Describe(Type<KickTestPitch>& type);
    static const KickPreset kKickPresets[3];

    void MoveToNextSpot();

    void UpdateBallFlags(bool isGoal, bool isBehindGoal, bool isOut) override;
    void OnStart() override;
    void OnDisable() override;
    void FixedUpdate() override;
    void Update() override;
    void LateUpdate() override;

private:
    Routine SetUpScene();
    Routine RunKickSeries();
    Routine RunSampledPassSeries();
    Routine KickAndWait(const KickSettings& newKick);
    void ReportKick() const;

    void UpdateAim();
    void OnAimDragged(const PointerEvent& event);
    void UpdatePower();
    bool IsKickButtonHeld(size_t presetIndex) const;
    void PlaceBall();
    void KickBall();
    void DrawPrediction();
    void DrawPredictedPathTo(const Branka& goal);
    void DrawSampledPath();
    bool IsKickOver() const;

    void DrawAimLine() const;
    void UpdateTexts() const;
    void UpdateCamera();

    Ref<BallController> ball;
    KickSettings kick;
    KickOutcome outcome;
    bool usesSampledPasses = false;  // only for passes, because the table has no other kicks
    bool isBallFlying = false;
    double kickEndTime = 0;                    // when the kick ended, or 0
    std::optional<size_t> chargedPresetIndex;  // the preset whose button is held
    size_t spotIndex = 0;
    std::string predictionText;  // the goal's prediction for the last kick

    Ref<Object> camera;
    Vec3 cameraFocus{0};
    std::vector<Ref<Button>> buttons;  // in the order of kKickPresets
    Ref<Draggable> aimArea;
    Ref<Line> aimLine, predictedPath, flownPath;
    Ref<Text> settingsText, flightText, verdictText;
    Ref<Panel> powerBar;
};

}  // namespace Corvane::KeldarFootball
