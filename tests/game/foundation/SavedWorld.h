#pragma once

#include <fstream>

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/content/Content.h"
#include "engine/device/Preferences.h"
#include "game/foundation/saves/ProgressManager.h"

namespace Corvane::KeldarFootball {

/// A world with an empty data folder of its own. Restart simulates that the app is killed and started again.
class SavedWorld : public testing::Test {
protected:
    SavedWorld() {
        // In memory where the system offers that, because a disk takes time to flush.
        const std::filesystem::path memory = "/dev/shm";
        folder = std::filesystem::is_directory(memory) ? memory : std::filesystem::path(testing::TempDir());
        folder /= "saved-world-" + std::to_string(getpid());
        Empty();
    }
    ~SavedWorld() override {
        world.reset();
        std::filesystem::remove_all(folder);
    }

    void Restart() {
        world.reset();
        world = std::make_unique<Engine::World>();
        world->GetService<Engine::Content>();
        world->GetService<Engine::DataFolder>().SetPath(folder);
        world->clock.SimulateWallClock({now, 0});
    }
    /// Deletes everything, as for a new player.
    void Empty() {
        world.reset();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Restart();
    }
    /// Changes the newest document of a store, as a program error could.
    void Change(const IGameModeProgressNoKit& store, void (*change)(Json& document)) const {
        const int index = store.CurrentIndex();
        const auto file = store.SaveFile(index);
        std::ifstream stream{std::filesystem::path(file)};
        const auto document = Engine::NewJson();
        ASSERT_EQ(Core::Decode(std::string(std::istreambuf_iterator<char>(stream), {}), *document),
                  Core::LoadResponse::OK);
        change(*document);
        Write(file, Core::Encode(*document));
        world->GetService<Preferences>().Remove(std::string(store.ProgressIndexKey()) + "_hash" +
                                                std::to_string(index));
    }
    static void Write(const std::filesystem::path& file, std::string_view text) { std::ofstream(file) << text; }

    std::filesystem::path folder;
    std::unique_ptr<Engine::World> world;
    double now = 1'800'000'000;
};

}  // namespace Corvane::KeldarFootball
