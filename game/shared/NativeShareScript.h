#pragma once

#include "platform/Device.h"
#include "platform/Object.h"

#include <functional>
#include <string>

/// Sends a screenshot or a support mail through another app on the device, and calls `onReturn` when the
/// player returns to the game.
class NativeShareScript : public Object {
public:
    using Object::Object;

    /// Shares a screenshot with a text. If no screenshot can be taken, shares only the text.
    void ShareScreenshotInAnroid(const std::string& subject, const std::string& message,
                                 std::function<void()> onReturn = {});
    /// Opens a mail to the developers, with an attached file that describes the issue, the device and the
    /// player. `onOpened` receives whether a mail app was opened.
    void AndroidSendMailWithText(const std::string& subject, const std::string& message,
                                 const std::string& issue, std::function<void()> onReturn = {},
                                 Reply<bool> onOpened = {});

protected:
    void focused(bool on) override { isFocus = on; }

private:
    void Share(const SharedContent& sharing, std::function<void()> onReturn);
    Routine WaitForReturn(std::function<void()> onReturn);

    bool isFocus = true;
};
