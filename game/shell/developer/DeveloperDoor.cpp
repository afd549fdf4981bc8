#include "shell/developer/DeveloperDoor.h"

#include "shell/SceneManager.h"
#include "shell/developer/DeveloperAccess.h"

DeveloperDoor::DeveloperDoor(Button& door, Input& field) : field(field) {
    door.show(!developerAccess().code.empty());
    door.onClick = [this] { knock(); };
    field.hide();
}

void DeveloperDoor::knock() {
    constexpr int TapsForTheField = 10;
    if (++count == TapsForTheField) field.show();
    if (count <= TapsForTheField || field.text.get() != developerAccess().code) return;
    developerAccess().isGranted = true;
    sceneManager().GoToDebugScene();
}
