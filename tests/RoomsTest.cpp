// The rooms of the house stand on each other: none may include one that is built later.

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>

#include <gtest/gtest.h>

namespace {

std::string ReadAll(const std::filesystem::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// The rooms in their order, as CMakeLists.txt lists them.
std::vector<std::string> Rooms() {
    const std::string build = ReadAll("CMakeLists.txt");
    const size_t begin = build.find("set(ROOMS");
    const std::string list = build.substr(begin, build.find(')', begin) - begin);
    const std::regex room("(engine|game)/[a-z]+");
    std::vector<std::string> rooms;
    for (auto found = std::sregex_iterator(list.begin(), list.end(), room); found != std::sregex_iterator(); ++found) {
        rooms.push_back(found->str());
    }
    return rooms;
}

TEST(Rooms, NoneIncludesALaterOne) {
    const auto rooms = Rooms();
    ASSERT_GE(rooms.size(), 20u);
    const std::regex include("#include \"((?:engine|game)/[a-z]+)/");
    int included = 0;
    for (size_t own = 0; own < rooms.size(); ++own) {
        if (!std::filesystem::exists(rooms[own])) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(rooms[own])) {
            if (!entry.is_regular_file()) continue;
            const std::string text = ReadAll(entry.path());
            for (auto found = std::sregex_iterator(text.begin(), text.end(), include); found != std::sregex_iterator();
                 ++found) {
                const auto other = std::ranges::find(rooms, (*found)[1].str());
                EXPECT_LE(size_t(other - rooms.begin()), own) << entry.path() << " includes " << (*found)[1];
                ++included;
            }
        }
    }
    EXPECT_GT(included, 100);
}

}  // namespace
