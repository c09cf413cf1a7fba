#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/content/Picture.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"

using namespace Corvane::Engine;

namespace {

TEST(DeviceTest, OpensHttpsPagesOnly) {
    World world;
    std::vector<std::string> opened;
    world.GetService<Device>().urlOpener = [&](const std::string& address) { return opened.push_back(address), true; };
    for (const char* page : {"https://example.com", "https://example.com/privacy?a=1&b=%20x#top"}) {
        EXPECT_TRUE(world.GetService<Device>().OpenUrl(page));
        EXPECT_EQ(opened.back(), page);
    }
    for (const char* other :
         {"http://example.com", "file:///etc/passwd", "https://", "https:///etc", "-h", "", "https://a.com/ --new",
          "https://a.com/\"x", "https://a.com/`x`", "https://a.com/\nx", "https://a.com\\x", " https://a.com"}) {
        EXPECT_FALSE(world.GetService<Device>().OpenUrl(other)) << other;
    }
    EXPECT_EQ(opened.size(), 2u);
}

TEST(DeviceTest, DropsUnusedImagesWhenMemoryIsLow) {
    World world;
    Asset<Picture> color("#ff8000");
    color.StartLoading();
    world.RunFrame();
    const std::weak_ptr<const Picture> picture = color.GetShared();
    color.Release();
    EXPECT_FALSE(picture.expired());
    world.GetService<Device>().lowMemoryWarning.Raise();
    EXPECT_TRUE(picture.expired());
}

/// A script replaces the browser, and records its arguments.
TEST(DeviceTest, PassesTheAddressToTheBrowserAsOneArgument) {
    const std::filesystem::path folder = testing::TempDir() + "device-test";
    const std::filesystem::path seen = folder / "seen", touched = folder / "touched";
    std::filesystem::remove_all(folder);
    WriteFileAtomically(folder / "xdg-open", "#!/bin/sh\nprintf '%s|' \"$#\" \"$@\" > " + seen.string() + "\n");
    chmod((folder / "xdg-open").c_str(), 0755);
    const std::string path = getenv("PATH");
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);

    World world;
    const std::string page = "https://example.com/;touch$IFS'" + touched.string() + "'&$(touch%20x)";
    EXPECT_TRUE(world.GetService<Device>().OpenUrl(page));
    for (int i = 0; i < 200 && ReadFile(seen).value_or("").empty(); ++i) usleep(10'000);
    EXPECT_EQ(ReadFile(seen), "1|" + page + "|");
    EXPECT_FALSE(std::filesystem::exists(touched));

    setenv("PATH", path.c_str(), 1);
    std::filesystem::remove_all(folder);
}

TEST(DeviceTest, ReadsTheLanguagesOfTheUser) {
    World world;
    SDL_setenv("LANG", "ca_ES.UTF-8", 1);
    SDL_setenv("LANGUAGE", "es:en", 1);
    EXPECT_EQ(world.GetService<Device>().PreferredLanguages(), (std::vector<std::string>{"ca", "es", "en"}));
    SDL_setenv("LANG", "", 1);
    SDL_setenv("LANGUAGE", "", 1);
    EXPECT_TRUE(world.GetService<Device>().PreferredLanguages().empty());
}

}  // namespace
