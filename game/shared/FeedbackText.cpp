/*
 * Assembles the text of a feedback mail from separate pieces. `matchLines` starts with a line
 * break so that it can follow the campaign level directly, while `deviceLines` relies on the blank
 * line that `feedbackText` puts before it.
 */
#include "shared/FeedbackText.h"

#include "platform/App.h"
#include "platform/Device.h"
#include "shared/services/Backend.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

std::string deviceLines() {
    auto& device = app().device();
    // Without an `Account` object the user id stays empty, and the other lines are still written.
    auto* account = find<Account>();
    return "Model:" + device.name + device.model + "\nPlatform:" + device.platform +
           "\nOS vesion:" + device.osText + "\nApp Version:" + device.version +
           "\nUserId:" + (account ? account->getCurrentUserId() : "") +
           "\nUser Name:" + PlayerIdentity::MyName();
}

std::string matchLines() {
    auto& match = localStorage();
    return "\nLast GameId:" + match.getLastGameId() +
           "\nLast GS Id:" + std::to_string(match.getLastServerId()) + "\nLast PK:" + match.getPlayerKey();
}

std::string feedbackText() {
    return "Feedback: \n\n" + deviceLines() + "\nLast Level " + std::to_string(campaignStats().level) +
           matchLines();
}
