#include "platform/FolderLock.h"
#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

#include <csignal>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Tests a data folder that belongs to another user. Each check runs in a process of its own, without root's
/// rights.
struct FolderLockTest : testing::Test {
    fs::path folder = testing::TempDir() + "FolderLockTest" + std::to_string(::getpid());
    fs::path file = folder / "preferences.json";

    FolderLockTest() {
        fs::create_directories(folder);
        fs::permissions(folder, fs::perms::all);
        std::ofstream(file) << R"({"coins": 5})";
        fs::permissions(file, fs::perms::none);
    }
    ~FolderLockTest() override { fs::remove_all(folder); }
    template <class F> static void expect(F&& isSo) {
        auto ask = [&] {
            bool isRoot = ::getuid() == 0;
            std::_Exit((!isRoot || ::setuid(65534) == 0) && isSo() ? 0 : 1);
        };
        EXPECT_EXIT(ask(), testing::ExitedWithCode(0), "");
    }
};

TEST_F(FolderLockTest, UnreadableFileIsReportedAndLeftUnchanged) {
    expect([&] { return FolderLock(folder).inaccessiblePath == file; });
    expect([&] {
        PreferenceStore(folder).setInt("coins", 7);
        return std::distance(fs::directory_iterator(folder), {}) == 1 && fs::file_size(file) == 12;
    });
}

TEST_F(FolderLockTest, ReadOnlyFolderIsReported) {
    fs::remove(file);
    expect([&] { return FolderLock(folder).refusal.empty(); });
    expect([&] { // a full disk may still have space for a small file
        std::signal(SIGXFSZ, SIG_IGN);
        rlimit most{48'000, 48'000};
        return ::setrlimit(RLIMIT_FSIZE, &most) == 0 && FolderLock(folder).inaccessiblePath == folder;
    });
    fs::permissions(folder, fs::perms::owner_read | fs::perms::owner_exec | fs::perms::others_read |
                                fs::perms::others_exec);
    expect([&] { return FolderLock(folder).inaccessiblePath == folder; });
    EXPECT_EQ(FolderLock("/proc/nowhere").inaccessiblePath, "/proc/nowhere");
    fs::permissions(folder, fs::perms::all);
}

} // namespace
