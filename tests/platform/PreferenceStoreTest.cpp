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

    PreferenceStore store() {
        return PreferenceStore(folder, [this](std::string_view line) { log.emplace_back(line); });
    }
    std::string read(const char* name) {
        std::ifstream file(folder / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    void write(const char* name, std::string_view text) { std::ofstream(folder / name) << text; }

    fs::path folder;
    std::vector<std::string> log;
};

TEST_F(PreferenceStoreTest, EveryValueComesBackExactly) {
    const auto text = "line\nquote\" back\\ nul\0 हिन्दी 🎯"s;
    {
        auto before = store();
        before.setInt("lowest", std::numeric_limits<int32_t>::min());
        before.setInt("highest", std::numeric_limits<int32_t>::max());
        before.setFloat("tenth", 0.1f);
        before.setFloat("whole", 3);
        before.setFloat("smallest", std::numeric_limits<float>::denorm_min());
        before.setText("text", text);
        before.setText("empty", "");
        before.setText("cut", "half a letter \xE0\xA4");
        before.setInt("gone", 1);
        before.remove("gone");
    }
    auto after = store();
    EXPECT_EQ(after.getInt("lowest"), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(after.getInt("highest"), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(after.getFloat("tenth"), 0.1f);
    EXPECT_EQ(after.getFloat("whole"), 3);
    EXPECT_EQ(after.getFloat("smallest"), std::numeric_limits<float>::denorm_min());
    EXPECT_EQ(after.getText("text"), text);
    EXPECT_EQ(after.getText("empty", "default"), "");
    EXPECT_THAT(after.getText("cut"), HasSubstr("half a letter")); // must not harm other values
    EXPECT_FALSE(after.has("gone"));
    EXPECT_EQ(after.getInt("whole", 7), 7) << "a value of another type counts as missing";
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(PreferenceStoreTest, AChangeIsOnTheDiskWithinASecond) {
    auto game = store();
    double now = 100;
    game.tick(now);
    for (int frame = 0; frame < 600; ++frame) {
        game.setInt("frame", frame); // constant changes must not delay the write
        game.tick(now += 1 / 60.0);
        ASSERT_GE(store().getInt("frame", 0), frame - 60);
    }
    game.setInt("frame", -5);
    game.tick(now += 30); // a single long frame
    EXPECT_EQ(store().getInt("frame"), -5);
}

TEST_F(PreferenceStoreTest, AnUnreadableFileIsKeptAsideAndTheGameStarts) {
    const std::string broken[] = {"", std::string(500, '\0'), "{\"SFX_KEY\": 0, \"auth", "[1, 2]"};
    for (size_t n = 0; n < std::size(broken); ++n) {
        write("preferences.json", broken[n]);
        log.clear();
        {
            auto game = store();
            EXPECT_EQ(game.getInt("SFX_KEY", 1), 1);
            EXPECT_THAT(log, ElementsAre(HasSubstr("unreadable-" + std::to_string(n + 1))));
            game.setInt("SFX_KEY", 0);
        }
        EXPECT_EQ(store().getInt("SFX_KEY", 1), 0);
        EXPECT_EQ(read(("preferences.json.unreadable-" + std::to_string(n + 1)).c_str()), broken[n]);
    }
}

TEST_F(PreferenceStoreTest, DamageAffectsOnlyTheDamagedValues) {
    const std::string keys[] = {"a", "b", "c", "d"};
    {
        auto game = store();
        for (auto& key : keys) game.setInt(key, 12345);
    }
    const auto whole = read("preferences.json");
    auto kept = [&](const std::string& damaged) {
        write("preferences.json", damaged);
        store();
        log.clear();
        auto next = store(); // the run before has written the remaining values again
        EXPECT_THAT(log, ElementsAre());
        for (auto& key : keys) EXPECT_EQ(next.getInt(key, 12345), 12345) << damaged;
        return std::ranges::count_if(keys, [&](auto& key) { return next.has(key); });
    };
    for (size_t at = 0; at < whole.size(); ++at)
        EXPECT_GE(kept(std::string(whole).replace(at, 1, "\xff")), whole[at] == '\n' ? 2 : 3) << at;
    EXPECT_EQ(kept(whole.substr(0, whole.rfind("345"))), 3);
}

TEST_F(PreferenceStoreTest, GameStartsAndSavesIfAFileIsUnusable) {
    const std::function<void(const fs::path&)> obstacles[] = {
        [](auto& place) { fs::create_directories(place / "inside"); },
        [](auto& place) { ::mkfifo(place.c_str(), 0600); },
        [](auto& place) { fs::create_symlink("/proc/self/mem", place); }, // reading it is an I/O error
        [](auto& place) { fs::create_symlink("/dev/zero", place); },
        [](auto& place) { fs::create_symlink(place, place); },
    };
    for (auto& put : obstacles) {
        SCOPED_TRACE(&put - obstacles);
        for (auto* name : {"preferences.json", "secrets.json"}) {
            fs::remove(folder / name);
            put(folder / name);
        }
        log.clear();
        {
            auto game = store();
            game.setInt("coins", 5);
            game.setSecret("token", "t");
        }
        EXPECT_EQ(store().getInt("coins"), 5);
        EXPECT_EQ(store().getText("token"), "t");
        EXPECT_THAT(log, ElementsAre(HasSubstr("kept as"), HasSubstr("kept as")));
    }
}

TEST_F(PreferenceStoreTest, InvalidValueDoesNotAffectOthers) {
    write("preferences.json", R"({"big": 4294967296, "list": [], "good": 5})");
    auto game = store();
    EXPECT_EQ(game.getInt("big", 1), 1);
    EXPECT_EQ(game.getInt("good"), 5);
    EXPECT_EQ(log.size(), 2u);
}

TEST_F(PreferenceStoreTest, SecretsAreStoredInAPrivateFile) {
    {
        auto game = store();
        game.setText("token", "left by an older version");
        game.flush();
        game.setSecret("token", "s3cret");
        game.setText("name", "Asha");
        game.flush();
        game.setText("token", "s3cret too"); // a secret stored by mistake without `setSecret`
    }
    EXPECT_EQ(store().getText("token"), "s3cret too");
    EXPECT_THAT(read("preferences.json"), testing::Not(HasSubstr("token")));
    EXPECT_EQ(fs::status(folder / "secrets.json").permissions(),
              fs::perms::owner_read | fs::perms::owner_write);
}

TEST_F(PreferenceStoreTest, FailedWriteIsRepeated) {
    auto game = store();
    fs::remove_all(folder);
    game.setInt("coins", 5);
    for (double now = 0; now < 5; now += 0.1) game.tick(now);
    EXPECT_EQ(log.size(), 1u) << "logged once, not in every frame";
    EXPECT_EQ(game.getInt("coins"), 5);
    fs::create_directories(folder);
    for (double now = 5; now < 7; now += 0.1) game.tick(now);
    EXPECT_EQ(store().getInt("coins"), 5);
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
    int32_t kept = 0;
    for (int life = 0; life < 30; ++life) {
        shared->round = kept;
        auto child = ::fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            auto game = store();
            for (int32_t round = kept + 1;; ++round) {
                game.setInt("round", round);
                game.setText("filler", std::string(20000 + round % 7 * 9000, 'x'));
                game.setText("end", std::to_string(round)); // written together with "round"
                game.setSecret("token", std::to_string(round));
                game.tick(double(round - kept) / RoundsPerSecond);
                shared->round = round;
            }
        }
        // Waits until the process has changed the values often enough. A fixed time could be too short on a
        // slow disk.
        for (int32_t enough = kept + int32_t(random() % (3 * RoundsPerSecond)); shared->round < enough;) {
            ASSERT_EQ(::waitpid(child, nullptr, WNOHANG), 0) << "the process ended by itself";
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        // After a random delay, the kill can interrupt a write at any point.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 2000));
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);

        auto next = store();
        ASSERT_THAT(log, ElementsAre()) << "life " << life;
        kept = next.getInt("round");
        ASSERT_GE(kept, shared->round - RoundsPerSecond) << "life " << life;
        ASSERT_EQ(next.getText("end", "0"), std::to_string(kept));
        ASSERT_GE(std::stoi(next.getText("token", "0")), shared->round - RoundsPerSecond);
        next.setSecret("token", std::to_string(kept)); // both files start the next run with the same value
    }
    EXPECT_GT(kept, 100) << "hardly anything was written: this proves little";
    ::munmap(shared, sizeof(Progress));

    // Half-written files are deleted once they are so old that no running process can still need them.
    auto hourAgo = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (auto& entry : fs::directory_iterator(folder)) fs::last_write_time(entry, hourAgo);
    EXPECT_EQ(store().getInt("round"), kept);
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
}

} // namespace
