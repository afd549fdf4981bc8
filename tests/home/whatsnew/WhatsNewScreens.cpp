#include "app/ScreenRows.h"
#include "home/whatsnew/WhatsNewPopup.h"

namespace {

void open(int page) {
    auto& popup = app().scenes().root()->make<WhatsNewPopup>();
    while (popup.page < page) popup.ForwardArrow.onClick();
}

const ScreenRows rows{
    {"WhatsNewPopup", [] { open(0); }},
    {"WhatsNewPopup/Second", [] { open(1); }},
    {"WhatsNewPopup/Third", [] { open(2); }},
};

} // namespace
