#include <cmath>

#include <gtest/gtest.h>

// C libraries differ in the last digit of each of these results.
TEST(Rounding, IsTheSameWithEveryLibrary) {
    const struct {
        float (*function)(float);
        float of, result;
    } cases[] = {{sinf, -6.02f, 0.260157496f},  {cosf, 0.85f, 0.659983099f},  {tanf, 0.71f, 0.859528601f},
                 {asinf, -0.8f, -0.927295268f}, {acosf, -0.65f, 2.27838063f}, {atanf, -2.51f, -1.19166458f}};
    for (const auto& each : cases) {
        const volatile float of = each.of;  // volatile, or the compiler would evaluate the call
        EXPECT_EQ(each.function(of), each.result);
    }
}
