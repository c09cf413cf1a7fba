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
    type.Field("colorType", &TrophyColorDefinition::colorType);
    type.Field("bgSprite", &TrophyColorDefinition::bgSprite);
    type.Field("gradientSprite", &TrophyColorDefinition::gradientSprite);
    type.Field("titleBgColor", &TrophyColorDefinition::titleBgColor);
    type.Field("titleColor", &TrophyColorDefinition::titleColor);
}

void TrophyDefinition::Describe(Type<TrophyDefinition>& type) {
    type.Field("id", &TrophyDefinition::id);
    type.Field("trophyName", &TrophyDefinition::trophyName);
    type.Field("trophyColor", &TrophyDefinition::trophyColor);
    type.Field("careerId", &TrophyDefinition::careerId);
    type.Field("achievementId", &TrophyDefinition::achievementId);
    type.Field("type", &TrophyDefinition::type);
    type.Field("cardTemplate", &TrophyDefinition::cardTemplate);
    type.Field("matchModel", &TrophyDefinition::matchModel);
    type.Field("trophyHolderLocalPos", &TrophyDefinition::trophyHolderLocalPos);
    type.Field("trophyLockedSprite", &TrophyDefinition::trophyLockedSprite);
    type.Field("trophyUnlockedSprite", &TrophyDefinition::trophyUnlockedSprite);
    type.Field("hidden", &TrophyDefinition::hidden);
}

void TrophyDatabase::Describe(Type<TrophyDatabase>& type) {
    type.Field("trophyColors", &TrophyDatabase::trophyColors);
    type.Field("trophies", &TrophyDatabase::trophies);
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
