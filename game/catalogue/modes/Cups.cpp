#include "game/catalogue/modes/Cups.h"

namespace Corvane::KeldarFootball {

namespace {

struct CupRecords {
    static void Describe(Type<CupRecords>& type) { type.Fields<&CupRecords::cups>(); }
    std::vector<Cup> cups;
};

}  // namespace

void CupAchievementIds::Describe(Type<CupAchievementIds>& type) {
    type.Fields<&CupAchievementIds::enter, &CupAchievementIds::maxStars, &CupAchievementIds::qualified,
                &CupAchievementIds::differentTeam, &CupAchievementIds::noLoss, &CupAchievementIds::goals,
                &CupAchievementIds::replay, &CupAchievementIds::winsInARow, &CupAchievementIds::cleanSheet,
                &CupAchievementIds::shootout, &CupAchievementIds::longMatch, &CupAchievementIds::manyGoals,
                &CupAchievementIds::manyGoalsThreshold>();
}

void Cup::Describe(Type<Cup>& type) {
    type.Fields<&Cup::gameType, &Cup::name, &Cup::titleTextKey, &Cup::wonTextKey, &Cup::resetTextKey, &Cup::lostTextKey,
                &Cup::reminderTextKey, &Cup::levelDatabase, &Cup::groupDatabase, &Cup::venues, &Cup::version,
                &Cup::teamIdSaveKey, &Cup::newlyUnlockedSaveKey, &Cup::starsToQualify, &Cup::qualifiedResultType,
                &Cup::trophyResultType, &Cup::bracket, &Cup::isGroupPlayedInRounds, &Cup::hasExtraTime,
                &Cup::achievements>();
}

const std::vector<CupDefinition>& Cup::Nodes() const { return Database::Get<CupDatabase>(levelDatabase).AllLevels(); }
const CupDefinition* Cup::FindNode(int id) const {
    return Database::Get<CupDatabase>(levelDatabase).GetLevelDataById(id);
}
const DefaultTeamGroups& Cup::Groups() const { return Database::Get<DefaultTeamGroups>(groupDatabase); }

std::span<const Cup> Cup::All() {
    static const CupRecords records = Content::ReadRequired<CupRecords>("databases/cups");
    return records.cups;
}

const Cup* Cup::Find(GameType game) {
    const auto found = std::ranges::find(All(), game, &Cup::gameType);
    return found == All().end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
