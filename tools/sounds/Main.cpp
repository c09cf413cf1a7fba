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
    double peak;  // its loudest sample, from 0 to 1
    bool loops = false;
    Samples (*makeRight)() = nullptr;  // null: both ears hear the same
};
constexpr Boot kBoots[] = {{0.034, 118, 0.8}, {0.028, 132, 1}, {0.042, 106, 0.65}};
constexpr Recipe kRecipes[] = {
    {"kick_1", [] { return Kick(kBoots[0]); }, 0.55},
    {"kick_2", [] { return Kick(kBoots[1]); }, 0.55},
    {"kick_3", [] { return Kick(kBoots[2]); }, 0.55},
    {"goal_cheer_1", [] { return GoalCheer(1, 250); }, 0.55, false, [] { return GoalCheer(3, 250); }},
    {"goal_cheer_2", [] { return GoalCheer(2, 285); }, 0.55, false, [] { return GoalCheer(4, 285); }},
    {"whistle_short", WhistleShort, 0.33},
    {"whistle_short_long", WhistleShortLong, 0.33},
    {"crowd", [] { return Crowd(77); }, 0.45, true, [] { return Crowd(78); }},
    {"menu", Tune, 0.7, true},
    {"menu_open", OpenTopLeftMenu, 0.4},
    {"menu_close", CloseTopLeftMenu, 0.4},
    {"back", BackButton, 0.5},
    {"click", ButtonClick, 0.55},
    {"play", PlayClick, 0.5},
    {"trophy_room", TrophyRoom, 0.45},
    {"trophy_complete", TrophyComplete, 0.5},
    {"career_open_node", CareerOpenNode, 0.45},
    {"cup_finished", CupFinished, 0.55},
    {"achievement_claim", AchievementClaim, 0.45},
    {"reward_start", RewardStart, 0.45},
    {"reward_start_2", RewardStart2, 0.5},
    {"reward_start_3", RewardStart3, 0.55},
    {"reward_tap", RewardTap, 0.5},
    {"reward_end", RewardEnd, 0.45},
    {"level_up_arrows", LevelUpArrows, 0.5},
    {"level_up_shield", LevelUpShield, 0.6},
    {"career_xp_progress", CareerXpProgress, 0.4},
    {"checkpoint", PratciseCheckpoint, 0.5},
    {"checkpoint_fail", PratciseCheckpointFail, 0.35},
    {"success", PratciseSuccess, 0.5},
};

void Write(std::ostream& file, uint32_t number, int bytes) {
    for (int i = 0; i < bytes; ++i) file.put(char(number >> 8 * i));
}

/// Writes a WAV file with 16 bits a sample.
void Save(const std::vector<Samples>& channels, const std::filesystem::path& path) {
    std::ofstream file(path, std::ios::binary);
    const uint32_t frame = uint32_t(channels.size() * 2), size = uint32_t(channels[0].size()) * frame;
    file << "RIFF";
    Write(file, 36 + size, 4);
    file << "WAVEfmt ";
    Write(file, 16, 4);
    Write(file, 1, 2);
    Write(file, frame / 2, 2);
    Write(file, kRate, 4);
    Write(file, kRate * frame, 4);
    Write(file, frame, 2);
    Write(file, 16, 2);
    file << "data";
    Write(file, size, 4);
    for (size_t i = 0; i < channels[0].size(); ++i) {
        for (const Samples& channel : channels) Write(file, uint32_t(std::lround(channel[i] * 32767)), 2);
    }
    if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

}  // namespace

int main(int argc, char** argv) try {
    const std::filesystem::path folder = argc > 1 ? argv[1] : "content/sounds";
    std::filesystem::create_directories(folder);
    for (const Recipe& recipe : kRecipes) {
        std::vector<Samples> channels{recipe.make()};
        if (recipe.makeRight) channels.push_back(recipe.makeRight());
        for (Samples& channel : channels) Finish(channel, recipe.peak, recipe.loops);
        Save(channels, folder / (std::string(recipe.name) + ".wav"));
    }
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
