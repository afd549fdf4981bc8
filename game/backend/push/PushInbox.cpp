#include "backend/push/PushInbox.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "platform/PreferenceStore.h"

using Messages = TextMap<PushMessage>;
using Ids = std::vector<std::string>;

/// Listens to the messages that other players send to this player.
void PushInbox::open(const std::string& uid) {
    if (listener || uid.empty()) return;
    inboxNode = cloud().database(addresses().PushUrl) / "I" / uid;
    reportedIdsKey = cloud().session.preferenceKey("pushesTold/" + uid);
    isFirstUpdate = true;
    listener =
        inboxNode.listen(this, [this](const Snapshot& inbox) { inbox.ok() ? handleInbox(inbox) : close(); });
}

// Reports new messages, and deletes them on the server. This device stores a message's id until the server
// has deleted the message, so that it isn't reported twice.
void PushInbox::handleInbox(const Snapshot& inbox) {
    auto& store = app().preferences();
    auto reportedIds = readRecordText<Ids>(store.getText(reportedIdsKey)).value_or(Ids{});
    bool isFirstInbox = std::exchange(isFirstUpdate, false); // its messages arrived while the app was closed

    Ids currentIds;
    std::vector<PushMessage> newMessages;
    for (auto& [id, message] : inbox.as<Messages>().value_or(Messages{})) {
        currentIds.push_back(id);
        bool isNew = std::ranges::find(reportedIds, id) == reportedIds.end();
        if (isNew) newMessages.push_back(message);
        // A message that was reported before the app was closed is still there if its deletion was lost. So
        // it is deleted again.
        if (isNew || isFirstInbox) (inboxNode / id).remove();
    }
    if (currentIds != reportedIds)
        currentIds.empty() ? store.remove(reportedIdsKey)
                           : store.setText(reportedIdsKey, recordText(currentIds));
    if (!newMessages.empty()) store.flush();
    // Opens the latest challenge that arrived while the app was closed, as if the player had tapped its
    // notification.
    auto lastChallenge = std::find_if(newMessages.rbegin(), newMessages.rend(),
                                      [](auto& message) { return message.isChallenge(); });
    if (isFirstInbox && lastChallenge != newMessages.rend()) lastChallenge->opened = true;
    for (auto& message : newMessages) onMessage(message);
}
