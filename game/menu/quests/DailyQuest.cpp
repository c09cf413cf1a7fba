#include "game/menu/quests/DailyQuest.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/Cups.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/Grow.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<DailyQuest> kDailyQuest;

constexpr int kKilometre = 1000;

// Stored numbers may be out of range.
std::string CupAt(int place) {
    return place >= 0 && place < int(Cup::All().size()) ? Loc::Get(Cup::All()[size_t(place)].title) : "";
}
std::string Weather(int kind) {
    static constexpr std::array kKeys{"label_sunny", "label_rainy", "label_snowy"};
    return kind >= 1 && kind <= int(kKeys.size()) ? Loc::Get(kKeys[size_t(kind - 1)]) : "";
}
std::string TeamName(int id) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(id);
    return team ? team->Name() : "";
}
std::string Place(int stadium) { return stadium == 1 ? Loc::Name("Rio") : stadium == 2 ? Loc::Name("London") : ""; }

/// The values for the placeholders in a description.
std::array<std::string, 3> WordsOf(const DailyQuestProgressItem& quest) {
    const std::string target = std::to_string(quest.maxProgress);
    switch (quest.id) {
        case Core::QuestMaxNode:
            return {target, CupAt(quest.variableOne), "3"};
        case Core::QuestQuickMatchGoals:
            return {target, Loc::Get("menu_quickmatch")};
        case Core::QuestQuickMatchGame:
            return {Weather(quest.variableOne), Place(quest.variableTwo)};
        case Core::QuestEditPlayers:
            return {target, TeamName(quest.variableOne)};
        case Core::QuestSingleMatchGoals:
            return {std::to_string(quest.variableOne), CupAt(quest.variableTwo)};
        case Core::QuestDistance:
            return {std::to_string(quest.maxProgress / kKilometre)};
        default:
            return {target};
    }
}

}  // namespace

void DailyQuest::Describe(Type<DailyQuest>& type) {
    type.Fields<&DailyQuest::icon, &DailyQuest::title, &DailyQuest::description, &DailyQuest::open>();
    type.Field("progress", &DailyQuest::progressText);
    type.Field("fill", &DailyQuest::progressFill);
    type.Fields<&DailyQuest::plate>();
    type.Field("claim", &DailyQuest::claimButton);
    type.Field("coins", &DailyQuest::rewardTexts);
    type.Fields<&DailyQuest::done>();
    type.Action("ClaimDailyQuest", &DailyQuest::ClaimDailyQuest);
}

// ---- Texts ----

std::string DailyQuest::DescriptionOf(const DailyQuestProgressItem& quest) {
    static constexpr std::string_view kHighlight = "<color=#00EC66>{0}</color>";
    std::array<std::string, 3> words = WordsOf(quest);
    for (std::string& word : words) word = Format(kHighlight, word);
    const auto* definition = Database::Get<DailyQuestsDatabase>().GetQuestDefinition(quest.id);
    return definition ? Format(definition->LocalizedDescription(), words[0], words[1], words[2]) : "";
}

std::string DailyQuest::ProgressOf(const DailyQuestProgressItem& quest) {
    if (quest.id != Core::QuestDistance) return Format("{0} / {1}", quest.currentProgress, quest.maxProgress);
    const int target = quest.maxProgress / kKilometre, tenths = quest.currentProgress / (kKilometre / 10);
    const std::string_view digits = tenths == 0 || tenths == target * 10 ? "{0:0}" : "{0:0.0}";
    return Format(Loc::Get("quest_distance"), Format(digits, float(tenths) / 10), target);
}

// ---- Card ----

void DailyQuest::UpdateQuest() {
    StopRoutines();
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
    progressText->SetContent(ProgressOf(*quest));
    progressFill->amount = float(quest->currentProgress) / float(std::max(quest->maxProgress, 1));
    const std::string coins = std::to_string(DailyQuestsProgress::CoinsFor(*quest));
    for (const Ref<Text>& text : rewardTexts) text->SetContent(coins);
    claimButton->SetInteractable(true);
    claimButton->GetObject().SetActive(quest->IsClaimable());
    plate->SetActive(!quest->IsClaimable());
    open->SetActive(!quest->claimed);
    open->Get<Group>()->alpha = 1;
    done->SetActive(quest->claimed);
}

void DailyQuest::ShowClaimed() {
    claimButton->SetInteractable(false);
    StartRoutine(SwapForMark());
}

Routine DailyQuest::SwapForMark() {
    constexpr float kFade = 0.17f, kMark = 0.6f;  // the mark's animation lasts longer
    isAnimating = true;
    co_await Grow(open, {.alpha = {1, 0}, .seconds = kFade});
    open->SetActive(false);
    done->SetActive(true);
    doneMark->SetTrigger("buy");
    co_await Seconds(kMark);
    isAnimating = false;
}

Routine DailyQuest::ReplaceQuest() {
    constexpr float kHalf = 0.15f, kSmall = 0.92f;
    const Ref<Object> card(&GetObject());
    co_await Grow(card, {.scale = {1, kSmall}, .alpha = {1, 0}, .seconds = kHalf});
    UpdateQuest();
    co_await Grow(card, {.scale = {kSmall, 1}, .alpha = {0, 1}, .seconds = kHalf});
}

}  // namespace Corvane::KeldarFootball
