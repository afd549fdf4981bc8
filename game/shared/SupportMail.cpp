/*
 * Assembles support texts from shared blocks about the device, the player and the last match, then
 * hands them over in one of three ways. Mails go through `sendEmail`, which opens a "mailto:"
 * link; `reportText` returns its text to the caller; and `CreateIssueMailDetailText` writes a file
 * for an attachment. The blocks begin with a line break, except `deviceLines`, so that one must
 * come first.
 */
#include "shared/SupportMail.h"

#include "platform/App.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/Texts.h"
#include "shared/Url.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"
#include "shared/services/Sound.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

#include <fstream>

namespace {

std::string deviceLines() {
    auto& device = app().device();
    auto* account = find<Account>();
    // The user id stays blank if there is no `Account` service.
    return "Model:" + device.name + device.model + "\nPlatform:" + device.platform +
           "\nOS vesion:" + device.osText + "\nApp Version:" + device.version +
           "\nUserId:" + (account ? account->getCurrentUserId() : "") +
           "\nUser Name:" + PlayerIdentity::MyName();
}

std::string languageLine() { return "\nLanguage: " + app().singleton<Texts>().languageName(); }

std::string matchLines() {
    auto& match = localStorage();
    return "\nLast GameId:" + match.getLastGameId() +
           "\nLast GS Id:" + std::to_string(match.getLastServerId()) + "\nLast PK:" + match.getPlayerKey();
}

} // namespace

std::string SupportMail::mailLink(const std::string& address, const std::string& subject,
                                  const std::string& body) {
    // Encoding keeps the text inside its field: "a & b" becomes "a%20%26%20b", while a bare "&"
    // would end the body early.
    return "mailto:" + address + "?subject=" + urlComponent(subject) + "&body=" + urlComponent(body);
}

void SupportMail::sendEmail(const std::string& address, const std::string& subject, const std::string& body) {
    // Without `DeviceActions` no mail opens, and the caller isn't told.
    if (auto* device = find<DeviceActions>()) device->openLink(mailLink(address, subject, body));
}

void SupportMail::SendFeedback() {
    if (auto* sound = find<Sound>()) sound->play(Clip::Button);
    sendEmail(CONTACT_US_EMAIL, CONTACT_US_TITLE,
              "Feedback: \n\n" + deviceLines() + "\nLast Level " + std::to_string(campaignStats().level) +
                  matchLines());
}

std::string SupportMail::reportText() {
    return "Feedback: \n\n" + deviceLines() + "\nLast Level:" + std::to_string(campaignStats().level) +
           matchLines();
}

void SupportMail::WriteMail(const std::string& subject) {
    sendEmail(CONTACT_US_EMAIL, subject + " " + app().device().version,
              app().singleton<Texts>().translate("write_to_us_body").value_or("") + "\n\n\n Feedback: \n\n" +
                  deviceLines() + languageLine() + matchLines());
}

std::string SupportMail::CreateDetailString(const std::string& issue) {
    return "Issue: " + issue + "\n\n" + deviceLines() + languageLine();
}

std::string SupportMail::CreateIssueMailDetailText(const std::string& issue) {
    if (app().dataFolder().empty()) return "";
    auto path = app().dataFolder() + "/detail.txt";
    // The file name is fixed, so each call replaces the previous details.
    std::ofstream file(path, std::ios::trunc);
    file << CreateDetailString(issue);
    // Closing writes out the buffered text, so the stream is tested only afterwards. A file that
    // couldn't be opened fails this test too.
    if (file.close(); file) return path;
    logFailure("The details for a support mail could not be written.");
    return "";
}
