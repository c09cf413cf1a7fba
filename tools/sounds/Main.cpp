// Makes the sounds of the game: make_sounds [FOLDER]

#include <filesystem>
#include <fstream>
#include <iostream>

#include "tools/sounds/Sounds.h"

using namespace Corvane::SoundMaker;

namespace {

struct Recipe {
    std::string_view name;
    Samples (*make)();
    double peak;
    bool loops = false;
};
constexpr Recipe kRecipes[] = {
    {"kick_1",
     [] {
         return Kick({0.06, 92, 0.8});
     },
     0.9},
    {"kick_2",
     [] {
         return Kick({0.045, 104, 1.1});
     },
     0.9},
    {"kick_3",
     [] {
         return Kick({0.075, 84, 0.6});
     },
     0.9},
    {"goal_cheer_1", [] { return GoalCheer(1, 250); }, 0.95},
    {"goal_cheer_2", [] { return GoalCheer(2, 285); }, 0.95},
    {"whistle_short", WhistleShort, 0.6},
    {"whistle_short_long", WhistleShortLong, 0.6},
    {"crowd", Crowd, 0.6, true},
    {"menu", Tune, 0.7, true},
    {"menu_open", OpenTopLeftMenu, 0.4},
    {"menu_close", CloseTopLeftMenu, 0.4},
    {"back", BackButton, 0.45},
    {"click", ButtonClick, 0.45},
    {"play", PlayClick, 0.6},
    {"trophy_room", TrophyRoom, 0.6},
    {"trophy_complete", TrophyComplete, 0.7},
    {"career_open_node", CareerOpenNode, 0.55},
    {"cup_finished", CupFinished, 0.75},
    {"achievement_claim", AchievementClaim, 0.55},
    {"reward_start", RewardStart, 0.6},
    {"reward_start_2", RewardStart2, 0.6},
    {"reward_start_3", RewardStart3, 0.7},
    {"reward_tap", RewardTap, 0.6},
    {"reward_end", RewardEnd, 0.55},
    {"level_up_arrows", LevelUpArrows, 0.6},
    {"level_up_shield", LevelUpShield, 0.7},
    {"career_xp_progress", CareerXpProgress, 0.5},
    {"checkpoint", PratciseCheckpoint, 0.6},
    {"checkpoint_fail", PratciseCheckpointFail, 0.6},
    {"success", PratciseSuccess, 0.7},
};

void Write(std::ostream& file, uint32_t number, int bytes) {
    for (int i = 0; i < bytes; ++i) file.put(char(number >> 8 * i));
}

/// A WAV file of one channel with 16 bits a sample.
void Save(const Samples& samples, const std::filesystem::path& path) {
    std::ofstream file(path, std::ios::binary);
    const uint32_t size = uint32_t(samples.size() * 2);
    file << "RIFF";
    Write(file, 36 + size, 4);
    file << "WAVEfmt ";
    Write(file, 16, 4);
    Write(file, 1, 2);
    Write(file, 1, 2);
    Write(file, kRate, 4);
    Write(file, kRate * 2, 4);
    Write(file, 2, 2);
    Write(file, 16, 2);
    file << "data";
    Write(file, size, 4);
    for (const float sample : samples) Write(file, uint32_t(std::lround(sample * 32767)), 2);
    if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

}  // namespace

int main(int argc, char** argv) try {
    const std::filesystem::path folder = argc > 1 ? argv[1] : "content/sounds";
    std::filesystem::create_directories(folder);
    for (const Recipe& recipe : kRecipes) {
        Samples samples = recipe.make();
        Finish(samples, recipe.peak, recipe.loops);
        Save(samples, folder / (std::string(recipe.name) + ".wav"));
    }
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
