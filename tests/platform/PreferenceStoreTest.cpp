#include "platform/PreferenceStore.h"

#include <gmock/gmock.h>

#include <atomic>
#include <csignal>
#include <fstream>
#include <limits>
#include <random>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;
using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class PreferenceStoreTest : public testing::Test {
protected:
    PreferenceStoreTest() {
        auto name = (fs::temp_directory_path() / "preferences-XXXXXX").string();
        folder = ::mkdtemp(name.data());
    }
    ~PreferenceStoreTest() override { fs::remove_all(folder); }

    /// Opens the stored preferences, as at the start of the game.
    PreferenceStore openStore() {
        return PreferenceStore(folder, [this](std::string_view line) { log.emplace_back(line); });
    }
    std::string fileText(const std::string& name) {
        std::ifstream file(folder / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    void writeFile(const char* name, std::string_view text) { std::ofstream(folder / name) << text; }

    fs::path folder;
    std::vector<std::string> log;
};

TEST_F(PreferenceStoreTest, EveryValueComesBackExactly) {
    const auto text = "line\nquote\" back\\ nul\0 हिन्दी 🎯"s;
    {
        auto before = openStore();
        before.setInt("lowest", std::numeric_limits<int32_t>::min());
        before.setInt("highest", std::numeric_limits<int32_t>::max());
        before.setFloat("tenth", 0.1f);
        before.setFloat("whole", 3);
        before.setFloat("smallest", std::numeric_limits<float>::denorm_min());
        before.setText("text", text);
        before.setText("empty", "");
        before.setText("cut", "half a letter \xE0\xA4"); // no valid UTF-8
        before.setInt("gone", 1);
        before.remove("gone");
    }
    auto after = openStore();
    EXPECT_EQ(after.getInt("lowest"), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(after.getInt("highest"), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(after.getFloat("tenth"), 0.1f);
    EXPECT_EQ(after.getFloat("whole"), 3);
    EXPECT_EQ(after.getFloat("smallest"), std::numeric_limits<float>::denorm_min());
    EXPECT_EQ(after.getText("text"), text);
    EXPECT_EQ(after.getText("empty", "default"), "");
    EXPECT_THAT(after.getText("cut"), HasSubstr("half a letter"));
    EXPECT_FALSE(after.has("gone"));
    EXPECT_EQ(after.getInt("whole", 7), 7) << "a value of another type counts as missing";
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(PreferenceStoreTest, ChangesAreOnTheDiskWithinASecond) {
    auto game = openStore();
    double now = 100;
    game.tick(now);
    constexpr int FramesPerSecond = 60;
    for (int frame = 0; frame < 10 * FramesPerSecond; ++frame) {
        game.setInt("frame", frame); // constant changes must not delay the write
        game.tick(now += 1.0 / FramesPerSecond);
        ASSERT_GE(openStore().getInt("frame", 0), frame - FramesPerSecond);
    }
    game.setInt("frame", -5);
    game.tick(now += 30); // a single long frame
    EXPECT_EQ(openStore().getInt("frame"), -5);
}

TEST_F(PreferenceStoreTest, UnreadableFileIsRenamedAndTheGameStarts) {
    const std::string unreadableTexts[] = {"", std::string(500, '\0'), "{\"coins\": 0, \"auth", "[1, 2]"};
    int number = 0; // each unreadable file gets a new number
    for (auto& text : unreadableTexts) {
        auto newName = "preferences.json.unreadable-" + std::to_string(++number);
        writeFile("preferences.json", text);
        log.clear();
        {
            auto game = openStore();
            EXPECT_EQ(game.getInt("coins", 1), 1) << "the default value";
            EXPECT_THAT(log, ElementsAre(HasSubstr(newName)));
            game.setInt("coins", 0);
        }
        EXPECT_EQ(openStore().getInt("coins", 1), 0);
        EXPECT_EQ(fileText(newName), text);
    }
}

// Each line of the file has one value, so damage to a line loses only this value. The test damages each byte
// in turn.
TEST_F(PreferenceStoreTest, DamageAffectsOnlyTheDamagedValues) {
    const std::string keys[] = {"a", "b", "c", "d"};
    {
        auto game = openStore();
        for (auto& key : keys) game.setInt(key, 12345);
    }
    const auto text = fileText("preferences.json");
    auto valuesLeftAfter = [&](const std::string& damagedText) {
        writeFile("preferences.json", damagedText);
        openStore(); // reads the damaged file, and writes the remaining values again
        log.clear();
        auto next = openStore();
        EXPECT_THAT(log, ElementsAre());
        for (auto& key : keys) EXPECT_EQ(next.getInt(key, 12345), 12345) << damagedText;
        return std::ranges::count_if(keys, [&](auto& key) { return next.has(key); });
    };
    for (size_t at = 0; at < text.size(); ++at) {
        int damagedValues = text[at] == '\n' ? 2 : 1; // without the line break, two values are on one line
        EXPECT_GE(valuesLeftAfter(std::string(text).replace(at, 1, "\xff")), 4 - damagedValues) << at;
    }
    EXPECT_EQ(valuesLeftAfter(text.substr(0, text.rfind("345"))), 3) << "the file ends in the last value";
}

// Instead of the files, there are other things with their names. The game renames them.
TEST_F(PreferenceStoreTest, GameStartsAndSavesIfAFileIsUnusable) {
    const struct {
        const char* name;
        void (*createAt)(const fs::path&);
    } obstacles[] = {
        {"folder", [](auto& path) { fs::create_directories(path / "inside"); }},
        {"pipe", [](auto& path) { ::mkfifo(path.c_str(), 0600); }},
        {"I/O error", [](auto& path) { fs::create_symlink("/proc/self/mem", path); }},
        {"endless file", [](auto& path) { fs::create_symlink("/dev/zero", path); }},
        {"link to itself", [](auto& path) { fs::create_symlink(path, path); }},
    };
    for (auto& obstacle : obstacles) {
        SCOPED_TRACE(obstacle.name);
        for (auto* file : {"preferences.json", "secrets.json"}) {
            fs::remove(folder / file);
            obstacle.createAt(folder / file);
        }
        log.clear();
        {
            auto game = openStore();
            game.setInt("coins", 5);
            game.setSecret("token", "t");
        }
        EXPECT_EQ(openStore().getInt("coins"), 5);
        EXPECT_EQ(openStore().getText("token"), "t");
        EXPECT_THAT(log, ElementsAre(HasSubstr("kept as"), HasSubstr("kept as")));
    }
}

TEST_F(PreferenceStoreTest, InvalidValueDoesNotAffectOthers) {
    writeFile("preferences.json", R"({"big": 4294967296, "list": [], "good": 5})");
    auto game = openStore();
    EXPECT_EQ(game.getInt("big", 1), 1) << "too large for 32 bits";
    EXPECT_EQ(game.getInt("good"), 5);
    EXPECT_EQ(log.size(), 2u) << "one line for each invalid value";
}

TEST_F(PreferenceStoreTest, SecretsAreStoredInAPrivateFile) {
    {
        auto game = openStore();
        game.setText("token", "left by an older version");
        game.flush();
        game.setSecret("token", "s3cret");
        game.setText("name", "Asha");
        game.flush();
        game.setText("token", "s3cret too"); // a secret stored by mistake without `setSecret`
    }
    EXPECT_EQ(openStore().getText("token"), "s3cret too");
    EXPECT_THAT(fileText("preferences.json"), testing::Not(HasSubstr("token")));
    EXPECT_EQ(fs::status(folder / "secrets.json").permissions(),
              fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(PreferenceStoreTest, FailedWriteIsRepeated) {
    auto game = openStore();
    fs::remove_all(folder); // so the file can't be written
    game.setInt("coins", 5);
    for (double now = 0; now < 5; now += 0.1) game.tick(now);
    EXPECT_EQ(log.size(), 1u) << "logged once, not in every frame";
    EXPECT_EQ(game.getInt("coins"), 5);
    fs::create_directories(folder);
    for (double now = 5; now < 7; now += 0.1) game.tick(now);
    EXPECT_EQ(openStore().getInt("coins"), 5);
}

/// Kills a process again and again while it writes. Each start must find complete files, in which at most the
/// last second is missing.
TEST_F(PreferenceStoreTest, SurvivesBeingKilledWhileItWrites) {
    struct Progress {
        std::atomic<int32_t> round;
    };
    auto* shared = static_cast<Progress*>(
        ::mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    ASSERT_NE(shared, MAP_FAILED);
    constexpr int RoundsPerSecond = 20;
    std::mt19937 random(1);
    int32_t savedRound = 0;
    for (int run = 0; run < 30; ++run) {
        shared->round = savedRound;
        auto child = ::fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            auto game = openStore();
            for (int32_t round = savedRound + 1;; ++round) {
                game.setInt("round", round);
                game.setText("filler", std::string(20000 + round % 7 * 9000, 'x'));
                game.setText("end", std::to_string(round)); // written together with "round"
                game.setSecret("token", std::to_string(round));
                game.tick(double(round - savedRound) / RoundsPerSecond);
                shared->round = round;
            }
        }
        // Waits until the process has changed the values often enough. A fixed time could be too short on a
        // slow disk.
        for (int32_t enough = savedRound + int32_t(random() % (3 * RoundsPerSecond));
             shared->round < enough;) {
            ASSERT_EQ(::waitpid(child, nullptr, WNOHANG), 0) << "the process ended by itself";
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        // After a random delay, the kill can interrupt a write at any point.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 2000));
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);

        auto next = openStore();
        ASSERT_THAT(log, ElementsAre()) << "run " << run;
        savedRound = next.getInt("round");
        ASSERT_GE(savedRound, shared->round - RoundsPerSecond) << "run " << run;
        ASSERT_EQ(next.getText("end", "0"), std::to_string(savedRound));
        ASSERT_GE(std::stoi(next.getText("token", "0")), shared->round - RoundsPerSecond);
        // Both files must start the next run with the same value.
        next.setSecret("token", std::to_string(savedRound));
    }
    EXPECT_GT(savedRound, 100) << "too little was written for a meaningful test";
    ::munmap(shared, sizeof(Progress));

    // Half-written files are deleted once they are so old that no running process can still need them.
    auto hourAgo = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (auto& entry : fs::directory_iterator(folder)) fs::last_write_time(entry, hourAgo);
    EXPECT_EQ(openStore().getInt("round"), savedRound);
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2) << "preferences and secrets";
}

} // namespace
