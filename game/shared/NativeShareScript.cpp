/*
 * Hands content to another app through `DeviceActions` and then waits for the game to have focus.
 * Both public methods fill a `SharedContent` and end in `Share`, which starts the `WaitForReturn`
 * routine. `focused` sets the flag that this routine waits for.
 */
#include "shared/NativeShareScript.h"

#include "platform/App.h"
#include "shared/SupportMail.h"

/// Takes a screenshot, and lets the player share it through another app. Then runs `onReturn`.
void NativeShareScript::ShareScreenshotInAnroid(const std::string& subject, const std::string& message,
                                                std::function<void()> onReturn) {
    SharedContent sharing{subject, message};
    auto* device = find<DeviceActions>();
    if (!device || app().dataFolder().empty()) return Share(sharing, std::move(onReturn));
    auto file = app().dataFolder() + "/current_screenshot.png";
    // The callback keeps its own copies of `sharing` and `onReturn`, because it can run after this
    // method has returned. If the capture fails, `file` stays unset.
    device->capture(file, {this, [=, this](bool isCaptured) mutable {
                               if (isCaptured) sharing.file = file;
                               Share(sharing, onReturn);
                           }});
}

void NativeShareScript::AndroidSendMailWithText(const std::string& subject, const std::string& message,
                                                const std::string& issue, std::function<void()> onReturn,
                                                Reply<bool> onOpened) {
    Share({.subject = subject,
           .text = message,
           .file = SupportMail::CreateIssueMailDetailText(issue), // path of a file about the issue
           .app = SupportMail::MAIL_APP,
           .mailTo = SupportMail::CONTACT_US_EMAIL,
           .onShared = std::move(onOpened)},
          std::move(onReturn));
}

void NativeShareScript::Share(const SharedContent& sharing, std::function<void()> onReturn) {
    if (auto* device = find<DeviceActions>())
        device->share(sharing);
    else
        sharing.onShared(false);
    // Also runs when there is no `DeviceActions`, so that the caller's `onReturn` isn't lost.
    run("Share", WaitForReturn(std::move(onReturn)));
}

Routine NativeShareScript::WaitForReturn(std::function<void()> onReturn) {
    co_await until([this] { return isFocus; });
    if (onReturn) onReturn();
}
