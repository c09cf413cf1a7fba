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
    type.Fields<&PratciseDefinition::categoryId, &PratciseDefinition::matchId, &PratciseDefinition::logo,
                &PratciseDefinition::image, &PratciseDefinition::numObjectives, &PratciseDefinition::numAttempts,
                &PratciseDefinition::rollDrag, &PratciseDefinition::data>();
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
    type.Fields<&PratciseMatchDefinition::id, &PratciseMatchDefinition::startTime,
                &PratciseMatchDefinition::gameTimeMult, &PratciseMatchDefinition::homeScore,
                &PratciseMatchDefinition::awayScore, &PratciseMatchDefinition::homeTeam,
                &PratciseMatchDefinition::awayTeam, &PratciseMatchDefinition::awayTeamAlt>();
}

void PratciseRewardDefinition::Describe(Type<PratciseRewardDefinition>& type) {
    type.Fields<&PratciseRewardDefinition::id, &PratciseRewardDefinition::position,
                &PratciseRewardDefinition::logoLocked, &PratciseRewardDefinition::logoUnlocked,
                &PratciseRewardDefinition::logoDone, &PratciseRewardDefinition::image>();
}

std::string PratciseRewardDefinition::Title() const { return TextOf("pratcise_reward_{0}_title", id); }
std::string PratciseRewardDefinition::Description() const { return TextOf("pratcise_reward_{0}_desc", id); }
std::string PratciseRewardDefinition::DescriptionLong() const { return TextOf("pratcise_reward_{0}_desclong", id); }

void PratciseDatabase::Describe(Type<PratciseDatabase>& type) {
    type.Fields<&PratciseDatabase::pratcises, &PratciseDatabase::pratciseMatches, &PratciseDatabase::pratciseRewards>();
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
