// The data that menus and matches exchange, and the scene that the app starts in.

#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/basics/Core.h"

using namespace Corvane::KeldarFootball;

namespace {

/// A world whose scenes are generated here.
class ScenesTest : public testing::Test {
protected:
    ScenesTest() {
        world.GetService<Content>();
        for (int i = 0; i < 20; ++i) list->push_back("scene " + std::to_string(i));
        world.loadDocument = [this](std::string_view address) -> std::shared_ptr<const Json> {
            if (address == "scenes/list") return list;
            return ParseJson(R"({"objects": []})");
        };
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) world.RunFrame();
    }
    std::shared_ptr<Json> list = std::make_shared<Json>(Json::array());
    World world;
};

TEST_F(ScenesTest, GameInfoOutlivesScenesAndKeepsOutcomes) {
    GameInfo& info = GameInfo::Instance();
    EXPECT_EQ(info.homeTeamId, 126);
    world.Create("other").Add<GameInfo>();
    info.SetCareerGame(3);
    info.SetGameParams(2, 4, 5, SpecialMode::BouncyBall);
    EXPECT_EQ(info.matchLength, 2) << "the length of career matches is fixed";
    info.SetSeasonGame(0);
    EXPECT_EQ(info.gameType, GameType::RealCareer) << "round 0 is ignored";

    info.coinsToAdd = 50;
    info.mapUpdate.matchLost = true;
    info.goToShop = true;
    world.scenes.Load("next");
    Run(5);
    ASSERT_EQ(&GameInfo::Instance(), &info);
    info.ResetGame();
    EXPECT_EQ(info.coinsToAdd, 50);
    EXPECT_FALSE(info.mapUpdate.matchLost) << "belongs to the previous match";
    EXPECT_TRUE(info.goToShop);
    EXPECT_EQ(info.homeTeamId, 0);

    info.SetCupGame(GameType::Copa, 7, 2);
    EXPECT_EQ(info.round, 2);
    info.SetCupGame(GameType::Euro, 9);
    EXPECT_EQ(info.round, 0);
}

}  // namespace
