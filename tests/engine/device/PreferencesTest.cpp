/*
 * Checks that preferences survive from one run of the program to the next, whatever happens to
 * their file in between. RunOnce stands for a run: it creates a world on a shared folder, and
 * destroying that world ends the run and saves what has changed. The tests write in one run, may
 * then damage, delete or block the file, and read in another run. Further tests cover saving in
 * the background, the lock that keeps two instances apart, the functions that write and read
 * files, and the id of an installation.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/device/Preferences.h"

using namespace Corvane::Engine;

namespace {

namespace fs = std::filesystem;

class PreferencesTest : public testing::Test {
protected:
    // Clears the folder before the test as well as after it, as a test run that was aborted may
    // have left files behind.
    PreferencesTest() { fs::remove_all(folder); }
    ~PreferencesTest() override { fs::remove_all(folder); }

    /// One run of the program. All runs share a data folder.
    template <class Work>
    void RunOnce(Work work) {
        World world;
        // The path is set before the preferences are requested, so that they work on the shared
        // folder and not on a temporary one.
        world.GetService<DataFolder>().SetPath(folder);
        work(world, world.GetService<Preferences>());
    }
    // The constructor deletes this folder without creating it again, so the first write has to
    // create it.
    const fs::path folder = testing::TempDir() + "preferences-test/below";
    const fs::path file = folder / "preferences.json";
};

TEST_F(PreferencesTest, ValuesOutliveTheRun) {
    RunOnce([](World&, Preferences& preferences) {
        preferences.SetInt("coins", -250);
        preferences.SetString("name", "Çelik \"9\"\n");
        // This byte is not valid UTF-8. It must not keep the other values from being saved and
        // read back.
        preferences.SetString("broken", "\xff");
        preferences.SetInt("gone", 1);
        preferences.Remove("gone");
        EXPECT_TRUE(preferences.Save());
    });
    RunOnce([](World&, Preferences& preferences) {
        EXPECT_EQ(preferences.GetInt("coins"), -250);
        EXPECT_EQ(preferences.GetString("name"), "Çelik \"9\"\n");
        EXPECT_EQ(preferences.GetInt("name", 7), 7) << "a text is not a number";
        EXPECT_EQ(preferences.GetString("nothing", "else"), "else");
        EXPECT_FALSE(preferences.Contains("gone"));
    });
}

TEST_F(PreferencesTest, AreSavedWhenThePlayerLeaves) {
    // The last entry does nothing, so that case relies on the end of the world in RunOnce.
    const std::function<void(World&)> moments[] = {
        [](World& world) { world.SetPaused(true); }, [](World& world) { world.SetFocused(false); },
        [](World& world) { world.Quit(); }, [](World&) {},  // the run ends
    };
    int number = 0;
    for (const auto& leave : moments) {
        RunOnce([&](World& world, Preferences& preferences) {
            // The number grows with each round, so a value left by the round before can't make the
            // check pass.
            preferences.SetInt("number", ++number);
            leave(world);
        });
        RunOnce([&](World&, Preferences& preferences) { EXPECT_EQ(preferences.GetInt("number"), number); });
    }
}

TEST_F(PreferencesTest, DamagedFilesAreSetAside) {
    // An object that is cut off, an empty file, valid JSON that is not an object, and bytes that
    // are no text at all. None of them may stop the program from starting with empty preferences
    // and saving again.
    for (const char* damaged : {"{\"coins\": 3", "", "[1, 2]", "\x01\x02"}) {
        ASSERT_TRUE(WriteFileAtomically(file, damaged));
        RunOnce([](World&, Preferences& preferences) {
            EXPECT_FALSE(preferences.Contains("coins"));
            preferences.SetInt("coins", 5);
            EXPECT_TRUE(preferences.Save());
        });
        // The damaged content is kept under another name. Each round expects its own content
        // there, so a newer damaged file replaces an older one.
        EXPECT_EQ(ReadFile(folder / "preferences.json.damaged"), damaged);
        RunOnce([](World&, Preferences& preferences) { EXPECT_EQ(preferences.GetInt("coins"), 5); });
    }
    // Here the file as a whole is readable and only single values are unusable. 99999999999 is
    // beyond the 2147483647 that a 32-bit int can hold, so GetInt gives the fallback, while
    // "coins" is still read.
    ASSERT_TRUE(WriteFileAtomically(file, R"({"coins": 3, "huge": 99999999999, "list": []})"));
    RunOnce([](World&, Preferences& preferences) {
        EXPECT_EQ(preferences.GetInt("coins"), 3);
        EXPECT_EQ(preferences.GetInt("huge", 1), 1);
    });
}

TEST_F(PreferencesTest, DamagedFilesAreReplacedByThePreviousVersion) {
    const struct {
        const char* name;
        // Turns the text of the saved file into what the next start finds. The cases change a
        // value or the hash so that the two no longer match, make the hash unrecognisable, cut or
        // empty the file, or replace it. The 70,000 open brackets would nest deeply enough to
        // exhaust the stack of a parser that recurses without a limit.
        std::function<std::string(std::string)> damage;
        // 2 means that the file itself was accepted, 1 that the previous version took its place. A
        // file without a hash is accepted as it is, which lets people edit it by hand and gives
        // the 9.
        int found;
        bool isSetAside;
    } cases[] = {
        {"sound", [](std::string text) { return text; }, 2, false},
        {"another digit", [](std::string text) { return text.replace(text.find(": 2"), 3, ": 3"); }, 1, true},
        {"another hash", [](std::string text) { return text[15] ^= 1, text; }, 1, true},
        {"no hash any more", [](std::string text) { return text[5] ^= 1, text; }, 2, false},
        {"cut", [](std::string text) { return text.substr(0, text.size() - 4); }, 1, true},
        {"empty", [](std::string) { return std::string(); }, 1, true},
        {"nested", [](std::string) { return std::string(70'000, '['); }, 1, true},
        {"written by hand", [](std::string) { return R"({"coins": 9})"; }, 9, false},
    };
    for (const auto& [name, damage, found, isSetAside] : cases) {
        fs::remove_all(folder);
        // Two runs with a change each leave a current version with 2 coins and a previous one with
        // 1.
        for (const int coins : {1, 2}) {
            RunOnce([coins = coins](World&, Preferences& preferences) { preferences.SetInt("coins", coins); });
        }
        ASSERT_TRUE(WriteFileAtomically(file, damage(*ReadFile(file))));
        // The second start shows that the outcome is stable: the recovered value is not lost when
        // the program starts again.
        for (int start = 0; start < 2; ++start) {
            RunOnce([&](World&, Preferences& preferences) { EXPECT_EQ(preferences.GetInt("coins"), found) << name; });
        }
        EXPECT_EQ(fs::exists(folder / "preferences.json.damaged"), isSetAside) << name;
    }
    // The runs above only read, so the previous version still holds 1. A missing file is replaced
    // by it just like a damaged one.
    fs::remove(file);
    RunOnce([&](World&, Preferences& preferences) { EXPECT_EQ(preferences.GetInt("coins"), 1) << "gone"; });
}

TEST_F(PreferencesTest, ASecondInstanceUsesACopy) {
    fs::path copied;
    {
        World world;
        // Two data folders on the same path act as two running instances of the program.
        DataFolder first(world), second(world);
        for (DataFolder* data : {&first, &second}) data->SetPath(folder);
        EXPECT_TRUE(first.TryLock());
        // Written before the second instance makes its copy, so the copy has to contain it.
        ASSERT_TRUE(WriteFileAtomically(file, "{}"));
        EXPECT_FALSE(second.TryLock());
        second.SwitchToTemporaryCopy();
        copied = second.Path();
        EXPECT_NE(copied, folder);
        EXPECT_EQ(ReadFile(copied / "preferences.json"), "{}");
        // Changes the copy only. The end of this block destroys both instances, which has to
        // delete the copy, leave the original at "{}" and release the lock.
        WriteFileAtomically(copied / "preferences.json", "{\"coins\": 5}");
    }
    EXPECT_FALSE(fs::exists(copied));
    EXPECT_EQ(ReadFile(file), "{}");
    World world;
    DataFolder next(world);
    next.SetPath(folder);
    EXPECT_TRUE(next.TryLock()) << "the previous instances have ended";
}

TEST_F(PreferencesTest, KeepsChangesThatCannotBeWritten) {
    RunOnce([this](World&, Preferences& preferences) {
        preferences.SetInt("coins", 5);
        // Makes the write fail. The change has to stay pending, so that the second Save writes it
        // without another SetInt.
        fs::create_directories(file);  // a folder where the file should be
        EXPECT_FALSE(preferences.Save());
        fs::remove(file);
        EXPECT_TRUE(preferences.Save());
        EXPECT_TRUE(fs::is_regular_file(file));
    });
}

TEST_F(PreferencesTest, AreSavedInTheBackgroundDuringPlay) {
    RunOnce([this](World& world, Preferences& preferences) {
        world.hasWindow = true;
        // Frames have to run while waiting, because the second save can only follow once the first
        // is done. Until the first save lands there is no file, which counts as empty text.
        const auto waitFor = [&](std::string_view text) {
            while (ReadFile(file).value_or("").find(text) == std::string::npos) world.RunFrame();
        };
        preferences.SetInt("coins", 1);
        EXPECT_TRUE(preferences.SaveInBackground());
        preferences.SetInt("coins", 2);
        EXPECT_TRUE(preferences.SaveInBackground()) << "while the first save is being written";
        waitFor("\"coins\": 2");

        // No write may be under way while the file is swapped for a folder, or it could still put
        // the file back.
        preferences.WaitForSave();
        fs::remove(file);
        fs::create_directories(file);  // a folder where the file should be
        preferences.SetInt("coins", 3);
        EXPECT_TRUE(preferences.SaveInBackground()) << "the failure is not known yet";
        preferences.WaitForSave();
        fs::remove(file);
        // Nothing was set since the failure, so this only writes 3 if the failed save left its
        // change pending.
        EXPECT_TRUE(preferences.SaveInBackground()) << "the next save includes the change";
        waitFor("\"coins\": 3");
    });
}

TEST_F(PreferencesTest, AreSavedWithinASecondOfAChange) {
    RunOnce([this](World& world, Preferences& preferences) {
        world.hasWindow = true;
        // Runs frames with a change before each and counts those after which the file differs. A
        // file that appears for the first time counts too.
        const auto live = [&](int frames, const std::function<void(int frame)>& change) {
            int saves = 0;
            for (int frame = 0; frame < frames; ++frame) {
                change(frame);
                const auto before = ReadFile(file);
                world.RunFrame();
                preferences.WaitForSave();  // otherwise the disk is slower than simulated time
                saves += ReadFile(file) != before;
            }
            return saves;
        };
        // Needs an existing file, so it is called only after a save.
        const auto holds = [this](std::string_view text) { return ReadFile(file)->find(text) != std::string::npos; };
        // Changes the value in the first frame only, so 60 frames, or one second, contain a single
        // change and should lead to a single save.
        const auto tap = [&](int frame) {
            if (frame == 0) preferences.SetInt("music", preferences.GetInt("music") + 1);
        };
        for (const char* found : {"\"music\": 1", "\"music\": 2"}) {
            EXPECT_EQ(live(60, tap), 1);
            EXPECT_TRUE(holds(found));
        }
        EXPECT_EQ(live(60, [](int) {}), 0) << "nothing has changed";

        // 3600 frames are a minute. At most 10 saves means that they are 6 s or more apart on
        // average, although a change is always waiting.
        const int saves = live(60 * 60, [&](int frame) { preferences.SetInt("place", frame); });
        EXPECT_GE(saves, 5) << "a value that changes in every frame";
        EXPECT_LE(saves, 10) << "frequent writes wear out a phone's memory";
        // Gives the last change time to be saved. Frames count from 0, so its value is 3599.
        live(60, [](int) {});
        EXPECT_TRUE(holds("\"place\": 3599"));

        preferences.SuspendSaving();
        preferences.SetInt("music", 7);
        EXPECT_EQ(live(60, [](int) {}), 0) << "saving is held until Release";
        preferences.ResumeSaving();
        // The change made while saving was suspended is written in the very next frame.
        EXPECT_EQ(live(1, [](int) {}), 1);
    });
}

TEST_F(PreferencesTest, WritingReplacesFilesAtomically) {
    ASSERT_TRUE(WriteFileAtomically(folder / "a", "first"));
    // A leftover with the name of the temporary file must neither get in the way nor remain.
    ASSERT_TRUE(WriteFileAtomically(folder / "a.new", "left by a crash"));
    // The length is given because the text contains a zero byte, at which a plain literal would
    // end. The last argument limits access to the owner, as the permissions below show.
    ASSERT_TRUE(WriteFileAtomically(folder / "a", std::string_view("se\0cond", 7), true));
    EXPECT_EQ(ReadFile(folder / "a"), std::string("se\0cond", 7));
    EXPECT_EQ(fs::status(folder / "a").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_FALSE(fs::exists(folder / "a.new"));
    // A folder and a missing file both read as nothing, which differs from the empty text of an
    // empty file.
    EXPECT_EQ(ReadFile(folder), std::nullopt);
    EXPECT_EQ(ReadFile(folder / "none"), std::nullopt);
    EXPECT_FALSE(WriteFileAtomically(folder / "a" / "b", "below a file"));
}

TEST_F(PreferencesTest, TemporaryFoldersAreDeleted) {
    fs::path used;
    {
        World world;
        // No path is set here, so the world uses a temporary folder, which has to disappear
        // together with it.
        world.GetService<Preferences>().SetInt("coins", 1);
        EXPECT_TRUE(world.GetService<Preferences>().Save());
        used = world.GetService<DataFolder>().Path();
        EXPECT_TRUE(fs::exists(used / "preferences.json"));
    }
    EXPECT_FALSE(fs::exists(used));
}

TEST_F(PreferencesTest, AnInstallationKeepsItsId) {
    std::string id;
    RunOnce([&](World& world, Preferences&) { id = world.GetService<Device>().InstallId(); });
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(fs::status(folder / "install-id").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    RunOnce([&](World& world, Preferences&) { EXPECT_EQ(world.GetService<Device>().InstallId(), id); });
    // The id lives in this file alone, so deleting the file makes the next run create a new one.
    fs::remove(folder / "install-id");
    RunOnce([&](World& world, Preferences&) { EXPECT_NE(world.GetService<Device>().InstallId(), id); });
}

}  // namespace
