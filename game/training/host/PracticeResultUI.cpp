#include "game/training/host/PracticeResultUI.h"

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/CareerProgress.h"
#include "game/training/host/LevelHost.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<PracticeResultUI> kPracticeResultUI;

constexpr Color kSuccessColor{1, 1, 1, 1}, kFailedColor = Color::FromHex(0xe28585);
constexpr float kSkipInfoHeight = 22;  // how far the outcome moves up to make room for the text about skipping
constexpr float kCoinsPosition = -30, kClaimedShift = -75;  // from the right; shifted if there is a "claimed" mark

/// The level's node on the training map if it is unlocked but not completed, otherwise nullptr.
const CareerDefinition* FindOpenNode(const LevelOutcome& outcome) {
    const auto* node = dynamic_cast<const CareerDefinition*>(outcome.level);
    CareerProgress& progress = CareerProgress::Instance();
    if (!node || !progress.Prepare()) return nullptr;
    const CareerProgressNode* savedNode = progress.GetProgressById(node->id);
    return savedNode && savedNode->open && !savedNode->completed ? node : nullptr;
}

bool IsFirstLevel(const LevelOutcome& outcome) {
    constexpr int kFirstNode = 1;
    const CareerDefinition* node = FindOpenNode(outcome);
    return node && node->id == kFirstNode;
}

bool CanBeSkipped(const LevelOutcome& outcome) {
    if (outcome.isLevelPaused || outcome.isWon) return false;
    const CareerDefinition* node = FindOpenNode(outcome);
    return node && node->type != CareerNodeType::Special;
}

std::string FormatFraction(int done, int all) { return Format("{0}/{1}", done, all); }

/// The time taken by the player in a timed challenge, in seconds. `timeLeft` is the remaining time.
int ElapsedSeconds(const BaseChallengeDefinition& level, float timeLeft) {
    const LevelChallengeRank* first = level.GetRank(0);
    return int(float(first ? first->Threshold() : 0) - timeLeft);
}

// ---- Buttons ----

/// The left and right edges of a button, relative to the left end of its row.
struct ButtonRange {
    float from = 0, to = 0;
    bool IsVisible() const { return to > from; }
};
struct ButtonLayout {
    ButtonRange left, skip, right;
};
constexpr float kRowWidth = 800;
constexpr ButtonLayout kOnlyRight{{}, {}, {0, kRowWidth}};
constexpr ButtonLayout kTwoButtons{{0, 300}, {}, {300, kRowWidth}};
constexpr ButtonLayout kThreeButtons{{0, 250}, {250, 500}, {500, kRowWidth}};
constexpr ButtonLayout kSkipOrRight{{}, {0, 300}, {300, kRowWidth}};

/// Selects which buttons are shown. The first level has no quit button until it is won, because there is nothing else
/// to play yet.
const ButtonLayout& SelectButtonLayout(const LevelOutcome& outcome, bool canSkip) {
    if (outcome.isWon) return kOnlyRight;
    if (IsFirstLevel(outcome)) return canSkip ? kSkipOrRight : kOnlyRight;
    return canSkip ? kThreeButtons : kTwoButtons;
}

void PlaceSlot(Object& slot, ButtonRange range) {
    slot.SetActive(range.IsVisible());
    LayoutRect& rect = *slot.GetLayoutRect();
    rect.SetOffsets({range.from, rect.OffsetMin().y}, {range.to - kRowWidth, rect.OffsetMax().y});
}

}  // namespace

void PracticeResultText::Describe(Type<PracticeResultText>& type) {
    type.Fields<&PracticeResultText::line, &PracticeResultText::label, &PracticeResultText::value>();
}

void PracticeResultUI::Describe(Type<PracticeResultUI>& type) {
    type.Base<GameWindow>();
    type.Fields<&PracticeResultUI::animator, &PracticeResultUI::controls, &PracticeResultUI::window,
                &PracticeResultUI::lines, &PracticeResultUI::header, &PracticeResultUI::title,
                &PracticeResultUI::headerIcon, &PracticeResultUI::pauseIcon, &PracticeResultUI::resultIcon,
                &PracticeResultUI::resultTexts, &PracticeResultUI::outcomePanel, &PracticeResultUI::outcomeText,
                &PracticeResultUI::outcomeIcon, &PracticeResultUI::skipInfo, &PracticeResultUI::successSprite,
                &PracticeResultUI::failedSprite, &PracticeResultUI::sounds, &PracticeResultUI::soundsValue,
                &PracticeResultUI::scaledPanel, &PracticeResultUI::celebration, &PracticeResultUI::confetti,
                &PracticeResultUI::leftSlot, &PracticeResultUI::skipSlot, &PracticeResultUI::rightSlot,
                &PracticeResultUI::rightText, &PracticeResultUI::coins, &PracticeResultUI::coinsText,
                &PracticeResultUI::coinsClaimed, &PracticeResultUI::requirements, &PracticeResultUI::challengeBar>();
    type.Action("LeftClicked", &PracticeResultUI::LeftClicked);
    type.Action("RightClicked", &PracticeResultUI::RightClicked);
    type.Action("SkipClicked", &PracticeResultUI::SkipClicked);
    type.Action("ToggleSounds", &PracticeResultUI::ToggleSounds);
    type.Action("ShowFinished", &PracticeResultUI::XpBarAnimEvent);
    type.Action("HideFinished", &PracticeResultUI::ResultEventOut);
    type.RequireActions({"ShowFinished", "HideFinished"});
}

