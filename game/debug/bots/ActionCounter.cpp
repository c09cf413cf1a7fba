#include "game/debug/bots/ActionCounter.h"

#include "engine/base/Format.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

void ActionCounter::UpdateQuest(int id, int, int, float value) {
    passes += id == Core::QuestPasses;
    tackles += id == Core::QuestTackles;
    slides += id == Core::QuestSlides;
    tricks += id == Core::QuestTricks;
    if (id == Core::QuestDistance) metres += value;
}

std::string ActionCounter::Summary() const {
    return Format("passes={0} tackles={1} slides={2} tricks={3} metres={4:0}", passes, tackles, slides, tricks, metres);
}

}  // namespace Corvane::KeldarFootball
