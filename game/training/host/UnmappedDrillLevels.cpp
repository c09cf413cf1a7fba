// Levels for the drills that aren't on the training map.

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/modes/DrillList.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

namespace {

/// Provides levels for drills that aren't on the training map. A win only marks the drill as completed.
class UnmappedDrillLevels final : public LevelMode {
public:
    UnmappedDrillLevels() { gameType = GameType::Pratcise; }

    const BaseCareerDefinition* FindLevel(int id) override {
        const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(id);
        const bool isMiniGame = drill && drill->categoryId < 0;  // mini-games are played as challenges with ranks
        const bool isUnmapped = drill && !isMiniGame && !Database::Get<CareerDatabase>().GetCareerByPratcise(id) &&
                                !Database::Get<CareerDatabase>().GetLevelDataById(id);
        if (!isUnmapped) return nullptr;
        level.id = level.pratciseId = id;
        return &level;
    }
    std::string HelpText(const BaseCareerDefinition&, bool isSwipe) override {
        const PratciseDefinition& drill = *Database::Get<PratciseDatabase>().GetPratciseById(level.pratciseId);
        return isSwipe ? drill.DescriptionLongSwipe() : drill.DescriptionLong();
    }
    bool SaveResult(LevelOutcome& outcome) override {
        DrillList::CompleteDrill(outcome.level->pratciseId);
        return false;
    }

private:
    BaseCareerDefinition level;
};

const Registration<LevelMode, UnmappedDrillLevels> kUnmappedDrillLevels;

}  // namespace

}  // namespace Corvane::KeldarFootball
