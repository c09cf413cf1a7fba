#include <fstream>
#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/content/Picture.h"

using namespace Corvane::Engine;

namespace {

class ContentTest : public testing::Test {
protected:
    ContentTest() : folder(std::filesystem::path(testing::TempDir()) / "content-test") {
        std::filesystem::remove_all(folder);
        content.SetFolder(folder);
    }
    ~ContentTest() override { std::filesystem::remove_all(folder); }
    void Write(const std::string& path, std::string_view text) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << text;
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) world.RunFrame();
    }

    std::filesystem::path folder;
    World world;
    Content& content = world.Use<Content>();
};

constexpr const char* kHalfRed =
    R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="20"><rect width="5" height="20" fill="#ff0000"/></svg>)";

TEST_F(ContentTest, DocumentsMayHaveComments) {
    Write("a/b.json", "// a note\n{ \"x\": 3 }");
    Write("broken.json", "{");
    ASSERT_NE(content.Document("a/b"), nullptr);
    EXPECT_EQ((*content.Document("a/b"))["x"], 3);
    EXPECT_EQ(content.Document("broken"), nullptr);
    EXPECT_EQ(content.Document("nowhere"), nullptr);
    EXPECT_EQ(content.List(""), (std::vector<std::string>{"a/b", "broken"}));
}

TEST_F(ContentTest, OnlyWhatNobodyHoldsIsReleased) {
    Write("held.json", "1");
    Write("free.json", "1");
    const auto held = content.Document("held");
    content.Document("free");
    Write("held.json", "2");
    Write("free.json", "2");
    const auto release = content.ReleaseUnused();
    Run(1);
    EXPECT_TRUE(release->Succeeded());
    EXPECT_EQ(content.Document("held"), held);
    EXPECT_EQ(*content.Document("free"), 2);
}

TEST_F(ContentTest, PicturesAreDrawnSharp) {
    Write("pictures/flag.svg", kHalfRed);
    Write("pictures/flag.json", R"({"border": [1, 2, 3, 4]})");
    Asset<Picture> flag("flag");
    const auto load = flag.Begin();
    EXPECT_EQ(flag.Get(), nullptr) << "a load never completes inside the call that begins it";
    Run(1);
    ASSERT_TRUE(load->Succeeded());
    EXPECT_EQ(flag.Get()->Size(), Vec2(128, 256));
    EXPECT_EQ(flag.Get()->At(10, 10), (Color{1, 0, 0, 1}));
    EXPECT_EQ(flag.Get()->At(120, 10).a, 0);
    EXPECT_EQ(flag.Get()->border, Vec4(1, 2, 3, 4));

    ASSERT_TRUE(flag.Get()->Save(folder / "saved.png"));
    const auto again = Picture::Decode(*content.Bytes("saved.png"));
    ASSERT_NE(again, nullptr);
    EXPECT_EQ(again->pixels, flag.Get()->pixels);
}

TEST_F(ContentTest, HalfClearColoursStayAsTheyWereGiven) {
    const auto drawn = Picture::Decode(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><rect width="8" height="8" fill="#ff8000" fill-opacity="0.5"/></svg>)");
    ASSERT_NE(drawn, nullptr);
    const Color color = drawn->At(100, 100);
    EXPECT_NEAR(color.r, 1, 0.02f) << "not multiplied with its opacity";
    EXPECT_NEAR(color.g, 0.5f, 0.02f);
    EXPECT_NEAR(color.a, 0.5f, 0.02f);
}

TEST_F(ContentTest, WhatIsNoPictureIsRefused) {
    for (const char* bytes : {"", "no picture", "\x89PNG\r\n\x1a\n"}) {
        EXPECT_EQ(Picture::Decode(bytes), nullptr) << bytes;
    }

    Write("taken.png/file", "");
    EXPECT_FALSE(Picture(2, 2).Save(folder / "taken.png")) << "a folder has that name";
    EXPECT_FALSE(content.Exists("taken.png.tmp"));
}

TEST_F(ContentTest, LettingGoNeverStripsAnother) {
    Write("pictures/kit.svg", kHalfRed);
    Asset<Picture> mine("kit"), yours("kit");
    int told = 0;
    const auto count = [&](Load& load) { told += load.Succeeded() && mine.Get() && !yours.IsLoading(); };
    mine.Begin()->finished.Subscribe(this, count);
    yours.Begin()->finished.Subscribe(this, count);
    EXPECT_TRUE(yours.IsLoading());
    Run(3);
    EXPECT_EQ(told, 2) << "everyone who asked is told once, when it is there";
    const Picture* const loaded = mine.Get();
    mine.Release();
    EXPECT_EQ(mine.Get(), nullptr);
    EXPECT_EQ(yours.Get(), loaded);

    auto shared = yours.Share();
    yours.Release();
    mine.Begin();
    Run(1);
    EXPECT_EQ(mine.Get(), loaded) << "what somebody still has is not read again";
    mine.Release();
    EXPECT_EQ(world.Use<AssetTable>().CountHeld(), 1u);
    shared.reset();
    EXPECT_EQ(world.Use<AssetTable>().CountHeld(), 0u);
}

TEST_F(ContentTest, AListenerMayHoldWhatItWaitsFor) {
    Write("pictures/kit.svg", kHalfRed);
    {
        Asset<Picture> kit("kit");
        const auto load = kit.Begin();
        load->finished.Subscribe(this, [kit](Load&) { EXPECT_NE(kit.Get(), nullptr); });
    }
    Run(1);
    EXPECT_EQ(world.Use<AssetTable>().CountHeld(), 0u) << "it goes with the load";
}

TEST_F(ContentTest, AFailedLoadSaysSoAndCanBeAskedAgain) {
    Asset<Picture> late("late");
    EXPECT_FALSE(late.IsValid());
    auto load = late.Begin();
    Run(1);
    EXPECT_EQ(load->status, LoadStatus::Failed);
    EXPECT_TRUE(late.HasFailed());
    EXPECT_FALSE(late.IsLoading());
    Write("pictures/late.svg", kHalfRed);
    load = late.Begin();
    Run(1);
    EXPECT_TRUE(load->Succeeded());
    EXPECT_FALSE(late.HasFailed());
}

}  // namespace
