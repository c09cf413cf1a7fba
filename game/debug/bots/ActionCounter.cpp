#include "game/debug/bots/ActionCounter.h"

#include "engine/base/Format.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

void ActionCounter::UpdateQuest(int questId, int, int, float distance) {
    passes += questId == Core::QuestPasses;
    tackles += questId == Core::QuestTackles;
    slides += questId == Core::QuestSlides;
    tricks += questId == Core::QuestTricks;
    if (questId == Core::QuestDistance) metres += distance;
}

std::string ActionCounter::Summary() const {
    return Format("passes={0} tackles={1} slides={2} tricks={3} metres={4:0}", passes, tackles, slides, tricks, metres);
}

}  // namespace Corvane::KeldarFootball
