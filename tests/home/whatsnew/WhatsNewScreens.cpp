/*
 * Lists tour pages as screens, each with its own popup tapped forward to a zero-based page, which
 * must exist or the loop never ends.
 */
#include "app/ScreenRows.h"
#include "home/whatsnew/WhatsNewPopup.h"

namespace {

void openTourAt(int page) {
    auto& popup = app().scenes().root()->make<WhatsNewPopup>();
    while (popup.page < page) popup.ForwardArrow.onClick();
}

const ScreenRows whatsNewScreens{
    {"WhatsNewPopup", [] { openTourAt(0); }},
    {"WhatsNewPopup/Second", [] { openTourAt(1); }},
    {"WhatsNewPopup/Third", [] { openTourAt(2); }},
};

} // namespace
