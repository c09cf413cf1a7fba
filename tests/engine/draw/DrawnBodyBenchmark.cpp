#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/content/Content.h"
#include "engine/draw/Models.h"
#include "engine/draw/people/FootPlacement.h"

using namespace Corvane::Engine;

namespace {

/// The bones that a frame of a match needs for its 25 bodies, while all of them turn. With 1, their feet stay planted.
void BonesOfOneFrame(benchmark::State& state) {
    World world;
    world.GetService<Content>();
    std::vector<const SkinnedModel*> models;
    for (int i = 0; i < 25; ++i) {
        Object& body = world.Create("body");
        body.Add<Animator>().LoadStateTable("machines/mannequin");
        if (state.range(0)) body.Add<FootPlacement>();
        models.push_back(&body.Add<SkinnedModel>());
    }
    BoneMatrices bones;
    for (auto _ : state) {
        world.clock.BeginFrame();
        for (const SkinnedModel* model : models) {
            model->GetObject().SetRotation(YawRotation(float(world.clock.FrameNumber() % 120) * 3));
            model->ComputeSkinningMatrices(bones);
            benchmark::DoNotOptimize(bones);
        }
    }
}
BENCHMARK(BonesOfOneFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
