#include "game/modes/TrainingNodes.h"

#include "game/foundation/app/GameInfo.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/DrillList.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

bool CompleteTrainingNode(const CareerDefinition& node) {
    DrillList::CompleteDrill(node.pratciseId);
    CareerProgress& progress = CareerProgress::Instance();
    if (!progress.Prepare() || !progress.GetProgressById(node.id) || !progress.AddAndCompleteNode(node.id))
        return false;
    progress.ContinueProgress(node.id);
    progress.SaveProgress();
    if (node.type == CareerNodeType::Pratcise) Leveling::Instance().AddXp();
    GameInfo::Instance().mapUpdate.careerAnim = true;
    return true;
}

}  // namespace Corvane::KeldarFootball
