/*
 * Shows the overlay of a `ProgressBar` that must already exist.
 */
#include "app/ScreenRows.h"
#include "shell/waiting/ProgressBar.h"

namespace {

const ScreenRows waitingScreens{
    {"ProgressBar", [] { find<ProgressBar>()->Show(); }},
};

} // namespace
