// Checks that the crowd in a level can be heard, as in a match.

#include "game/match/crew/BaseCrowd.h"
#include "tests/game/training/levels/LevelWorld.h"

namespace Corvane::KeldarFootball {

namespace {

class LevelNoiseTest : public LevelWorld {};

TEST_F(LevelNoiseTest, CrowdCanBeHeardUnlessSoundsAreOff) {
    for (const bool hasSounds : {true, false}) {
        ASSERT_NO_FATAL_FAILURE(Enter(1));
        if (StoredSettings::Sounds() != hasSounds) StoredSettings::ToggleSounds(hasSounds);
        Run(1);
        const BaseCrowd* crowd = world->FindFirst<BaseCrowd>();
        ASSERT_NE(crowd, nullptr);
        EXPECT_EQ(crowd->GetObject().Get<SoundSource>()->IsPlaying(), hasSounds);
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
