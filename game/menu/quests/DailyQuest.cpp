#include "game/menu/quests/DailyQuest.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/Cups.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/ScaleFadeAnimation.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<DailyQuest> kDailyQuest;

constexpr int kMetresPerKilometre = 1000;
/// The background of a claimed quest is shorter by this length, because it no longer needs room for the claim button.
constexpr float kClaimedMargin = 108;

// The title of a cup, or an empty string if the index from the save file is out of range.
std::string CupTitle(int index) {
    return index >= 0 && index < int(Cup::All().size()) ? Loc::Get(Cup::All()[size_t(index)].titleTextKey) : "";
}
std::string WeatherName(int kind) {
    static constexpr std::array kKeys{"label_sunny", "label_rainy", "label_snowy"};
    return kind >= 1 && kind <= int(kKeys.size()) ? Loc::Get(kKeys[size_t(kind - 1)]) : "";
}
std::string TeamName(int id) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(id);
    return team ? team->Name() : "";
}
std::string StadiumName(int stadium) {
    return stadium == 1 ? Loc::TranslateName("Rio") : stadium == 2 ? Loc::TranslateName("London") : "";
}

/// The number in a quest's description, such as 3 in "Run 3 km with the ball".
int TargetOf(const DailyQuestProgressItem& quest) {
    return quest.id == Core::QuestSingleMatchGoals ? quest.variableOne
           : quest.id == Core::QuestDistance       ? quest.maxProgress / kMetresPerKilometre
                                                   : quest.maxProgress;
}

/// The values for the placeholders in a quest's description.
std::array<std::string, 3> PlaceholderValues(const DailyQuestProgressItem& quest) {
    const std::string target = std::to_string(TargetOf(quest));
    switch (quest.id) {
        case Core::QuestMaxNode:
            return {target, CupTitle(quest.variableOne), "3"};
        case Core::QuestQuickMatchGoals:
            return {target, Loc::Get("menu_quickmatch")};
        case Core::QuestQuickMatchGame:
            return {WeatherName(quest.variableOne), StadiumName(quest.variableTwo)};
        case Core::QuestEditPlayers:
            return {target, TeamName(quest.variableOne)};
        case Core::QuestSingleMatchGoals:
            return {target, CupTitle(quest.variableTwo)};
        default:
            return {target};
    }
}

}  // namespace

void DailyQuest::Describe(Type<DailyQuest>& type) {
    type.Fields<&DailyQuest::background, &DailyQuest::icon, &DailyQuest::title, &DailyQuest::description,
                &DailyQuest::progressGroup>();
    type.Field("progress", &DailyQuest::progressText);
    type.Field("fill", &DailyQuest::progressFill);
    type.Fields<&DailyQuest::rewardPlate>();
    type.Field("claim", &DailyQuest::claimButton);
    type.Field("coins", &DailyQuest::rewardTexts);
    type.Fields<&DailyQuest::checkMark>();
    type.Action("ClaimDailyQuest", &DailyQuest::ClaimDailyQuest);
}

// ---- Texts ----

std::string DailyQuest::DescriptionOf(const DailyQuestProgressItem& quest) {
    static constexpr std::string_view kHighlight = "<color=#00EC66>{0}</color>";
    std::array<std::string, 3> values = PlaceholderValues(quest);
    for (std::string& value : values) value = Format(kHighlight, value);
    const auto* definition = Database::Get<DailyQuestsDatabase>().GetQuestDefinition(quest.id);
    return definition ? Format(definition->LocalizedDescription(TargetOf(quest)), values[0], values[1], values[2]) : "";
}

std::string DailyQuest::ProgressTextOf(const DailyQuestProgressItem& quest) {
    if (quest.id != Core::QuestDistance) return Format("{0} / {1}", quest.currentProgress, quest.maxProgress);
    const int target = quest.maxProgress / kMetresPerKilometre,
              tenths = quest.currentProgress / (kMetresPerKilometre / 10);
    const int decimals = tenths == 0 || tenths == target * 10 ? 0 : 1;
    return Format(Loc::Get("quest_distance"), FormatNumber(tenths / 10.0, decimals), target);
}

// ---- Card ----

void DailyQuest::UpdateQuest() {
    StopAllRoutines();
    isAnimating = false;
    GetObject().SetLocalScale(Vec3(1));
    GetObject().Get<Group>()->alpha = 1;
    const DailyQuestProgressItem* quest = DailyQuestsProgress::Instance().Quests().Find(difficulty);
    const auto* definition = quest ? Database::Get<DailyQuestsDatabase>().GetQuestDefinition(quest->id) : nullptr;
    GetObject().SetActive(definition != nullptr);
    if (!definition) return;
    icon->SetSprite(definition->icon);
    title->SetContent(definition->Title());
    description->SetContent(DescriptionOf(*quest));
    progressText->SetContent(ProgressTextOf(*quest));
    progressFill->visibleFraction = float(quest->currentProgress) / float(std::max(quest->maxProgress, 1));
    const std::string coins = std::to_string(DailyQuestsProgress::CoinsFor(*quest));
    for (const Ref<Text>& text : rewardTexts) text->SetContent(coins);
    claimButton->SetInteractable(true);
    claimButton->GetObject().SetActive(quest->IsClaimable());
    rewardPlate->SetActive(!quest->IsClaimable());
    progressGroup->SetActive(!quest->claimed);
    progressGroup->Get<Group>()->alpha = 1;
    checkMark->SetActive(quest->claimed);
    SetBackgroundMargin(quest->claimed ? kClaimedMargin : 0);
}

void DailyQuest::SetBackgroundMargin(float margin) { background->GetLayoutRect()->SetOffsets({0, margin}, Vec2(0)); }

void DailyQuest::PlayClaimedAnimation() {
    claimButton->SetInteractable(false);
    StartRoutine(AnimateCheckMark());
}

Routine DailyQuest::AnimateCheckMark() {
    constexpr float kFadeTime = 0.17f, kMarkTime = 0.6f;  // the check mark's animation lasts longer
    isAnimating = true;
    StartRoutine(PlayScaleFadeAnimation(progressGroup, {.alphaRange = {1, 0}, .duration = kFadeTime}));
    for (float progress = 0; progress < 1;) {
        co_await NextFrame();
        progress = Clamp01(progress + DeltaTime() / kFadeTime);
        SetBackgroundMargin(progress * kClaimedMargin);
    }
    progressGroup->SetActive(false);
    checkMark->SetActive(true);
    checkMarkAnimator->SetTrigger("buy");
    co_await Seconds(kMarkTime);
    isAnimating = false;
}

Routine DailyQuest::PlayNewQuestAnimation() {
    constexpr float kHalfTime = 0.15f, kSmallScale = 0.92f;
    const Ref<Object> card(&GetObject());
    co_await PlayScaleFadeAnimation(card,
                                    {.scaleRange = {1, kSmallScale}, .alphaRange = {1, 0}, .duration = kHalfTime});
    UpdateQuest();
    co_await PlayScaleFadeAnimation(card,
                                    {.scaleRange = {kSmallScale, 1}, .alphaRange = {0, 1}, .duration = kHalfTime});
}

}  // namespace Corvane::KeldarFootball
