#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "records/PushMessage.h"

/// Empties the place where the server puts a player's messages: each is told once, whatever becomes of the
/// line or the program.
class PushInbox : public Object {
public:
    explicit PushInbox(Object& parent) : Object(parent) {}

    /// That player's; it stays open until `close`.
    void open(const std::string& uid);
    void close() { listening.stop(); }

    /// Oldest first. Of the challenges that were there before the last one is `opened`.
    Event<const PushMessage&> onMessage;

private:
    void take(const Snapshot& inbox);

    DatabaseReference place;
    Listening listening;
    std::string toldKey;
    bool isFirstLook = true;
};
