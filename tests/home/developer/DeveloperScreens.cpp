#include "app/ScreenRows.h"
#include "home/developer/Aids.h"

namespace {

DebugModes& openWithAll() {
    app().make<Aids>();
    app().device().os = 'a';
    return openDebugScene();
}

const ScreenRows developerScreens{
    {"DebugModes", openWithAll},
    {"DebugModes/Tools",
     [] {
         auto& scene = openWithAll();
         scene.nextBtn.press();
         scene.next.localPattern.type("two");
         scene.next.localPattern.applyBtn.press();
     }},
    {"DebugModes/FewTools", [] { openDebugScene().nextBtn.press(); }},
    {"DebugModes/Ping",
     [] {
         auto& scene = openWithAll();
         scene.nextBtn.press();
         scene.next.internetBtn.press();
         scene.next.OpenInternetPanel.IpAddress = "IP Address : 2001:0db8:85a3:1111:2222:8a2e:0370:7334";
     }},
};

} // namespace
