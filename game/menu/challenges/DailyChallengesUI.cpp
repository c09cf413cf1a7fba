#include "game/menu/challenges/DailyChallengesUI.h"

#include "game/foundation/texts/NameRule.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/challenges/Division.h"
#include "game/menu/challenges/TimeLeft.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DailyChallengesUI> kDailyChallengesUI;
}

void DailyChallengesUI::Describe(Type<DailyChallengesUI>& type) {
    type.Base<GameMode>();
    type.Fields<&DailyChallengesUI::pages, &DailyChallengesUI::sidePanels>();
    type.Field("nameField", &DailyChallengesUI::playerNameInput);
    type.Field("nameButton", &DailyChallengesUI::playerNameSubmitButton);
    type.Fields<&DailyChallengesUI::levelMap, &DailyChallengesUI::ladder>();
    type.Field("info", &DailyChallengesUI::levelInfo);
    type.Field("time", &DailyChallengesUI::timerText);
    type.Field("timeLabel", &DailyChallengesUI::timerInfoText);
    type.Field("double", &DailyChallengesUI::doubleRewards);
    type.Field("outlook", &DailyChallengesUI::rewardsObj);
    type.Field("outlookText", &DailyChallengesUI::rewardsText);
    type.Field("outlookDouble", &DailyChallengesUI::rewardsDouble);
    type.Field("outlookDivision", &DailyChallengesUI::rewardsDivision);
    type.Field("finishButton", &DailyChallengesUI::finishCycleButton);
    type.Fields<&DailyChallengesUI::kitButton, &DailyChallengesUI::divisionUp>();
    type.Action("EnterNameSubmit", &DailyChallengesUI::EnterNameSubmit);
    type.Action("BgClicked", &DailyChallengesUI::BgClicked);
    type.Action("PlayClicked", &DailyChallengesUI::PlayClicked);
    type.Action("FinishCycle", &DailyChallengesUI::FinishCycle);
    type.Action("ChooseKitClicked", &DailyChallengesUI::ChooseKitClicked);
}

void DailyChallengesUI::SetupMode() {
    NameRule::Nickname.ApplyTo(*playerNameInput);
    playerNameInput->contentChanged.Subscribe<&DailyChallengesUI::EnterNameUpdate>(this);
    for (const Ref<DailyChallengeBaseNode>& node : levelMap->Nodes()) {
        node->Clicked.Subscribe<&DailyChallengesUI::NodeClicked>(this);
    }
}

void DailyChallengesUI::Setup(DailyChallengeProgress& newProgress) {
    progress = &newProgress;
    pages->Show(newProgress.HasName() ? Challenges : NameEntry, true);
    sidePanels->Show(Ladder, true);
    levelMap->SetSelectedNode(nullptr);
    EnterNameUpdate("");
    if (!newProgress.HasName()) return;
    GameInfo& played = GameInfo::Instance();
    const bool hasWon = played.gameType == GameType::DailyChallenge && std::exchange(played.mapUpdate, {}).careerAnim;
    levelMap->Setup(newProgress, hasWon ? played.pratciseId : 0);
    UpdateAll();
}

// ---- Name entry ----

void DailyChallengesUI::EnterNameUpdate(const std::string& typedName) {
    constexpr float kDisabledAlpha = 0.4f;
    const bool isValid = !NameRule::Nickname.Sanitize(typedName).empty();
    playerNameSubmitButton->SetInteractable(isValid);
    playerNameSubmitButton->GetObject().Get<Group>()->alpha = isValid ? 1 : kDisabledAlpha;
}

void DailyChallengesUI::EnterNameSubmit() {
    if (!progress->EnterName(playerNameInput->Content())) return;
    AudioManager::PlayClickSound();
    pages->Show(Challenges);
    levelMap->Setup(*progress, 0);
    UpdateAll();
    Menu().UpdateBadges();
}

// ---- Display ----

void DailyChallengesUI::UpdateTexts() {
    if (progress && progress->HasName()) UpdateAll();
}

