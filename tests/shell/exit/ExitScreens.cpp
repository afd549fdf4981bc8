#include "app/ScreenRows.h"

namespace {

const ScreenRows rows{
    {"ExitApp", [] { app().scenes().load("ExitScene"); }},
};

} // namespace
