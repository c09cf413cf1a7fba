#include "game/catalogue/modes/TrophyDatabase.h"

namespace Corvane::KeldarFootball {

namespace {

template <class T, class Fits>
const T* FindWhere(const std::vector<T>& entries, Fits&& fits) {
    const auto found = std::ranges::find_if(entries, fits);
    return found == entries.end() ? nullptr : &*found;
}

}  // namespace

void TrophyColorDefinition::Describe(Type<TrophyColorDefinition>& type) {
    type.Fields<&TrophyColorDefinition::colorType, &TrophyColorDefinition::bgSprite,
                &TrophyColorDefinition::gradientSprite, &TrophyColorDefinition::titleBgColor,
                &TrophyColorDefinition::titleColor>();
}

void TrophyDefinition::Describe(Type<TrophyDefinition>& type) {
    type.Fields<&TrophyDefinition::id, &TrophyDefinition::trophyName, &TrophyDefinition::trophyColor,
                &TrophyDefinition::careerId, &TrophyDefinition::achievementId, &TrophyDefinition::type,
                &TrophyDefinition::cardTemplate, &TrophyDefinition::matchModel, &TrophyDefinition::trophyHolderLocalPos,
                &TrophyDefinition::trophyLockedSprite, &TrophyDefinition::trophyUnlockedSprite,
                &TrophyDefinition::hidden>();
}

void TrophyDatabase::Describe(Type<TrophyDatabase>& type) {
    type.Fields<&TrophyDatabase::trophyColors, &TrophyDatabase::trophies>();
}

int TrophyDatabase::Size() const { return int(std::ranges::count(trophies, false, &TrophyDefinition::hidden)); }

const TrophyDefinition* TrophyDatabase::GetTrophyById(int id) const {
    return FindWhere(trophies, [id](const TrophyDefinition& trophy) { return trophy.id == id; });
}

const TrophyDefinition* TrophyDatabase::GetTrophyByType(GameType type) const {
    return FindWhere(trophies, [type](const TrophyDefinition& trophy) { return trophy.type == type; });
}

const TrophyDefinition* TrophyDatabase::GetTrophyByCareerId(int careerId) const {
    return FindWhere(trophies, [careerId](const TrophyDefinition& trophy) { return trophy.careerId == careerId; });
}

const TrophyDefinition* TrophyDatabase::GetTrophyByChallengeDivision(int division) const {
    return GetTrophyByCareerId(division + DivisionStartId);
}

const TrophyColorDefinition* TrophyDatabase::GetTrophyColorByType(TrophyColor type) const {
    return FindWhere(trophyColors, [type](const TrophyColorDefinition& color) { return color.colorType == type; });
}

}  // namespace Corvane::KeldarFootball
