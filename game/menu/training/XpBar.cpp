#include "game/menu/training/XpBar.h"

#include "engine/base/Format.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<XpBar> kRegistered;
constexpr std::string_view kXpFormat = "{0}<color=quiet>/{1}</color>";

}  // namespace

void XpBar::Describe(Type<XpBar>& type) {
    type.Field("currentLvl", &XpBar::currentLvl);
    type.Field("nextLvl", &XpBar::nextLvl);
    type.Field("text", &XpBar::text);
    type.Field("bar", &XpBar::bar);
    type.Field("textSparks", &XpBar::textSparks);
    type.Field("lerpSpeed", &XpBar::lerpSpeed);
}

void XpBar::OnCreate() { bar->filled.Subscribe<&XpBar::Filled>(this); }

void XpBar::Setup(int xp) {
    const LevelingSettings* settings = Leveling::Instance().Settings();
    const LevelInfo* level = settings ? settings->GetLevelInfoByXp(xp) : nullptr;
    GetObject().SetActive(level);
    if (!level) return;
    const LevelInfo* next = settings->GetLevelInfo(level->levelNum + 1);
    currentLvl->SetSprite(level->shieldSprite);
    nextLvl->GetObject().SetActive(next);
    if (next) {
        nextLvl->SetSprite(next->shieldSprite);
        xpNeeded = level->xpNeeded;
        const int within = settings->GetCurrentLevelXp(xp, false);
        bar->Set(float(within) / float(xpNeeded));
        return ShowXp(within, xpNeeded);
    }
    xpNeeded = 0;
    bar->Set(1);
    const LevelInfo* last = settings->GetLevelInfo(level->levelNum - 1);
    ShowXp(last ? last->xpNeeded : 0, last ? last->xpNeeded : 0);
}

void XpBar::StartLerp(int to) {
    if (xpNeeded == 0) return;
    xpTo = Leveling::Instance().Settings()->GetCurrentLevelXp(to, true);
    bar->FillTo(float(xpTo) / float(xpNeeded), lerpSpeed);
}

void XpBar::Filled() const {
    textSparks->Burst();
    ShowXp(xpTo, xpNeeded);
}

void XpBar::ShowXp(int xp, int needed) const { text->SetContent(Format(kXpFormat, xp, needed)); }

}  // namespace Corvane::KeldarFootball
