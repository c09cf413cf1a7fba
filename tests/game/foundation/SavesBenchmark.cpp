#include <benchmark/benchmark.h>

#include "game/foundation/saves/ProgressManager.h"
#include "game/foundation/saves/SaveTransaction.h"

using namespace Corvane::KeldarFootball;

namespace {

struct Names {
    std::vector<std::string> names = std::vector<std::string>(200, "a name that takes some room");
    static void Describe(Type<Names>& type) { type.Fields<&Names::names>(); }
};

class Store : public IGameModeProgressNoKit {
public:
    explicit Store(int number) : name("store" + std::to_string(number)) {}
    bool SaveProgress() override { return IGameModeProgressNoKit::SaveProgress(names); }
    std::string_view SaveFileName() const override { return name; }
    std::string_view ProgressIndexKey() const override { return name; }

private:
    std::string name;
    Names names;
};

/// The time that the player waits when all modes have changed, saved in one commit or in one per mode.
void SavingFifteenStores(benchmark::State& state) {
    World world;
    std::vector<std::unique_ptr<Store>> stores;
    for (int number = 0; number < 15; ++number) stores.push_back(std::make_unique<Store>(number));
    for (auto _ : state) {
        std::optional<SaveTransaction> together;
        if (state.range(0)) together.emplace();
        for (const auto& store : stores) store->SaveProgress();
    }
    state.SetLabel(state.range(0) ? "together" : "one after another");
}
BENCHMARK(SavingFifteenStores)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
