/*
 * Counts taps to reveal the code field, then compares the code on later taps.
 */
#include "shell/developer/DeveloperDoor.h"

#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"

DeveloperDoor::DeveloperDoor(Button& door, Input& codeField) : codeField(codeField) {
    door.show(!developerAccess().code.empty());
    // The handler keeps `this`, so this object must not move or be destroyed while the button can
    // be tapped.
    door.onClick = [this] { handleTap(); };
    codeField.hide();
}

void DeveloperDoor::handleTap() {
    constexpr int TapsForTheField = 10;
    if (++tapCount == TapsForTheField) codeField.show();
    // The tenth tap only shows the field; the eleventh is the first that checks the code.
    if (tapCount <= TapsForTheField || codeField.text.get() != developerAccess().code) return;
    developerAccess().isGranted = true;
    sceneManager().GoToDebugScene();
}
