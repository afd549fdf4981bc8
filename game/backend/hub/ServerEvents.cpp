#include "backend/hub/ServerEvents.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Log.h"

void ServerEvents::started() {
    cloud().auth.onStateChanged.connect(this, [this] { _eventRef.stop(); });
}

void ServerEvents::AddEventListener() {
    _eventRef = hub().ownRecord(addresses().EventURL, "E").listen(this, [this](const Snapshot& value) {
        if (!value.exists()) return;
        auto event = readRecord<EventData>(value.value());
        event ? EventCallback(*event) : logLine("invalid event from the server: " + event.problem);
    });
}

void ServerEvents::ClearEventData(const std::string& child) {
    (hub().ownRecord(addresses().EventURL, "E") / child).remove();
}
