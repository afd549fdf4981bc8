#include "backend/push/PushInbox.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "platform/PreferenceStore.h"

using Messages = TextMap<PushMessage>;
using Ids = std::vector<std::string>;

void PushInbox::open(const std::string& uid) {
    if (listening || uid.empty()) return;
    place = cloud().database(addresses().PushUrl) / "I" / uid;
    toldKey = cloud().session.preferenceKey("pushesTold/" + uid);
    isFirstLook = true;
    listening = place.listen(this, [this](const Snapshot& inbox) { inbox.ok() ? take(inbox) : close(); });
}

// Reports new messages, and deletes them on the server. This device stores a message's id until the server
// has deleted the message, so that it isn't reported twice.
void PushInbox::take(const Snapshot& inbox) {
    auto& store = app().preferences();
    auto told = readRecordText<Ids>(store.getText(toldKey)).value_or(Ids{});
    bool wereKept = std::exchange(isFirstLook, false);

    Ids present;
    std::vector<PushMessage> news;
    for (auto& [id, message] : inbox.as<Messages>().value_or(Messages{})) {
        present.push_back(id);
        bool isNew = std::ranges::find(told, id) == told.end();
        if (isNew) news.push_back(message);
        if (isNew || wereKept) (place / id).remove();
    }
    if (present != told)
        present.empty() ? store.remove(toldKey) : store.setText(toldKey, recordText(present));
    if (!news.empty()) store.flush();
    // Opens the latest challenge that arrived while the app was closed, as if the player had tapped its
    // notification.
    auto last = std::find_if(news.rbegin(), news.rend(), [](auto& one) { return one.isChallenge(); });
    if (wereKept && last != news.rend()) last->opened = true;
    for (auto& message : news) onMessage(message);
}
