/*
 * Ties the name "ExitApp" to an action that loads "ExitScene".
 */
#include "app/ScreenRows.h"

namespace {

const ScreenRows exitScreens{
    {"ExitApp", [] { app().scenes().load("ExitScene"); }},
};

} // namespace
