#include <filesystem>
#include <gmock/gmock.h>

int main(int argc, char** argv) {
    std::filesystem::current_path(SOURCE_DIR); // tests find their files from there
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
