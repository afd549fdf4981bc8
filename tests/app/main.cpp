#include "app/GameWindow.h"

#include <QGuiApplication>

#include <filesystem>
#include <gmock/gmock.h>

int main(int argc, char** argv) {
    std::filesystem::current_path(SOURCE_DIR); // tests use paths relative to the source folder
    qputenv("QT_QPA_PLATFORM", "offscreen");   // draws without a display
    qputenv("QT_QUICK_BACKEND", "software");
    AnimationClock::instance(); // must exist before the first window opens
    QGuiApplication program(argc, argv);
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
