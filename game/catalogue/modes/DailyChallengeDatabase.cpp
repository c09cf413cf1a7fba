#include "game/catalogue/modes/DailyChallengeDatabase.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

/// The localized title of an item. If the item has no title of its own, uses the text key `key`, in which {0} is
/// replaced with the item's id.
std::string TitleOf(const BaseCareerDefinition& item, std::string_view key) {
    if (!item.isLocalized) return ToUpper(item.title, Loc::CurrentLanguageLabel());
    return Loc::Get(item.title.empty() ? Format(key, item.id) : item.title);
}
std::string DescriptionOf(const BaseCareerDefinition& item, std::string_view key) {
    return item.isLocalized ? Loc::Get(Format(key, item.id)) : "";
}

}  // namespace

std::string DailyChallengeDefinition::LocalizedTitle() const { return TitleOf(*this, "challenge_{0}_title"); }
std::string DailyChallengeDefinition::LocalizedLongDescription() const {
    return DescriptionOf(*this, "challenge_{0}_long");
}
std::string DailyChallengeSpecialDefinition::LocalizedTitle() const {
    return TitleOf(*this, "specialchallenge_{0}_title");
}
std::string DailyChallengeSpecialDefinition::LocalizedLongDescription() const {
    return DescriptionOf(*this, "specialchallenge_{0}_long");
}

void DailyChallengeSpecialDefinition::Describe(Type<DailyChallengeSpecialDefinition>& type) {
    type.Base<BaseCareerDefinition>();
    type.Fields<&DailyChallengeSpecialDefinition::uniqueID, &DailyChallengeSpecialDefinition::matchId,
                &DailyChallengeSpecialDefinition::division, &DailyChallengeSpecialDefinition::icon,
                &DailyChallengeSpecialDefinition::modeType>();
}

void DailyChallengeDatabase::Describe(Type<DailyChallengeDatabase>& type) {
    type.Base<BaseLevelDatabase<DailyChallengeDefinition>>();
    type.Fields<&DailyChallengeDatabase::days, &DailyChallengeDatabase::specialModes>();
}

const DailyChallengeSpecialDefinition* DailyChallengeDatabase::GetSpecialModeById(int id) const {
    const auto found = std::ranges::find(specialModes, id, &DailyChallengeSpecialDefinition::id);
    return found == specialModes.end() ? nullptr : &*found;
}
const DailyChallengeSpecialDefinition* DailyChallengeDatabase::GetSpecialModeByType(SpecialMode type) const {
    const auto found = std::ranges::find(specialModes, type, &DailyChallengeSpecialDefinition::modeType);
    return found == specialModes.end() ? nullptr : &*found;
}
const DailyChallengeSpecialDefinition* DailyChallengeDatabase::SpecialModeByDivision(int division) const {
    const auto matching = SpecialModesByDivision(division);
    return matching.empty() ? nullptr : matching.front();
}
std::vector<const DailyChallengeSpecialDefinition*> DailyChallengeDatabase::SpecialModesByDivision(int division) const {
    std::vector<const DailyChallengeSpecialDefinition*> matching;
    for (const DailyChallengeSpecialDefinition& mode : specialModes) {
        if (division == -1 || mode.division == division) matching.push_back(&mode);
    }
    return matching;
}

}  // namespace Corvane::KeldarFootball
