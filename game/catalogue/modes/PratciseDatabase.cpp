#include "game/catalogue/modes/PratciseDatabase.h"

#include "engine/base/Format.h"
#include "game/catalogue/modes/CareerDatabase.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

std::string TextOf(std::string_view keyFormat, int id) { return Loc::Get(Format(keyFormat, id)); }

const CareerDefinition* NodeThatPlays(int pratcise) {
    return Database::Get<CareerDatabase>().GetCareerByPratcise(pratcise);
}

template <class T>
const T* FindById(const std::vector<T>& entries, int id) {
    const auto found = std::ranges::find(entries, id, &T::id);
    return found == entries.end() ? nullptr : &*found;
}

}  // namespace

void PratciseDefinition::Describe(Type<PratciseDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Field("categoryId", &PratciseDefinition::categoryId);
    type.Field("matchId", &PratciseDefinition::matchId);
    type.Field("logo", &PratciseDefinition::logo);
    type.Field("image", &PratciseDefinition::image);
    type.Field("numObjectives", &PratciseDefinition::numObjectives);
    type.Field("numAttempts", &PratciseDefinition::numAttempts);
    type.Field("rollDrag", &PratciseDefinition::rollDrag);
    type.Field("data", &PratciseDefinition::data);
}

std::string PratciseDefinition::Title() const {
    const CareerDefinition* node = NodeThatPlays(id);
    return node ? node->LocalizedTitle() : TextOf("pratcise_{0}_title", id);
}
std::string PratciseDefinition::Description() const { return TextOf("pratcise_{0}_desc", id); }
std::string PratciseDefinition::DescriptionLong() const {
    const CareerDefinition* node = NodeThatPlays(id);
    return node ? node->LocalizedLongDescription() : TextOf("pratcise_{0}_desclong", id);
}
std::string PratciseDefinition::DescriptionLongSwipe() const {
    const CareerDefinition* node = NodeThatPlays(id);
    return node ? node->LocalizedLongDescriptionSwipe() : TextOf("pratcise_{0}_desclong_swipe", id);
}

void PratciseMatchDefinition::Describe(Type<PratciseMatchDefinition>& type) {
    type.Field("id", &PratciseMatchDefinition::id);
    type.Field("startTime", &PratciseMatchDefinition::startTime);
    type.Field("gameTimeMult", &PratciseMatchDefinition::gameTimeMult);
    type.Field("homeScore", &PratciseMatchDefinition::homeScore);
    type.Field("awayScore", &PratciseMatchDefinition::awayScore);
    type.Field("homeTeam", &PratciseMatchDefinition::homeTeam);
    type.Field("awayTeam", &PratciseMatchDefinition::awayTeam);
    type.Field("awayTeamAlt", &PratciseMatchDefinition::awayTeamAlt);
}

void PratciseRewardDefinition::Describe(Type<PratciseRewardDefinition>& type) {
    type.Field("id", &PratciseRewardDefinition::id);
    type.Field("position", &PratciseRewardDefinition::position);
    type.Field("logoLocked", &PratciseRewardDefinition::logoLocked);
    type.Field("logoUnlocked", &PratciseRewardDefinition::logoUnlocked);
    type.Field("logoDone", &PratciseRewardDefinition::logoDone);
    type.Field("image", &PratciseRewardDefinition::image);
}

std::string PratciseRewardDefinition::Title() const { return TextOf("pratcise_reward_{0}_title", id); }
std::string PratciseRewardDefinition::Description() const { return TextOf("pratcise_reward_{0}_desc", id); }
std::string PratciseRewardDefinition::DescriptionLong() const { return TextOf("pratcise_reward_{0}_desclong", id); }

void PratciseDatabase::Describe(Type<PratciseDatabase>& type) {
    type.Field("pratcises", &PratciseDatabase::pratcises);
    type.Field("pratciseMatches", &PratciseDatabase::pratciseMatches);
    type.Field("pratciseRewards", &PratciseDatabase::pratciseRewards);
}

const PratciseDefinition* PratciseDatabase::GetPratciseById(int id) const { return FindById(pratcises, id); }
const PratciseMatchDefinition* PratciseDatabase::GetPratciseMatchById(int id) const {
    return FindById(pratciseMatches, id);
}

std::vector<const PratciseDefinition*> PratciseDatabase::GetPratcisesByCategory(int categoryId) const {
    std::vector<const PratciseDefinition*> found;
    for (const PratciseDefinition& pratcise : pratcises) {
        if (pratcise.categoryId == categoryId) found.push_back(&pratcise);
    }
    return found;
}

}  // namespace Corvane::KeldarFootball
