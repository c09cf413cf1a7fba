#include "game/catalogue/modes/DailyQuestsDatabase.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void DailyQuestDefinition::Describe(Type<DailyQuestDefinition>& type) {
    type.Fields<&DailyQuestDefinition::id, &DailyQuestDefinition::forcedDifficulty, &DailyQuestDefinition::values,
                &DailyQuestDefinition::icon, &DailyQuestDefinition::active>();
}

void DailyQuestRewardDefinition::Describe(Type<DailyQuestRewardDefinition>& type) {
    type.Fields<&DailyQuestRewardDefinition::id, &DailyQuestRewardDefinition::type, &DailyQuestRewardDefinition::quests,
                &DailyQuestRewardDefinition::kitId>();
}

void DailyQuestsDatabase::Describe(Type<DailyQuestsDatabase>& type) {
    type.Fields<&DailyQuestsDatabase::rewards, &DailyQuestsDatabase::quests>();
}

std::string DailyQuestDefinition::Title() const { return Loc::Get(Format("quest_{0}_title", id)); }
std::string DailyQuestDefinition::LocalizedDescription(int count) const {
    return Loc::GetPlural(Format("quest_{0}_desc", id), count);
}

int DailyQuestDefinition::Target(int difficulty) const {
    const size_t index = forcedDifficulty > 0 ? 0 : size_t(difficulty);
    return index < values.size() ? values[index] : 0;
}

const DailyQuestDefinition* DailyQuestsDatabase::GetQuestDefinition(int id) const {
    const auto found = std::ranges::find(quests, id, &DailyQuestDefinition::id);
    return found == quests.end() ? nullptr : &*found;
}

const DailyQuestDefinition* DailyQuestsDatabase::GetRandomQuest(int difficulty, const std::vector<int>& known) const {
    std::vector<const DailyQuestDefinition*> unseen, fitting;
    for (const DailyQuestDefinition& quest : quests) {
        if (!quest.Fits(difficulty)) continue;
        fitting.push_back(&quest);
        if (std::ranges::count(known, quest.id) == 0) unseen.push_back(&quest);
    }
    const auto& choice = unseen.empty() ? fitting : unseen;
    return choice.empty() ? nullptr : choice[size_t(World::Get().random.Range(0, int(choice.size())))];
}

}  // namespace Corvane::KeldarFootball
