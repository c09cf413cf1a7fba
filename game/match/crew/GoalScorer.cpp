#include "game/match/crew/GoalScorer.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball::UI {

namespace {

const ComponentRegistration<GoalScorer> kGoalScorer;
constexpr std::string_view kScorerNameFormat = "{0}    {1}", kScorerNameFormatOwn = "{0}    {1} ({2})",
                           kNumberFormat = "<color=highlight>{0}</color>";

// When each part of the banner starts to appear, in animation steps. The logo starts at 0, and each part takes one
// step.
constexpr float kPanelStart = 1, kNameStart = 2, kLineStart = 3, kLineTextStart = 4;

}  // namespace

void GoalScorer::Describe(Type<GoalScorer>& type) {
    type.Field("canvas", &GoalScorer::mainCanvas);
    type.Field("plate", &GoalScorer::bgCanvas);
    type.Field("name", &GoalScorer::scorerName);
    type.Fields<&GoalScorer::logoGroup>();
    type.Field("logo", &GoalScorer::teamLogo);
    type.Field("line", &GoalScorer::goalsBg);
    type.Field("lineText", &GoalScorer::goalsText);
    type.Field("orbit", &GoalScorer::gradientParent);
    type.Field("light", &GoalScorer::gradient);
    type.Field("speed", &GoalScorer::animSpeed);
}

/// Sets the content of the banner. An own goal is marked after the scorer's name. An assist or a hat-trick is mentioned
/// on the line below.
void GoalScorer::SetScorer(const Asset<Picture>& logo, const GoalBannerText& text) {
    using Kind = GoalBannerText::Kind;
    teamLogo->SetSprite(logo);
    const std::string number = Format(kNumberFormat, text.number);
    scorerName->SetContent(text.kind == Kind::Own
                               ? Format(kScorerNameFormatOwn, number, text.name, Loc::Get("game_goal_own"))
                               : Format(kScorerNameFormat, number, text.name));
    isGoalsTextVisible = text.kind == Kind::Assist || text.kind == Kind::Hattrick;
    goalsText->SetContent(text.flavour);
}

void GoalScorer::Show() {
    constexpr float kStartAngle = 180;
    timer = 0;
    gradientAngle = kStartAngle;
    showAnim = true;
    mainCanvas->SetEnabled(true);
    bgCanvas->SetEnabled(true);
    UpdateAnimation();
    RotateGradient();
}

void GoalScorer::Hide() {
    showAnim = false;
    mainCanvas->SetEnabled(false);
    bgCanvas->SetEnabled(false);
}

void GoalScorer::Update() {
    if (!mainCanvas->IsEnabled()) return;
    RotateGradient();
    if (!showAnim) return;
    timer += DeltaTime() * animSpeed;
    UpdateAnimation();
    showAnim = timer < (isGoalsTextVisible ? kLineTextStart : kNameStart) + 1;
}

void GoalScorer::UpdateAnimation() {
    const auto progressFrom = [this](float start) { return Clamp01(timer - start); };
    logoGroup->alpha = progressFrom(0);
    bgCanvas->GetObject().SetLocalScale({progressFrom(kPanelStart), 1, 1});
    scorerName->color.a = progressFrom(kNameStart);
    goalsBg->SetLocalScale({1, isGoalsTextVisible ? progressFrom(kLineStart) : 0, 1});
    goalsText->color.a = isGoalsTextVisible ? progressFrom(kLineTextStart) : 0;
}

/// Rotates the gradient around the logo. It is brightest at the top, and fades out on both sides.
void GoalScorer::RotateGradient() {
    constexpr float kTurnSpeed = 60;  // degrees per second
    gradientAngle = WrapAngle(gradientAngle - kTurnSpeed * DeltaTime());
    gradientParent->SetLocalRotation(FromEuler({0, 0, gradientAngle}));
    gradient->color.a = Clamp01(gradientAngle > 0 ? (160 - gradientAngle) / 115 : 1 + (gradientAngle + 30) / 90);
}

}  // namespace Corvane::KeldarFootball::UI
