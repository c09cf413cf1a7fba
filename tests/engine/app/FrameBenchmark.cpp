#include <filesystem>

#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/people/Figure.h"
#include "engine/ui/Graphic.h"

using namespace Corvane::Engine;

namespace {

/// Builds the template with the largest document. A screen pays this cost when it opens.
void LoadingTheLargestTemplate(benchmark::State& state) {
    World world;
    auto& content = world.GetService<Content>();
    const auto addresses = content.ListFiles("templates");
    const std::string largest = *std::ranges::max_element(addresses, {}, [&](const std::string& address) {
        return std::filesystem::file_size(content.Folder() / (address + ".json"));
    });
    state.SetLabel(largest);
    Object& screen = world.Create("screen");
    screen.Add<Canvas>();
    for (auto _ : state) {
        Object* object = world.Spawn(largest.substr(std::string_view("templates/").size()), &screen);
        object->Destroy();
        world.RunFrame();
    }
}
BENCHMARK(LoadingTheLargestTemplate)->Unit(benchmark::kMicrosecond);

/// The CPU time of a frame with 25 figures on a lawn. The driver works in the background.
void DrawingAFrame(benchmark::State& state) {
    World world;
    world.GetService<Content>();
    world.GetService<Screen>().size = {1920, 1080};
    const auto window = Window::Open(world, {"benchmark", {1920, 1080}, false, true});
    if (!window) return state.SkipWithError("nothing to draw with");
    Renderer renderer(world);
    Camera& eye = world.Create("eye").Add<Camera>();
    eye.GetObject().SetPosition({0, 12, -30});
    eye.GetObject().SetRotation(LookRotation({0, -0.3f, 1}));
    for (int i = 0; i < 25; ++i) {
        Object& body = world.Create("body");
        body.SetPosition({4 * float(i % 5) - 8, 0, 4 * float(i / 5)});
        body.Add<Animator>().LoadStateTable("machines/mannequin");
        SetFigure(body.Add<SkinnedModel>(), {}, {});
    }
    for (auto _ : state) {
        world.RunFrame();
        renderer.DrawFrame();
    }
}
BENCHMARK(DrawingAFrame)->Unit(benchmark::kMillisecond);

}  // namespace
