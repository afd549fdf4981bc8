#include "app/ScreenRows.h"

namespace {

void openHome() { app().scenes().load("MainMenu_NewUI"); }

const ScreenRows rows{
    {"MainMenuUI", openHome},
    {"PlayButtons", openHome},
};

} // namespace