void DailyChallengesUI::UpdateAll() {
    levelMap->Refresh();
    pointsNotYetShown = levelMap->PointsNotYetShown();
    ladder->Setup(progress->Ladder(), pointsNotYetShown);
    timerInfoText->SetContent(TimeLeftLabel());
    doubleRewards->Show(progress->HasDoubleRewards());
    finishCycleButton->SetActive(progress->CycleIsComplete());
    kitButton->SetActive(FindMode(GameType::Pratcise)->CurrentTeamChoice().teamId > 0);
    UpdateTimer();
    ShowNextCyclePreview();
    if (selectedNode) ShowDetails(*selectedNode);
}

void DailyChallengesUI::UpdateTimer() {
    const int64_t left = std::max<int64_t>(progress->SecondsLeft(), 0);
    if (left != std::exchange(shownSeconds, left)) timerText->SetContent(TimeLeft(left));
}

/// Adds the new points to the leaderboard while the line to the next node grows.
void DailyChallengesUI::UpdateLadderPoints() {
    const int pending = levelMap->PointsNotYetShown();
    if (pending != std::exchange(pointsNotYetShown, pending)) ladder->Setup(progress->Ladder(), pending);
}

/// Shows the reward for returning tomorrow: a promotion if the player has won the trophy, otherwise double points.
void DailyChallengesUI::ShowNextCyclePreview() const {
    const int next = progress->Division() + 1;
    const bool isPromoted = progress->HasWonTrophy() && next <= DailyChallengeProgressLadder::kMaxDivision;
    rewardsObj->SetActive(isPromoted || !progress->HasDoubleRewards());
    rewardsDouble->SetActive(!isPromoted);
    rewardsDivision->GetObject().SetActive(isPromoted);
    if (isPromoted) rewardsDivision->SetSprite(DivisionEmblem(next));
    const std::string prefix = isPromoted ? DivisionName(next) : Loc::Get("challenge_reward_prefix");
    const char* textKey = isPromoted ? "challenge_return_tomorrow" : "challenge_reward_tomorrow";
    rewardsText->SetContent(prefix + " " + Utils::WhiteBold(Loc::Get(textKey)));

    constexpr float kEdge = 24;
    // Leave space for the button, which would otherwise cover the text.
    const float buttonWidth = finishCycleButton->IsActive() ? finishCycleButton->GetLayoutRect()->Size().x : 0;
    LayoutRect& textRect = *rewardsText->GetObject().GetLayoutRect();
    textRect.SetOffsets(textRect.OffsetMin(), {-kEdge - buttonWidth, textRect.OffsetMax().y});
}

void DailyChallengesUI::Show() {
    GameMode::Show();
    if (!progress->HasName()) return;
    if (DailyChallengeBaseNode* before = levelMap->FindNode(Menu().PreviousSelectedContext.id)) SelectNode(before);
}

void DailyChallengesUI::Hide() {
    SelectNode(nullptr);
    GameMode::Hide();
}

bool DailyChallengesUI::IsAnimating() const {
    return GameMode::IsAnimating() || BlocksInput() || sidePanels->IsFading() || pages->IsFading() ||
           divisionUp->IsAnimating();
}

/// Unlocks the next level after a win, and ends the cycle of challenges when its time is up. Waits while something is
/// loading or animating, or a dialog is open.
void DailyChallengesUI::Update() {
    if (IsHidden() || !progress->HasName()) return;
    UpdateTimer();
    UpdateLadderPoints();
    if (isCycleEnding || Menu().BlockButtons() || Menu().IsScreenCovered() || GameMode::IsAnimating() ||
        levelMap->IsUnlocking()) {
        return;
    }
    if (levelMap->HasPendingUnlock()) return levelMap->StartUnlock();
    if (const auto end = progress->GetCycleOutcome()) StartRoutine(EndCycle(*end));
}

// ---- Selection ----

void DailyChallengesUI::NodeClicked(DailyChallengeBaseNode& node) {
    const bool isOtherNode = selectedNode && selectedNode != &node;
    if (isOtherNode || !sidePanels->IsIgnoringTouches()) ToggleSelection(node);
}

