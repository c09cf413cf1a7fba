// The mini-games of the daily challenges.

#include "game/catalogue/DailyChallengeDatabase.h"
#include "game/foundation/basics/Core.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

namespace {

class ChallengeLevels final : public LevelMode {
public:
    ChallengeLevels() { type = GameType::DailyChallenge, name = "challenge", team = Core::SelectedCareerTeamIDKey; }

    const BaseCareerDefinition* Find(int id) override {
        return Database::Get<DailyChallengeDatabase>().GetLevelDataById(id);
    }
};

const Joins<LevelMode, ChallengeLevels> kChallenges;

}  // namespace

}  // namespace Corvane::KeldarFootball
