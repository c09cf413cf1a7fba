#include "game/menu/achievements/AchievementRow.h"

#include "engine/base/Format.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/ScaleFadeAnimation.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Achievement> kAchievement;
constexpr int kMetresPerKilometre = 1000;

AchievementProgress& Progress() { return AchievementProgress::Instance(); }

}  // namespace

void Achievement::Describe(Type<Achievement>& type) {
    type.Field("background", &Achievement::bg);
    type.Fields<&Achievement::content, &Achievement::icon, &Achievement::description>();
    type.Field("stage", &Achievement::currentStageText);
    type.Field("bar", &Achievement::progressSlider);
    type.Field("fill", &Achievement::progressFill);
    type.Field("progress", &Achievement::progressText);
    type.Field("reward", &Achievement::rewardObj);
    type.Field("coins", &Achievement::rewardText);
    type.Field("claim", &Achievement::button);
    type.Field("claimText", &Achievement::buttonText);
    type.Fields<&Achievement::doneMark>();
    type.Action("ClaimAchievement", &Achievement::ClaimAchievement);
}

void Achievement::Init(const AchievementDefinition& newDefinition) {
    StopAllRoutines();
    isChangingStage = false;
    definition = &newDefinition;
    icon->SetSprite(newDefinition.icon);
    for (Object* part : {content.Get(), doneMark.Get()}) {
        part->SetLocalScale(Vec3(1));
        part->Get<Group>()->alpha = 1;
    }
    buttonText->SetLocalScale(Vec3(1));
    UpdateAchievement();
}

void Achievement::UpdateAchievement() {
    const bool isClaimable = Progress().IsClaimable(*definition), isDone = Progress().IsFullyClaimed(*definition);
    const int stage = std::min(Progress().NextUnclaimedStage(*definition), definition->NumStages() - 1);
    bg->SetStyleName(isClaimable ? "cell chosen" : isDone ? "cell done" : "cell");
    description->SetContent(definition->Description(stage, "<color=#3ae6a0>{0}</color>"));
    currentStageText->SetContent(isDone ? Loc::Get("label_maxlevel")
                                        : Format("{0} {1}", Loc::Get("label_level"), stage + 1));
    rewardText->SetContent(FormatNumber(definition->rewards[size_t(stage)]));
    button->SetActive(isClaimable);
    doneMark->SetActive(isDone);
    rewardObj->SetActive(!isDone);
    progressSlider->SetActive(!isDone);
    progressText->GetObject().SetActive(!isClaimable);  // the claim button takes its place
    ShowProgress(1);
}

void Achievement::ShowProgress(float animationProgress) {
    const int stage = std::min(Progress().NextUnclaimedStage(*definition), definition->NumStages() - 1);
    const int required = definition->values[size_t(stage)];
    const int reached =
        std::clamp(Progress().ProgressOf(*definition).currentProgress - definition->Threshold(stage - 1), 0, required);
    progressFill->visibleFraction = Lerp(1, float(reached) / float(required), animationProgress);
    const bool isDistance = definition->id == Core::AchievementGeneralDistanceId;
    const std::string kilometres = FormatNumber(std::floor(float(reached) / 100) / 10, 1);
    progressText->SetContent(isDistance ? Format("{0}/{1}", kilometres, required / kMetresPerKilometre)
                                        : Format("{0}/{1}", reached, required));
}

void Achievement::ClaimAchievement() {
    if (isChangingStage) return;
    const int coins = Progress().ClaimReward(*definition);
    if (coins == 0) return;
    MainMenu::Instance()->AnimateCoinCounter(coins);
    AudioManager::Play(SoundType::AchievementClaim);
    StartRoutine(ShowNextStage());
}

void Achievement::PulseButton() {
    if (button->IsActive() && !isChangingStage) StartRoutine(PulseButtonText());
}
Routine Achievement::PulseButtonText() {
    for (int i = 0; i < 2; ++i) {
        co_await PlayScaleFadeAnimation(buttonText, {.scaleRange = {1, 1.1f}});
        co_await PlayScaleFadeAnimation(buttonText, {.scaleRange = {1.1f, 1}});
    }
}

Routine Achievement::ShowNextStage() {
    constexpr float kFadeTime = 0.3f, kBarTime = 0.7f;
    isChangingStage = true;
    button->SetActive(false);
    co_await PlayScaleFadeAnimation(content, {.scaleRange = {1, 1.06f}, .alphaRange = {1, 0}, .duration = kFadeTime});
    UpdateAchievement();
    if (Progress().IsFullyClaimed(*definition)) {
        StartRoutine(
            PlayScaleFadeAnimation(doneMark, {.scaleRange = {0, 1}, .alphaRange = {0, 1}, .duration = kFadeTime}));
    }
    co_await PlayScaleFadeAnimation(content, {.scaleRange = {1.06f, 1}, .alphaRange = {0, 1}, .duration = kFadeTime});
    const bool animatesBar = !Progress().IsFullyClaimed(*definition) && !Progress().IsClaimable(*definition);
    for (float share = 0; animatesBar && share < 1;) {
        co_await NextFrame();
        share = Clamp01(share + DeltaTime() / kBarTime);
        ShowProgress(SmoothStep(share));
    }
    isChangingStage = false;
    Claimed.Raise();
}

}  // namespace Corvane::KeldarFootball
