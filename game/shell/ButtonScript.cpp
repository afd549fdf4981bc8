/*
 * Tests the connection at each press, before the base class can act.
 */
#include "shell/ButtonScript.h"

#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"

bool ButtonScript::press() {
    if (hasInternet()) return Button::press();
    // `Button::press` is bypassed offline, so the press must be accepted here.
    if (!acceptPress()) return false;
    if (auto* toasts = find<Toasts>()) toasts->ShowToast("check_your_internet_and_try_again", {}, 2);
    return true;
}
