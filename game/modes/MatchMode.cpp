#include "game/modes/MatchMode.h"

#include "game/catalogue/modes/TrophyDatabase.h"

namespace Corvane::KeldarFootball {

MatchMode& MatchMode::Find(GameType type) {
    static MatchMode plain;
    MatchMode* found = Joined<MatchMode>::Find([type](const MatchMode& mode) { return mode.type == type; });
    return found ? *found : plain;
}

std::string MatchMode::Trophy() const {
    const TrophyDefinition* trophy = Database::Get<TrophyDatabase>().GetTrophyByType(type);
    return trophy ? trophy->matchModel.Address() : "";
}

}  // namespace Corvane::KeldarFootball
