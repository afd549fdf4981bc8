/*
 * A button for what needs a connection. Without one, or without a checker to ask, a press that may
 * be made shows a toast and still counts as taken.
 */
#include "shell/ButtonScript.h"

#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"

bool ButtonScript::press() {
    if (auto* internet = find<InternetCheck>(); internet && internet->IsConnected()) return Button::press();
    if (!canTouch()) return false;
    if (auto* toasts = find<Toasts>()) toasts->ShowToast("check_your_internet_and_try_again");
    return true;
}
