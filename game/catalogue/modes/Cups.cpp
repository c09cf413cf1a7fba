#include "game/catalogue/modes/Cups.h"

namespace Corvane::KeldarFootball {

namespace {

struct CupRecords {
    static void Describe(Type<CupRecords>& type) { type.Fields<&CupRecords::cups>(); }
    std::vector<Cup> cups;
};

}  // namespace

void CupAchievements::Describe(Type<CupAchievements>& type) {
    type.Fields<&CupAchievements::enter, &CupAchievements::maxStars, &CupAchievements::qualified,
                &CupAchievements::differentTeam, &CupAchievements::noLoss, &CupAchievements::goals,
                &CupAchievements::replay, &CupAchievements::winsInARow, &CupAchievements::cleanSheet,
                &CupAchievements::shootout, &CupAchievements::longMatch, &CupAchievements::manyGoals,
                &CupAchievements::manyGoalsThreshold>();
}

void Cup::Describe(Type<Cup>& type) {
    type.Fields<&Cup::game, &Cup::name, &Cup::title, &Cup::wonTextKey, &Cup::resetTextKey, &Cup::lostTextKey,
                &Cup::reminderTextKey, &Cup::levelDatabase, &Cup::groupDatabase, &Cup::venues, &Cup::version,
                &Cup::teamKey, &Cup::unlockKey, &Cup::starsToQualify, &Cup::qualifiedResultType, &Cup::trophyResultType,
                &Cup::bracket, &Cup::isGroupPlayedInRounds, &Cup::hasExtraTime, &Cup::achievements>();
}

const std::vector<CupDefinition>& Cup::Nodes() const { return Database::Get<CupDatabase>(levelDatabase).AllLevels(); }
const CupDefinition* Cup::FindNode(int id) const {
    return Database::Get<CupDatabase>(levelDatabase).GetLevelDataById(id);
}
const DefaultTeamGroups& Cup::Groups() const { return Database::Get<DefaultTeamGroups>(groupDatabase); }

std::span<const Cup> Cup::All() {
    static const CupRecords records = Content::ReadStaticData<CupRecords>("databases/cups");
    return records.cups;
}

const Cup* Cup::Find(GameType game) {
    const auto found = std::ranges::find(All(), game, &Cup::game);
    return found == All().end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
