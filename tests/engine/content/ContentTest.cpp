#include <gtest/gtest.h>

#include <fstream>

#include "engine/content/Font.h"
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

TEST_F(ContentTest, LettingGoNeverStripsAnother) {
    Write("pictures/kit.svg", kHalfRed);
    Asset<Picture> mine("kit"), yours("kit");
    int told = 0;
    const auto count = [&](Load& load) { told += load.Succeeded() && mine.Get() && yours.Get(); };
    mine.Begin()->finished.Subscribe(this, count);
    yours.Begin()->finished.Subscribe(this, count);
    Run(1);
    EXPECT_EQ(told, 2) << "everyone who asked is told, once it is there";
    mine.Release();
    EXPECT_NE(yours.Get(), nullptr);
    EXPECT_EQ(mine.Get(), nullptr);
    yours.Release();
    EXPECT_EQ(world.Use<AssetTable>().CountHeld(), 0u);
}

TEST_F(ContentTest, AFailedLoadSaysSoAndCanBeAskedAgain) {
    Asset<Picture> late("late");
    EXPECT_FALSE(late.IsValid());
    auto load = late.Begin();
    Run(1);
    EXPECT_EQ(load->status, LoadStatus::Failed);
    EXPECT_TRUE(late.HasFailed());
    Write("pictures/late.svg", kHalfRed);
    load = late.Begin();
    Run(1);
    EXPECT_TRUE(load->Succeeded());
    EXPECT_FALSE(late.HasFailed());
}

TEST(Font, MeasuresInShareOfItsSize) {
    World world;
    const Font& font = world.Use<Fonts>().Get(FontStyle::Regular);
    EXPECT_GT(font.ascent, 0.7f);
    EXPECT_LT(font.descent, 0);
    const Glyph& wide = font.Get('W');
    const Glyph& narrow = font.Get('i');
    EXPECT_GT(wide.advance, 2 * narrow.advance);
    EXPECT_GT(font.Get(' ').advance, 0);
    EXPECT_TRUE(font.Get(' ').distances.empty());
    // The middle of an "I" lies inside its outline, its corner outside.
    const Glyph& stroke = font.Get('I');
    ASSERT_EQ(stroke.distances.size(), size_t(stroke.width * stroke.height));
    EXPECT_GT(stroke.distances[size_t(stroke.height / 2 * stroke.width + stroke.width / 2)], 140);
    EXPECT_LT(stroke.distances[0], 100);
}

}  // namespace
