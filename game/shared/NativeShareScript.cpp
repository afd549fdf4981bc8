#include "shared/NativeShareScript.h"

#include "platform/App.h"
#include "shared/SupportMail.h"

void NativeShareScript::ShareScreenshotInAnroid(const std::string& subject, const std::string& message,
                                                std::function<void()> done) {
    Sharing what{subject, message};
    auto* device = find<DeviceActions>();
    if (!device || app().dataFolder().empty()) return Share(what, std::move(done));
    auto file = app().dataFolder() + "/current_screenshot.png";
    device->capture(file, {this, [=, this](bool taken) mutable {
                               if (taken) what.file = file;
                               Share(what, done);
                           }});
}

void NativeShareScript::AndroidSendMailWithText(const std::string& subject, const std::string& message,
                                                const std::string& issue, std::function<void()> done,
                                                Reply<bool> taken) {
    Share({.subject = subject,
           .text = message,
           .file = SupportMail::CreateIssueMailDetailText(issue),
           .app = SupportMail::MAIL_APP,
           .mailTo = SupportMail::CONTACT_US_EMAIL,
           .taken = std::move(taken)},
          std::move(done));
}

void NativeShareScript::Share(const Sharing& what, std::function<void()> done) {
    if (auto* device = find<DeviceActions>())
        device->share(what);
    else
        what.taken(false);
    run("Share", WaitForReturn(std::move(done)));
}

Routine NativeShareScript::WaitForReturn(std::function<void()> done) {
    co_await until([this] { return isFocus; });
    if (done) done();
}
