/*
 * Registers the scene name under which the app creates `StartUpScene`.
 */
#include "app/ScreenRows.h"
#include "home/startup/StartUp.h"

namespace {

const ScreenRows startUpScreens{{"StartUpScene", [] { app().scenes().root()->make<StartUpScene>(); }}};

} // namespace
