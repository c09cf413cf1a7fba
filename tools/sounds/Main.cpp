// Generates the game's sounds: make_sounds [FOLDER]

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>

#include <vorbis/vorbisenc.h>

#include "tools/sounds/Sounds.h"

using namespace Corvane::SoundMaker;

namespace {

/// Vorbis quality, from -0.1 to 1. Background sounds are long, and hide the loss; a kick would begin with a click.
constexpr float kBackground = 0.0f, kForeground = 0.6f;

struct Recipe {
    std::string_view name;
    Samples (*make)();
    double loudness;  // of its loudest moment, in LUFS
    bool loops = false;
    Samples (*makeRight)() = nullptr;  // nullptr for a mono sound
};
constexpr Boot kBoots[] = {
    {0.034, 118, 0.8}, {0.028, 134, 1}, {0.042, 107, 0.65}, {0.03, 125, 0.7}, {0.038, 112, 0.95}};
constexpr Recipe kRecipes[] = {
    {"kick_1", [] { return Kick(kBoots[0]); }, -17},
    {"kick_2", [] { return Kick(kBoots[1]); }, -17},
    {"kick_3", [] { return Kick(kBoots[2]); }, -17},
    {"kick_4", [] { return Kick(kBoots[3]); }, -17},
    {"kick_5", [] { return Kick(kBoots[4]); }, -17},
    {"goal_cheer_1", [] { return GoalCheer(1, 290); }, -13.5, false, [] { return GoalCheer(3, 290); }},
    {"goal_cheer_2", [] { return GoalCheer(2, 325); }, -13.5, false, [] { return GoalCheer(4, 325); }},
    {"goal_cheer_3", [] { return GoalCheer(5, 265); }, -13.5, false, [] { return GoalCheer(6, 265); }},
    {"whistle_short", WhistleShort, -14},
    {"whistle_short_long", WhistleShortLong, -14},
    {"crowd", [] { return Crowd(77); }, -17.5, true, [] { return Crowd(78); }},
    {"crowd_roar", [] { return Roar(5); }, -15, true, [] { return Roar(6); }},
    {"crowd_song_1", [] { return SongOfStands(1); }, -22},
    {"crowd_song_2", [] { return SongOfStands(2); }, -22},
    {"crowd_song_3", [] { return SongOfStands(3); }, -22},
    {"crowd_song_4", [] { return SongOfStands(4); }, -22},
    {"crowd_song_5", [] { return SongOfStands(5); }, -22},
    {"crowd_song_6", [] { return SongOfStands(6); }, -22},
    {"crowd_song_7", [] { return SongOfStands(7); }, -22},
    {"menu", Tune, -13, true},
    {"menu_open", OpenTopLeftMenu, -23},
    {"menu_close", CloseTopLeftMenu, -23},
    {"back", BackButton, -21},
    {"click", ButtonClick, -22},
    {"play", PlayClick, -17.5},
    {"trophy_room", TrophyRoom, -16.5},
    {"trophy_complete", TrophyComplete, -14.5},
    {"career_open_node", CareerOpenNode, -18.5},
    {"cup_finished", CupFinished, -12.5},
    {"achievement_claim", AchievementClaim, -17},
    {"reward_start", RewardStart, -17},
    {"reward_start_2", RewardStart2, -16.5},
    {"reward_start_3", RewardStart3, -13.5},
    {"reward_tap", RewardTap, -18},
    {"reward_end", RewardEnd, -17.5},
    {"level_up_arrows", LevelUpArrows, -16},
    {"level_up_shield", LevelUpShield, -14.5},
    {"career_xp_progress", CareerXpProgress, -18},
    {"checkpoint", PratciseCheckpoint, -17},
    {"checkpoint_fail", PratciseCheckpointFail, -15},
    {"success", PratciseSuccess, -14},
};

/// Writes an Ogg Vorbis file with exactly as many samples as the sound.
void Save(const std::vector<Samples>& channels, float quality, const std::filesystem::path& path) {
    std::ofstream file(path, std::ios::binary);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    const auto write = [&](auto next) {
        for (ogg_page page; next(&stream, &page) != 0;) {
            file.write(reinterpret_cast<const char*>(page.header), page.header_len);
            file.write(reinterpret_cast<const char*>(page.body), page.body_len);
        }
    };

    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, long(channels.size()), kRate, quality);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &info);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    ogg_packet heads[3];
    vorbis_analysis_headerout(&encoder, &comment, &heads[0], &heads[1], &heads[2]);
    for (ogg_packet& head : heads) ogg_stream_packetin(&stream, &head);
    write(ogg_stream_flush);  // the audio data must start on a new page

    vorbis_block block;
    vorbis_block_init(&encoder, &block);
    const size_t length = channels[0].size();
    for (size_t at = 0, count = 1; count > 0; at += count) {
        count = std::min<size_t>(1024, length - at);  // 0 at the end, which finishes the stream
        float** const to = vorbis_analysis_buffer(&encoder, int(count));
        for (size_t i = 0; i < channels.size(); ++i) std::copy_n(channels[i].data() + at, count, to[i]);
        vorbis_analysis_wrote(&encoder, int(count));
        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet) == 1;) {
                ogg_stream_packetin(&stream, &packet);
            }
        }
        write(ogg_stream_pageout);
    }
    vorbis_block_clear(&block);
    vorbis_comment_clear(&comment);
    vorbis_dsp_clear(&encoder);
    vorbis_info_clear(&info);
    ogg_stream_clear(&stream);
    if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
}

}  // namespace

int main(int argc, char** argv) try {
    if (argc > 2 || (argc == 2 && argv[1][0] == '-')) {
        std::cerr << "usage: make_sounds [FOLDER]\nGenerates all sounds of the game, by default in content/sounds.\n";
        return 2;
    }
    const std::filesystem::path folder = argc > 1 ? argv[1] : "content/sounds";
    std::filesystem::create_directories(folder);
    for (const Recipe& recipe : kRecipes) {
        std::vector<Samples> channels{recipe.make()};
        if (recipe.makeRight) channels.push_back(recipe.makeRight());
        for (Samples& channel : channels) Finish(channel, recipe.loudness, recipe.loops);
        Save(channels, channels[0].size() > 4 * kRate ? kBackground : kForeground,
             folder / (std::string(recipe.name) + ".ogg"));
    }
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
