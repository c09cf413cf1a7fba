#include "game/menu/career/RealCareerTutorialManager.h"

#include "engine/base/Format.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/SmallWidgets.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<RealCareerTutorialManager> kRealCareerTutorialManager;
using enum RealCareerTutorialType;

constexpr int kNextMatchStep = 8, kStepAfterNextMatch = 10;  // numbers of steps

}  // namespace

void RealCareerTutorialPart::Describe(Type<RealCareerTutorialPart>& type) {
    type.Fields<&RealCareerTutorialPart::type, &RealCareerTutorialPart::page, &RealCareerTutorialPart::tab,
                &RealCareerTutorialPart::text>();
    type.Field("target", &RealCareerTutorialPart::target).Optional();
    type.Fields<&RealCareerTutorialPart::spot, &RealCareerTutorialPart::direction>();
}

void RealCareerTutorialManager::Describe(Type<RealCareerTutorialManager>& type) {
    type.Fields<&RealCareerTutorialManager::canvas, &RealCareerTutorialManager::mask,
                &RealCareerTutorialManager::catcher>();
    type.Field("glow", &RealCareerTutorialManager::buttonGlow);
    type.Fields<&RealCareerTutorialManager::bubble, &RealCareerTutorialManager::hand>();
    type.Field("message", &RealCareerTutorialManager::okWindow);
    type.Field("words", &RealCareerTutorialManager::okText);
    type.Fields<&RealCareerTutorialManager::steps>();
}

void RealCareerTutorialManager::OnCreate() {
    okWindow->Closed.Subscribe<&RealCareerTutorialManager::MessageClosed>(this);
    const int savedStep = GameData::IntOr(Core::RealCareerTutorialCurrent, 0);
    current = savedStep > 0 && savedStep <= int(steps.size()) ? savedStep : 0;
}

// ---- Steps ----

void RealCareerTutorialManager::SetTutorial(int id) {
    Default();
    if (id == kNextMatchStep && RealCareerSchedule::Instance().SeasonEnded()) ++id;
    current = id <= int(steps.size()) ? id : 0;
    GameData::SetInt(Core::RealCareerTutorialCurrent, current);
    canvas->SetEnabled(current > 0);
    if (current == 0) return;
    noticed.Begin();
    OpenPage();
    const RealCareerTutorialType type = Step().type;
    mask->SetActive(type == Button);
    catcher->SetActive(type == Bubble);
    if (type == Button) CopyButton();
    if (type != Ok) return;
    okText->SetContent(Words());
    okWindow->Show();
}

/// Continues the tutorial. Skips the explanation of the next match if the player has already played one.
void RealCareerTutorialManager::Resume() {
    if (current == 0) return;
    const bool hasPlayed = RealCareerProgress::Instance().GetWeek(RealCareer::Club()) > 1;
    const int next = SafeStep(current);
    SetTutorial(next == kNextMatchStep && hasPlayed ? kStepAfterNextMatch : next);
    if (Step().type == None) GetObject().GetInParents<RealCareerUI>()->ShowAboutPopup();
}

void RealCareerTutorialManager::Hide() {
    Default();
    canvas->SetEnabled(false);
}

void RealCareerTutorialManager::LeaveEditor() { SetTutorial(SafeStep(current)); }

int RealCareerTutorialManager::SafeStep(int id) const {
    while (steps[size_t(id) - 1].type == Hand) ++id;
    return id;
}

bool RealCareerTutorialManager::BlocksBack() const { return !IsHidden() && Step().type != Hand && Step().type != None; }

void RealCareerTutorialManager::OpenPage() const {
    RealCareerUI& career = *GetObject().GetInParents<RealCareerUI>();
    if (career.CurrentSubscene() != Step().page) career.OpenSubscene(Step().page);
    auto& statistics = *career.Find<RealCareerStatisticsUI>();
    const auto tab = Step().tab;
    if (tab != RealCareerStatisticsSubsceneType::None && statistics.CurrentSubscene() != tab) {
        statistics.ChangeSubscene(tab);
    }
}

void RealCareerTutorialManager::OnPointerClick(const PointerEvent&) {
    if (IsHidden() || Step().type != Bubble || !noticed) return;
    AudioManager::Click();
    NextTutorial();
}

// ---- Display ----

void RealCareerTutorialManager::Default() {
    if (buttonReal) buttonReal->SetActive(true);
    if (buttonCopy) buttonCopy->Destroy();
    buttonReal = buttonCopy = nullptr;
    buttonGlow->SetActive(false);
    bubble->Hide();
    hand->DisableHand();
    okWindow->Hide();
    pointed = {};
}

/// Shows a copy of the button on top of the darkened screen. The copy does the same as the button, and also continues
/// the tutorial.
void RealCareerTutorialManager::CopyButton() {
    buttonReal = Step().target;
    buttonCopy = &GetWorld().Clone(*buttonReal, &GetObject());
    buttonCopy->Get<Engine::Button>()->clicked.Subscribe<&RealCareerTutorialManager::NextTutorial>(this);
    buttonReal->SetActive(false);
    buttonGlow->SetActive(true);
    PlaceCopy();
}

std::string RealCareerTutorialManager::Words() const {
    return Format(Loc::Get(Step().text), RealCareerRewards(RealCareerProgress::Instance().MyLeagueId()).win);
}

void RealCareerTutorialManager::PlaceCopy() const {
    const Area area = TransformBoundsTo(buttonReal, GetObject());
    for (Object* object : {buttonCopy.Get(), buttonGlow.Get()}) {
        Rect& rect = *object->GetRect();
        rect.SetAnchor(Vec2(0.5f));
        rect.SetPivot(Vec2(0.5f));
        rect.SetSize(area.size);
        rect.SetPosition(area.Center() - GetObject().GetRect()->Local().Center());
    }
}

/// Follows the target while a page slides in or the screen is rotated.
void RealCareerTutorialManager::LateStep() {
    if (IsHidden()) return;
    if (buttonCopy) PlaceCopy();
    if (Step().target) Point();
}

void RealCareerTutorialManager::Point() {
    constexpr Vec2 kHandPosition{0.85f, 0.5f};  // doesn't cover a button's text
    const Area area = TransformBoundsTo(Step().target, GetObject());
    const Vec2 center = GetObject().GetRect()->Local().Center();
    const Vec2 position = area.min + area.size * Step().spot - center;
    if (pointed == position) return;
    pointed = position;
    bubble->Setup(Words(), position, Step().direction, {.centerText = true, .upperCase = false});
    bubble->Show();
    if (Step().type == Bubble) return;
    hand->Setup(
        {.state = HandState::Tap, .from = Vec3(area.min + area.size * kHandPosition - center, 0), .isWorldPos = false});
}

}  // namespace Corvane::KeldarFootball
