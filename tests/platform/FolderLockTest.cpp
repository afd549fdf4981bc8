#include "platform/FolderLock.h"
#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

#include <csignal>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Fixture with a data folder, in which the app can't read the preferences.
struct FolderLockTest : testing::Test {
    fs::path folder = testing::TempDir() + "FolderLockTest" + std::to_string(::getpid());
    fs::path file = folder / "preferences.json";
    const std::string content = R"({"coins": 5})";

    FolderLockTest() {
        fs::create_directories(folder);
        fs::permissions(folder, fs::perms::all);
        std::ofstream(file) << content;
        fs::permissions(file, fs::perms::none);
    }
    ~FolderLockTest() override { fs::remove_all(folder); }
    /// Expects that `condition` returns true in a process without root's rights, because root can read and
    /// write all files.
    template <class F> static void expectWithoutRootRights(F&& condition) {
        auto check = [&] {
            constexpr uid_t Nobody = 65534;
            bool isRoot = ::getuid() == 0;
            std::_Exit((!isRoot || ::setuid(Nobody) == 0) && condition() ? 0 : 1);
        };
        EXPECT_EXIT(check(), testing::ExitedWithCode(0), "");
    }
};

TEST_F(FolderLockTest, UnreadableFileIsReportedAndLeftUnchanged) {
    expectWithoutRootRights([&] { return FolderLock(folder).inaccessiblePath == file; });
    expectWithoutRootRights([&] { // must neither change the file nor create another
        PreferenceStore(folder).setInt("coins", 7);
        return std::distance(fs::directory_iterator(folder), {}) == 1 &&
               fs::file_size(file) == content.size();
    });
}

TEST_F(FolderLockTest, ReadOnlyFolderIsReported) {
    fs::remove(file);
    expectWithoutRootRights([&] { return FolderLock(folder).refusal.empty(); }); // still writable
    expectWithoutRootRights([&] { // a full disk, which still has space for a small file
        std::signal(SIGXFSZ, SIG_IGN);
        rlimit most{48'000, 48'000}; // bytes of a file
        return ::setrlimit(RLIMIT_FSIZE, &most) == 0 && FolderLock(folder).inaccessiblePath == folder;
    });
    fs::permissions(folder, fs::perms::owner_read | fs::perms::owner_exec | fs::perms::others_read |
                                fs::perms::others_exec);
    expectWithoutRootRights([&] { return FolderLock(folder).inaccessiblePath == folder; });
    EXPECT_EQ(FolderLock("/proc/nowhere").inaccessiblePath, "/proc/nowhere") << "can't be created";
    fs::permissions(folder, fs::perms::all);
}

} // namespace
