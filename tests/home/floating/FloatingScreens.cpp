#include "app/ScreenRows.h"
#include "home/floating/FloatingWeb.h"

namespace {

void openWith(const char* caption) {
    app().make<FloatingWeb>();
    openHomeWith({1, FloatingWeb::Address, caption, 1, "gc"});
    for (int frame = 0; frame < 5; ++frame) app().tick(0.05, 0);
}

const ScreenRows floatingScreens{
    {"FloatingIconManager", [] { openWith("whatsnew"); }},
    {"FloatingIconManager/TwoLines", [] { openWith("Play with friends"); }},
};

} // namespace
