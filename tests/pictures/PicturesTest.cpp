// Checks that the screen is still correct after many frames. As for players, each frame follows others: the GPU may
// keep a state that damages the next one, and unchanged parts aren't drawn again.

#include <fstream>
#include <iterator>

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/base/Registration.h"
#include "engine/content/Picture.h"
#include "engine/draw/Renderer.h"

using namespace Corvane::Engine;

// Graphics drivers keep memory until the end.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

namespace {

constexpr int kWidth = 640, kHeight = 296;
constexpr double kSeconds = 1.5;       // the length of a run
constexpr double kDrawnSeconds = 0.3;  // the length of its end, where all frames are drawn

/// Draws every frame at the end of a run, and keeps the final screen.
class Viewer final : public AppExtension {
public:
    void OnRunStart(World& world) override {
        world.AddCallback(Phase::Draw, [&world] {
            if (world.clock.RealTime() > kSeconds - kDrawnSeconds) Renderer::Current()->DrawFrame();
        });
        world.quitting.Subscribe(this, [this] {
            Renderer::Current()->DrawFrame();
            glBindFramebuffer(GL_FRAMEBUFFER, 0);
            glReadPixels(0, 0, kWidth, kHeight, GL_RGBA, GL_UNSIGNED_BYTE, screen.pixels.data());
        });
    }
    Picture screen{kWidth, kHeight};  // bottom row first
};

/// The last frame of a run. No other frame is drawn.
std::shared_ptr<Picture> LastFrameOf(const std::string& scene) {
    AppOptions options;
    options.isHeadless = true;
    options.sceneName = scene;
    options.quitAfterSeconds = kSeconds;
    options.randomSeed = 1;
    options.windowSize = {kWidth, kHeight};
    options.dataFolder = std::filesystem::path(testing::TempDir()) / "seen";
    options.screenshotFile = std::filesystem::path(testing::TempDir()) / "seen.png";
    std::filesystem::remove_all(options.dataFolder);
    if (RunApp(options, "Test") != 0) return nullptr;
    std::ifstream file(options.screenshotFile, std::ios::binary);
    return Picture::Decode(std::string(std::istreambuf_iterator<char>(file), {}));
}

constexpr int kArea = 8;

/// The mean colour of an area. It doesn't depend on how edges are smoothed.
Vec3 MeanOf(const Picture& picture, int left, int top) {
    Vec3 sum(0);
    for (int i = 0; i < kArea * kArea; ++i) {
        const Color color = picture.GetPixel(left + i % kArea, top + i / kArea);
        sum += Vec3(color.r, color.g, color.b);
    }
    return sum / float(kArea * kArea);
}

class EveryScene : public testing::TestWithParam<const char*> {};

TEST_P(EveryScene, DoesNotDependOnEarlierFrames) {
    const auto alone = LastFrameOf(GetParam());
    if (!alone) GTEST_SKIP() << "nothing to draw with";
    const Registration<AppExtension, Viewer> viewer;
    ASSERT_TRUE(LastFrameOf(GetParam()));
    int differences = 0;
    for (int y = 0; y < kHeight; y += kArea) {
        for (int x = 0; x < kWidth; x += kArea) {
            const Vec3 wanted = MeanOf(*alone, x, y), seen = MeanOf(viewer->screen, x, kHeight - kArea - y);
            differences += glm::distance(wanted, seen) > 0.15f;  // the edge of a thin line may differ by 0.11
        }
    }
    EXPECT_EQ(differences, 0) << "areas of " << kWidth / kArea * (kHeight / kArea);
}

INSTANTIATE_TEST_SUITE_P(Of, EveryScene,
                         testing::Values("menu", "menu/quick-match", "menu/career", "menu/copa", "level/2"));

}  // namespace
