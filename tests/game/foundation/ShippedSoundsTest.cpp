// The sounds that ship: each kind can be heard, and nothing clicks.

#include <gtest/gtest.h>

#include "game/foundation/Audio.h"

using namespace Corvane::KeldarFootball;

namespace {

class ShippedSounds : public testing::Test {
protected:
    std::vector<GameSound> Table() {
        std::vector<GameSound> table;
        const auto document = world.Use<Content>().Document("templates/audio");
        Reader reader("templates/audio");
        Codec<std::vector<GameSound>>::Read(document->at("AudioManager").at("sounds"), table, reader);
        EXPECT_TRUE(reader.problems.empty());
        return table;
    }
    std::shared_ptr<const SoundClip> Clip(const std::string& name) {
        const auto clip = world.Use<Sounds>().Clip(name);
        EXPECT_NE(clip, nullptr) << name;
        return clip;
    }

    World world;
};

TEST_F(ShippedSounds, EveryKindIsHeardOnceAndEndsInSilence) {
    std::set<SoundType> types;
    for (const GameSound& sound : Table()) {
        EXPECT_TRUE(types.insert(sound.type).second) << EnumName(sound.type) << " is there twice";
        EXPECT_FALSE(sound.clips.empty()) << EnumName(sound.type);
        for (const std::string& name : sound.clips) {
            const auto clip = Clip(name);
            ASSERT_NE(clip, nullptr);
            // A match starts only once the last effect has ended.
            EXPECT_LT(clip->Length(), 3) << name;
            EXPECT_GT(std::ranges::max(clip->samples), 8000) << name;
            EXPECT_LT(std::abs(clip->samples.front()), 100) << name;
            EXPECT_LT(std::abs(clip->samples.back()), 100) << name;
        }
    }
    EXPECT_FALSE(types.contains(SoundType::Unknown));
    EXPECT_EQ(types.size(), size_t(SoundType::AchievementClaim));
}

TEST_F(ShippedSounds, LoopsHaveNoSeam) {
    for (const char* name : {"menu", "crowd"}) {
        const auto clip = Clip(name);
        ASSERT_NE(clip, nullptr);
        const auto& samples = clip->samples;
        // How far the wave bends at a sample: at the seam no more than is usual elsewhere.
        const auto bend = [&](size_t at) {
            const size_t count = samples.size(), step = SoundClip::kChannels;
            return std::abs(samples[at % count] - 2 * samples[(at + step) % count] + samples[(at + 2 * step) % count]);
        };
        double usual = 0;
        for (size_t at = 0; at < samples.size(); ++at) usual += bend(at);
        usual /= double(samples.size());
        for (size_t before = 2; before <= 4; before += 2) EXPECT_LT(bend(samples.size() - before), 6 * usual) << name;
    }
}

}  // namespace
