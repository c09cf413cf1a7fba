#include "game/catalogue/modes/Cups.h"

namespace Corvane::KeldarFootball {

namespace {

struct CupRecords {
    static void Describe(Type<CupRecords>& type) { type.Field("cups", &CupRecords::cups); }
    std::vector<Cup> cups;
};

}  // namespace

void CupAchievements::Describe(Type<CupAchievements>& type) {
    type.Field("enter", &CupAchievements::enter);
    type.Field("maxStars", &CupAchievements::maxStars);
    type.Field("qualified", &CupAchievements::qualified);
    type.Field("differentTeam", &CupAchievements::differentTeam);
    type.Field("noLoss", &CupAchievements::noLoss);
    type.Field("goals", &CupAchievements::goals);
    type.Field("replay", &CupAchievements::replay);
    type.Field("winsInARow", &CupAchievements::winsInARow);
    type.Field("cleanSheet", &CupAchievements::cleanSheet);
    type.Field("shootout", &CupAchievements::shootout);
    type.Field("longMatch", &CupAchievements::longMatch);
    type.Field("manyGoals", &CupAchievements::manyGoals);
    type.Field("goalsAreMany", &CupAchievements::goalsAreMany);
}

void Cup::Describe(Type<Cup>& type) {
    type.Field("game", &Cup::game);
    type.Field("name", &Cup::name);
    type.Field("title", &Cup::title);
    type.Field("won", &Cup::won);
    type.Field("update", &Cup::update);
    type.Field("lost", &Cup::lost);
    type.Field("reminder", &Cup::reminder);
    type.Field("levels", &Cup::levels);
    type.Field("groups", &Cup::groups);
    type.Field("venues", &Cup::venues);
    type.Field("version", &Cup::version);
    type.Field("team", &Cup::team);
    type.Field("unlock", &Cup::unlock);
    type.Field("starsToQualify", &Cup::starsToQualify);
    type.Field("qualified", &Cup::qualified);
    type.Field("trophy", &Cup::trophy);
    type.Field("bracket", &Cup::bracket);
    type.Field("isGroupPlayedInRounds", &Cup::isGroupPlayedInRounds);
    type.Field("hasExtraTime", &Cup::hasExtraTime);
    type.Field("achievements", &Cup::achievements);
}

std::span<const Cup> Cup::All() {
    static const CupRecords records = Content::ReadEarly<CupRecords>("databases/cups");
    return records.cups;
}

const Cup* Cup::Find(GameType game) {
    const auto found = std::ranges::find(All(), game, &Cup::game);
    return found == All().end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
