#include "app/ScreenRows.h"
#include "shell/waiting/ProgressBar.h"

namespace {

const ScreenRows rows{
    {"ProgressBar", [] { find<ProgressBar>()->Show(); }},
};

} // namespace
