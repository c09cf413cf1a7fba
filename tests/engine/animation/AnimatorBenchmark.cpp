#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/animation/BoneFollower.h"
#include "engine/content/Content.h"

using namespace Corvane::Engine;

namespace {

/// A frame with 25 running figures that change their speed, without rendering. With followers, all their bones are
/// solved, too.
void AnimatedFigures(benchmark::State& state) {
    World world;
    world.GetService<Content>();
    std::vector<Animator*> figures;
    for (int i = 0; i < 25; ++i) {
        Object& body = world.Create("body");
        figures.push_back(&body.Add<Animator>());
        figures.back()->LoadStateTable("machines/mannequin");
        figures.back()->appliesRootMotion = true;
        for (int follower = 0; follower < state.range(0); ++follower) {
            world.Create("anchor", &body).Add<BoneFollower>().bone = Bone(follower * 2);
        }
    }
    int frame = 0;
    for (auto _ : state) {
        Animator& changing = *figures[size_t(frame++) % figures.size()];
        changing.SetFloat("speed", float(frame / 25 % 12));
        world.RunFrame();
    }
}
BENCHMARK(AnimatedFigures)->Arg(0)->Arg(4)->Unit(benchmark::kMicrosecond);

}  // namespace
