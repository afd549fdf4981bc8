#include "backend/hub/ServerEvents.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Log.h"

namespace {
/// Returns the path of the player's `EventData` record.
DatabaseReference eventsNode() { return hub().ownRecord(addresses().EventURL, "E"); }
} // namespace

void ServerEvents::started() {
    cloud().auth.onStateChanged.connect(this, [this] { _eventRef.stop(); });
}

/// Reports each event that the server stores for the player.
void ServerEvents::AddEventListener() {
    _eventRef = eventsNode().listen(this, [this](const Snapshot& value) {
        if (!value.exists()) return;
        auto event = readRecord<EventData>(value.value());
        if (event)
            EventCallback(*event);
        else
            logLine("invalid event from the server: " + event.problem);
    });
}

void ServerEvents::ClearEventData(const std::string& child) { (eventsNode() / child).remove(); }
