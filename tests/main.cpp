#include "server/PostgresShelf.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace {

/// Returns a filter for the tests whose result can depend on the server's storage.
std::string serverTests() {
    std::string names;
    auto& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i)
        if (auto& suite = *all.GetTestSuite(i); suite.total_test_count()) {
            std::string file = suite.GetTestInfo(0)->file();
            for (auto* folder : {"tests/server/", "tests/backend/cloud/", "tests/backend/hub/"})
                if (file.find(folder) != file.npos) names += std::string(suite.name()) + ".*:";
        }
    return names;
}

} // namespace

int main(int argc, char** argv) {
    std::filesystem::current_path(SOURCE_DIR); // tests use paths relative to the source folder
    testing::InitGoogleMock(&argc, argv);
    if (PostgresShelf::address() && GTEST_FLAG_GET(filter) == "*") GTEST_FLAG_SET(filter, serverTests());
    return RUN_ALL_TESTS();
}