// ---- Content ----

void PracticeResultUI::SetValues(const LevelOutcome& outcome) {
    ClearContent();
    isPauseMenu = outcome.isLevelPaused;
    isWon = outcome.isWon;
    title->SetContent(outcome.level ? outcome.level->LocalizedTitle() : "");
    SetHeader("pratcise_results");
    AddRows(outcome);
    LevelMode::Find(outcome.gameType, outcome.level ? outcome.level->id : 0).FillResultScreen(*this, outcome);
    if (isPauseMenu) SetHeader("pause_title");
    headerIcon->SetSprite(isPauseMenu ? pauseIcon : resultIcon);

    const bool canSkip = CanBeSkipped(outcome);
    sounds->SetActive(isPauseMenu);
    outcomePanel->GetObject().SetActive(!isPauseMenu);
    isPauseMenu ? UpdateSoundLabel() : ShowOutcome(canSkip);
    ArrangeButtons(outcome, canSkip);
    controls->isInteractable = true;

    LayoutRect& rect = *window->GetLayoutRect();
    rect.SetSizeDelta({rect.SizeDelta().x, lines->PreferredHeight()});
    lines->ArrangeChildren();
    Celebrate();
}

/// After a win, enlarges the panel and shows confetti and celebrating footballers.
void PracticeResultUI::Celebrate() {
    constexpr float kMaxScale = 1.2f, kAvailableHeight = 1000, kHeaderAndButtons = 360;
    const float fittingScale = kAvailableHeight / (window->GetLayoutRect()->Size().y + kHeaderAndButtons);
    const float scale = isWon ? std::clamp(fittingScale, 1.0f, kMaxScale) : 1;
    scaledPanel->SetLocalScale({scale, scale, 1});
    celebration->SetActive(isWon);
    confetti->SetActive(isWon);
}

void PracticeResultUI::ClearContent() {
    for (const PracticeResultText& row : resultTexts) row.line->SetActive(false);
    usedRowCount = 0;
    coins->SetActive(false);
    requirements->GetObject().SetActive(false);
    challengeBar->GetObject().SetActive(false);
    isBarPending = false;
}

void PracticeResultUI::SetHeader(std::string_view textKey) { header->SetContent(Loc::Get(textKey)); }

void PracticeResultUI::AddRow(std::string_view labelKey, std::string_view value) {
    if (usedRowCount == resultTexts.size()) return;
    const PracticeResultText& row = resultTexts[usedRowCount++];
    row.line->SetActive(true);
    row.label->SetContent(Loc::Get(labelKey));
    row.value->SetContent(value);
}

void PracticeResultUI::AddRows(const LevelOutcome& outcome) {
    const int drill = outcome.level ? outcome.level->pratciseId : 0;
    const bool isKnown = Database::Get<PratciseDatabase>().GetPratciseById(drill);
    const auto* challenge = dynamic_cast<const BaseChallengeDefinition*>(outcome.level);
    if (isKnown && challenge) {
        AddChallengeRows(*challenge, outcome);
        return ShowChallengeBar(*challenge, outcome);
    }
    const LevelOutcome& displayedOutcome = isKnown ? outcome : LevelOutcome();
    AddRow("pratcise_objectives", FormatFraction(displayedOutcome.objectives, displayedOutcome.allObjectives));
    AddRow("pratcise_attempts", FormatFraction(displayedOutcome.attempts, displayedOutcome.allAttempts));
}

void PracticeResultUI::AddChallengeRows(const BaseChallengeDefinition& level, const LevelOutcome& outcome) {
    using Flag = LevelChallengeTypeFlag;
    const bool hasAttempts = level.HasType(Flag::Attempts), hasObjectives = level.HasType(Flag::Objectives);
    const bool isScore = level.type == LevelChallengeType::Score, isTime = level.type == LevelChallengeType::Time;
    const bool hasGoals = level.HasType(Flag::Goals) && !isScore && !isTime;
    if (hasGoals) {
        AddRow(hasObjectives ? "pratcise_objectives" : "challenge_result_goals", Format("{0}", outcome.objectives));
    } else if (hasObjectives && !isScore && !(isTime && hasAttempts)) {
        AddRow("pratcise_objectives", FormatFraction(outcome.objectives, outcome.allObjectives));
    }
    if (hasAttempts) AddRow("pratcise_attempts", FormatFraction(outcome.attempts, outcome.allAttempts));
    if (isScore) AddRow("challenge_type_score", Format("{0}", outcome.score));
    if (isTime && isPauseMenu) AddRow("challenge_time_left", Utils::FormatTime(outcome.time));
    if (isTime && outcome.isWon) {
        const int seconds = ElapsedSeconds(level, outcome.time);
        AddRow("challenge_result_time", Format(Loc::GetPlural("challenge_result_seconds", seconds), seconds));
    }
}

