// Checks that the screen shows what it should after many pictures. Each is drawn after the one before, as players see
// them: the chip may be left in a state that harms the next one, and where nothing changes, nothing is drawn again.

#include <fstream>
#include <iterator>

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/base/Joins.h"
#include "engine/content/Picture.h"
#include "engine/draw/Renderer.h"

using namespace Corvane::Engine;

extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }  // graphics drivers keep memory to the end

namespace {

constexpr int kWidth = 640, kHeight = 296;
constexpr double kSeconds = 1.5, kSeen = 0.3;  // that a run lasts, and of these the last ones, with all their pictures

/// Has every picture drawn, and keeps what stands on the screen in the end.
class Viewer final : public Attendant {
public:
    void Begin(World& world) override {
        world.On(Phase::Draw, [&world] {
            if (world.clock.RealTime() > kSeconds - kSeen) Renderer::Find()->DrawFrame();
        });
        world.quitting.Subscribe(this, [this] {
            Renderer::Find()->DrawFrame();
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
            glReadPixels(0, 0, kWidth, kHeight, GL_RGBA, GL_UNSIGNED_BYTE, screen.pixels.data());
        });
    }
    Picture screen{kWidth, kHeight};  // its rows run up
};

/// The last picture of a run, the only one that is drawn.
std::shared_ptr<Picture> LastPictureOf(const std::string& scene) {
    AppOptions options;
    options.isHeadless = true;
    options.scene = scene;
    options.seconds = kSeconds;
    options.seed = 1;
    options.size = {kWidth, kHeight};
    options.data = std::filesystem::path(testing::TempDir()) / "seen";
    options.picture = std::filesystem::path(testing::TempDir()) / "seen.png";
    std::filesystem::remove_all(options.data);
    if (RunApp(options, "Test") != 0) return nullptr;
    std::ifstream file(options.picture, std::ios::binary);
    return Picture::Decode(std::string(std::istreambuf_iterator<char>(file), {}));
}

constexpr int kArea = 8;

/// The colour of an area. Edges may be smoothed in one way or another: it stays the same.
Vec3 MeanOf(const Picture& picture, int left, int top) {
    Vec3 sum(0);
    for (int i = 0; i < kArea * kArea; ++i) {
        const Color color = picture.At(left + i % kArea, top + i / kArea);
        sum += Vec3(color.r, color.g, color.b);
    }
    return sum / float(kArea * kArea);
}

class EverySight : public testing::TestWithParam<const char*> {};

TEST_P(EverySight, LooksTheSameHoweverManyPicturesCameBefore) {
    const auto alone = LastPictureOf(GetParam());
    if (!alone) GTEST_SKIP() << "nothing to draw with";
    const Joins<Attendant, Viewer> viewer;
    ASSERT_TRUE(LastPictureOf(GetParam()));
    int others = 0;
    for (int y = 0; y < kHeight; y += kArea) {
        for (int x = 0; x < kWidth; x += kArea) {
            const Vec3 wanted = MeanOf(*alone, x, y), seen = MeanOf(viewer->screen, x, kHeight - kArea - y);
            others += glm::distance(wanted, seen) > 0.1f;
        }
    }
    EXPECT_EQ(others, 0) << "areas of " << kWidth / kArea * (kHeight / kArea);
}

INSTANTIATE_TEST_SUITE_P(Of, EverySight,
                         testing::Values("menu", "menu/quick-match", "menu/career", "menu/copa", "level/2"));

}  // namespace
