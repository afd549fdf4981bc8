#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "records/PushMessage.h"

/// `PushInbox` takes the player's messages from the server and deletes them there. Each message is reported
/// once, even if the connection is lost or the program ends.
class PushInbox : public Object {
public:
    explicit PushInbox(Object& parent) : Object(parent) {}

    /// Starts to receive this player's messages, until `close` is called.
    void open(const std::string& uid);
    void close() { listener.stop(); }

    /// Raised for each new message, oldest first.
    Event<const PushMessage&> onMessage;

private:
    void handleInbox(const Snapshot& inbox);

    DatabaseReference inboxNode;
    Subscription listener;
    std::string reportedIdsKey;
    bool isFirstUpdate = true;
};
