#include <gtest/gtest.h>

#include "game/legacy/ai/RegionMarks.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {

struct Claimant {};

TEST(RegionMarks, EveryClaimAfterTheFirstIsRecorded) {
    Claimant a, b, c;
    RegionMarks<Claimant> marks(20);
    marks.MarkRegion(7, a);
    marks.MarkRegion(3, b);
    EXPECT_FALSE(marks.RegionsAreOvermarked());
    marks.MarkRegion(7, b);
    marks.MarkRegion(7, c);
    ASSERT_EQ(marks.OvermarkedRegions().size(), 2u);
    EXPECT_EQ(marks.OvermarkedRegions()[0], 7);
    EXPECT_EQ(marks.OvermarkedRegions()[1], 7);
    marks.Clear();
    EXPECT_FALSE(marks.RegionsAreOvermarked());
    marks.MarkRegion(7, c);
    EXPECT_FALSE(marks.RegionsAreOvermarked());
}

TEST(RegionMarks, LockedCellBelongsToOneFootballer) {
    Claimant a, b, c;
    RegionMarks<Claimant> marks(20);
    for (Claimant* who : {&a, &b, &c}) marks.MarkRegion(5, *who);
    std::vector<Claimant*> unmarked;
    marks.At(5).LockFor(a, unmarked);
    EXPECT_EQ(unmarked, (std::vector{&b, &c}));
    EXPECT_TRUE(marks.RegionIsLocked(5));
    EXPECT_FALSE(marks.RegionIsLocked(6));
    EXPECT_FALSE(marks.At(5).Mark(b));
    EXPECT_EQ(marks.At(5).MarkedCount(), 1);
    EXPECT_EQ(marks.At(5).GetMarkee(0), &a);
    marks.Clear();
    EXPECT_FALSE(marks.RegionIsLocked(5));
}

}  // namespace

}  // namespace Corvane::KeldarFootball::AI::v1
