#pragma once

#include "platform/Device.h"
#include "platform/Object.h"

#include <functional>
#include <string>

/// Hands a picture of the game or a support mail to the player's other apps, and tells when the player is
/// back.
class NativeShareScript : public Object {
public:
    using Object::Object;

    /// Shares the screen as it is drawn now; the text alone where no picture can be taken.
    void ShareScreenshotInAnroid(const std::string& subject, const std::string& message,
                                 std::function<void()> done = {});
    /// Mails the makers a file with the issue, the device and the player. `taken`: see `Sharing`.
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
