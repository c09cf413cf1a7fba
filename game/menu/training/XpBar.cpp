#include "game/menu/training/XpBar.h"

#include "engine/base/Format.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<XpBar> kXpBar;
constexpr std::string_view kXpFormat = "{0}<color=#c4d4ea>/{1}</color>";

}  // namespace

void XpBar::Describe(Type<XpBar>& type) {
    type.Fields<&XpBar::currentLvl, &XpBar::nextLvl, &XpBar::text, &XpBar::bar, &XpBar::textSparks,
                &XpBar::lerpSpeed>();
}

void XpBar::OnCreate() { bar->AnimationFinished.Subscribe<&XpBar::OnFilled>(this); }

void XpBar::Setup(int xp) {
    const LevelingSettings* settings = Leveling::Instance().Settings();
    const LevelInfo* level = settings ? settings->GetLevelInfoByXp(xp) : nullptr;
    GetObject().SetActive(level);
    if (!level) return;
    const LevelInfo* next = settings->GetLevelInfo(level->levelNum + 1);
    currentLvl->SetSprite(level->shieldSprite);
    nextLvl->GetObject().SetActive(next);
    if (next) nextLvl->SetSprite(next->shieldSprite);
    xpNeeded = next ? level->xpNeeded : 0;

    // The highest level has no XP goal of its own, so show the goal of the previous level.
    const LevelInfo* shownLevel = next ? level : settings->GetLevelInfo(level->levelNum - 1);
    const int requiredXp = shownLevel ? shownLevel->xpNeeded : 0;
    const int xpInLevel = next ? settings->GetCurrentLevelXp(xp, false) : requiredXp;
    bar->SetProgress(next ? float(xpInLevel) / float(requiredXp) : 1);
    ShowXp(xpInLevel, requiredXp);
}

void XpBar::StartLerp(int targetXp) {
    if (xpNeeded == 0) return;
    targetXpInLevel = Leveling::Instance().Settings()->GetCurrentLevelXp(targetXp, true);
    bar->AnimateTo(float(targetXpInLevel) / float(xpNeeded), lerpSpeed);
}

void XpBar::OnFilled() const {
    textSparks->EmitBurst();
    ShowXp(targetXpInLevel, xpNeeded);
}

void XpBar::ShowXp(int xp, int requiredXp) const { text->SetContent(Format(kXpFormat, xp, requiredXp)); }

}  // namespace Corvane::KeldarFootball
