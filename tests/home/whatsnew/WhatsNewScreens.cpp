#include "app/ScreenRows.h"
#include "home/whatsnew/WhatsNewPopup.h"

namespace {

void openAt(int page) {
    auto& popup = app().scenes().root()->make<WhatsNewPopup>();
    while (popup.page < page) popup.ForwardArrow.onClick();
}

const ScreenRows whatsNewScreens{
    {"WhatsNewPopup", [] { openAt(0); }},
    {"WhatsNewPopup/Second", [] { openAt(1); }},
    {"WhatsNewPopup/Third", [] { openAt(2); }},
};

} // namespace
