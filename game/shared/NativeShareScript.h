#pragma once

#include "platform/Device.h"
#include "platform/Object.h"

#include <functional>
#include <string>

/// Shares a screenshot or a support mail through the player's other apps, and reports when the player returns
/// to the game.
class NativeShareScript : public Object {
public:
    using Object::Object;

    /// Shares a screenshot with a text. If no screenshot can be taken, shares only the text.
    void ShareScreenshotInAnroid(const std::string& subject, const std::string& message,
                                 std::function<void()> done = {});
    /// Sends the developers a mail with a file that describes the issue, the device and the player. For
    /// `taken`, see `Sharing`.
    void AndroidSendMailWithText(const std::string& subject, const std::string& message,
                                 const std::string& issue, std::function<void()> done = {},
                                 Reply<bool> taken = {});

protected:
    void focused(bool on) override { isFocus = on; }

private:
    void Share(const Sharing& what, std::function<void()> done);
    Routine WaitForReturn(std::function<void()> done);

    bool isFocus = true;
};