void DailyChallengesUI::ToggleSelection(DailyChallengeBaseNode& node) {
    if (BlocksInput() || isCycleEnding) return;
    AudioManager::PlayClickSound();
    SelectNode(selectedNode == &node ? nullptr : &node);
    Menu().PreviousSelectedContext.SetIDs(selectedNode ? selectedNode->Id() : 0, 0);
}

void DailyChallengesUI::SelectNode(DailyChallengeBaseNode* node) {
    selectedNode = node;
    levelMap->SetSelectedNode(node);
    if (node) ShowDetails(*node);
    sidePanels->Show(node ? Details : Ladder);
}

void DailyChallengesUI::ShowDetails(const DailyChallengeBaseNode& node) const {
    const DailyChallengeCycleItem* item = progress->GetProgressById(node.Id());
    item ? levelInfo->Setup(*progress, *item) : levelInfo->SetupSpecial(*progress);
}

void DailyChallengesUI::BgClicked() {
    if (selectedNode) ToggleSelection(*selectedNode);
}

bool DailyChallengesUI::CloseTopLayer() {
    if (divisionUp->IsUp()) return divisionUp->TriggerHide(), true;
    const bool wasOpen = bool(selectedNode);
    BgClicked();
    return wasOpen;
}

// ---- Playing and claiming ----

void DailyChallengesUI::PlayClicked() {
    if (!selectedNode || isCycleEnding || Menu().BlockButtons()) return;
    const DailyChallengeCycleItem* item = progress->GetProgressById(selectedNode->Id());
    item ? PlayLevel(*item) : ClaimTrophy();
}

void DailyChallengesUI::PlayLevel(const DailyChallengeCycleItem& item) {
    if (!item.open) return;
    AudioManager::PlayClickSound();
    GameInfo& next = GameInfo::Instance();
    next.ResetGame();
    next.SetChallengeGame(item.levelId, SpecialMode::None);
    Menu().PlayPratciseClicked(false);
}

void DailyChallengesUI::ClaimTrophy() {
    if (!progress->ClaimTrophy()) return;
    AudioManager::PlayClickSound();
    Menu().RewardScreen(progress->Trophy()->id);
}

/// Called when the reward screen closes. Shows the trophy as claimed.
void DailyChallengesUI::BackFromRewardScreen() {
    isWaitingForReward = false;
    UpdateAll();
}

void DailyChallengesUI::ChooseKitClicked() {
    if (!IsAnimating()) Menu().ChooseKitWindowClicked(*FindMode(GameType::Pratcise));
}

// ---- End of a cycle ----

void DailyChallengesUI::FinishCycle() {
    if (isCycleEnding || IsAnimating() || Menu().BlockButtons()) return;
    const auto end = progress->GetCycleOutcome(progress->SecondsLeft() > 0);
    if (!end || (end->isEarlyEnd && !Menu().UseCoins(Core::DCCycleCost, true))) return;
    AudioManager::PlayClickSound();
    StartRoutine(EndCycle(*end));
}

Routine DailyChallengesUI::EndCycle(DailyChallengeProgress::CycleOutcome end) {
    isCycleEnding = true;
    SelectNode(nullptr);
    Menu().PreviousSelectedContext.Default();
    if (end.trophy && progress->ClaimTrophy()) {
        isWaitingForReward = true;
        Menu().RewardScreen(end.trophy->id);
        co_await Until([this] { return !isWaitingForReward; });
    }
    Menu().SetHeaderShown(false);
    divisionUp->Open(end.isDivisionUp ? std::optional(progress->Division()) : std::nullopt, end.doubleRewards);
    co_await Until([this] { return !divisionUp->IsUp(); });
    Menu().SetHeaderShown(true);
    if (progress->EndCycle(end) && end.isEarlyEnd) Menu().AnimateCoinCounter(-Core::DCCycleCost);
    isCycleEnding = false;
    levelMap->Setup(*progress, 0);
    UpdateAll();
    Menu().UpdateBadges();
}

}  // namespace Corvane::KeldarFootball