void PracticeResultUI::ShowChallengeBar(const BaseChallengeDefinition& level, const LevelOutcome& outcome) {
    if (isPauseMenu || level.NumRanks() < ChallengeBar::kRankCount) return;
    const int value = level.type == LevelChallengeType::Score        ? outcome.score
                      : level.type == LevelChallengeType::Time       ? ElapsedSeconds(level, outcome.time)
                      : level.HasType(LevelChallengeTypeFlag::Goals) ? outcome.objectives
                                                                     : outcome.attempts;
    challengeBar->GetObject().SetActive(true);
    challengeBar->Setup(level, outcome, value);
    isBarPending = true;
}

void PracticeResultUI::SetCoins(int amount, bool isClaimed) {
    coins->SetActive(true);
    coinsText->SetContent(Format("{0}", amount));
    coinsClaimed->SetActive(isClaimed);
    LayoutRect& rect = *coinsText->GetObject().GetLayoutRect();
    rect.SetPosition({kCoinsPosition + (isClaimed ? kClaimedShift : 0), rect.Position().y});
}

void PracticeResultUI::ShowRequirements(const BaseChallengeDefinition& level, const Asset<Picture>& star,
                                        bool doubleRewards) {
    requirements->GetObject().SetActive(true);
    requirements->SetRanks(level, star, doubleRewards);
}

void PracticeResultUI::ShowOutcome(bool canSkip) {
    outcomePanel->SetStyleName(isWon ? "verdict good" : "verdict bad");
    outcomeIcon->SetSprite(isWon ? successSprite : failedSprite);
    outcomeText->SetContent(Loc::Get(isWon ? "pratcise_success" : "pratcise_failed"));
    outcomeText->color = isWon ? kSuccessColor : kFailedColor;
    LayoutRect& rect = *outcomeText->GetObject().GetLayoutRect();
    rect.SetOffsets({rect.OffsetMin().x, canSkip ? kSkipInfoHeight : 0}, rect.OffsetMax());
    skipInfo->GetObject().SetActive(canSkip);
}

void PracticeResultUI::ArrangeButtons(const LevelOutcome& outcome, bool canSkip) {
    const ButtonLayout& layout = SelectButtonLayout(outcome, canSkip);
    PlaceSlot(*leftSlot, layout.left);
    PlaceSlot(*skipSlot, layout.skip);
    PlaceSlot(*rightSlot, layout.right);
    rightText->SetContent(Loc::Get(isPauseMenu ? "button_resume" : isWon ? "label_continue" : "pratcise_retry"));
}

void PracticeResultUI::UpdateSoundLabel() {
    soundsValue->SetContent(Loc::Get(StoredSettings::Sounds() ? "label_on" : "label_off"));
}

// ---- Opening and closing ----

void PracticeResultUI::Open(bool instantly) {
    Show();
    animator->Play(instantly ? "up" : "showing");
}

void PracticeResultUI::Hide() {
    GameWindow::Hide();
    animator->Play("hidden");
}

void PracticeResultUI::Close(bool shouldQuit) {
    controls->isInteractable = false;
    isQuitting = shouldQuit;
    animator->Play("hiding");
}

void PracticeResultUI::XpBarAnimEvent() {
    if (!std::exchange(isBarPending, false)) return;
    challengeBar->StartLerp();
    AudioManager::Play(SoundType::CareerXpProgress);
}

void PracticeResultUI::ResultEventOut() {
    LevelHost* host = LevelHost::Instance();
    if (!host) return Hide();
    isQuitting ? host->QuitClicked(false) : host->RestartClicked();
}

// ---- Buttons ----

void PracticeResultUI::LeftClicked() {
    LevelHost* host = LevelHost::Instance();
    if (!host) return;
    if (!isPauseMenu) return host->ResultClicked(true);
    AudioManager::PlayClickSound();
    host->QuitClicked(false);
}

void PracticeResultUI::RightClicked() {
    LevelHost* host = LevelHost::Instance();
    if (!host) return;
    isPauseMenu ? host->ResumeClicked() : host->ResultClicked(isWon);
}

void PracticeResultUI::SkipClicked() {
    AudioManager::PlayClickSound();
    if (LevelHost* host = LevelHost::Instance()) host->SkipClicked();
}

void PracticeResultUI::ToggleSounds() {
    AudioManager::ToggleSoundSetting();
    UpdateSoundLabel();
}

}  // namespace Corvane::KeldarFootball
