#include "../../pitch/PitchFixture.h"
#include "game/control/elders/BrankarController.h"
#include "game/control/elders/NewBrankarController.h"

namespace Corvane::KeldarFootball::Player {

namespace {

TEST(ElderSaves, AreLikelierFromAfar) {
    const Curve curve = Curve::Linear({{0, 0}, {0.5f, 1}, {1, 2}});
    EXPECT_EQ(HitChance(3, curve), 40);
    EXPECT_EQ(HitChance(15, curve), 40);
    EXPECT_EQ(HitChance(50, curve), 40 + int(35 * 2 * 2275 / 9775.0f));
    EXPECT_EQ(HitChance(200, curve), 75) << "never more";
}

TEST(ElderSaves, OfTheSecondGenerationByPlace) {
    struct Case {
        float distance, height;
        bool misses, isMirrored;
        std::string_view save;
    };
    for (const auto& [distance, height, misses, isMirrored, save] :
         {Case{7, 2.6f, true, false, "master_catch"}, Case{7, 2.8f, true, true, "dive_catch"},
          Case{4.1f, 2.8f, false, false, "master_catch"}, Case{4.1f, 2.6f, false, true, "medium_jump_catch"},
          Case{4.1f, 1.3f, false, false, "dive_catch"}, Case{4, 4.1f, false, false, "catch_easy_jump"},
          Case{4, 4.1f, false, true, "dive_catch"}, Case{2.1f, 4, false, false, "dive_catch"},
          Case{2, 4, false, false, "easycatch"}, Case{2, 4, false, true, "dive_catch"},
          Case{2.1f, 1, false, true, "dive_catch"}, Case{2, 1, false, false, "zdvihnutie_lopty"},
          Case{2, 1, false, true, "master_catch"}}) {
        EXPECT_EQ(v2::ChooseSave({.distance = distance, .height = height, .misses = misses, .isMirrored = isMirrored}),
                  save)
            << distance << " aside, " << height << " high";
    }
}

TEST(ElderSaves, OfTheFirstGenerationByHeight) {
    for (const auto& [height, save] : {std::pair{1.34f, "pick_ground"}, std::pair{1.35f, "pick_default"},
                                       std::pair{3.9f, "pick_default"}, std::pair{4.0f, "pick_jump"}}) {
        EXPECT_EQ(v1::ChooseGather(height), save) << height;
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball::Player
