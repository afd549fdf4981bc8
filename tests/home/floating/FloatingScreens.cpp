/*
 * Registers rows that show the home screen with a floating icon, once with a short caption and
 * once with a longer one.
 */
#include "app/ScreenRows.h"
#include "home/floating/FloatingWeb.h"

namespace {

void openHomeWithCaption(const char* caption) {
    // Must exist before home opens, because it answers the request for the icon's image.
    app().make<FloatingWeb>();
    openHomeWith({.isShown = true,
                  .imageUrl = FloatingWeb::Address,
                  .caption = caption,
                  .actionType = FloatingAction::FloatingIconData::Code,
                  .action = "gc"}); // a match on this device, which is always available
    for (int frame = 0; frame < 5; ++frame) app().tick(0.05, 0);
}

const ScreenRows floatingScreens{
    {"FloatingIconManager", [] { openHomeWithCaption("whatsnew"); }},
    {"FloatingIconManager/TwoLines", [] { openHomeWithCaption("Play with friends"); }},
};

} // namespace
