#include "backend/hub/OwnPresence.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"

OwnPresence::OwnPresence() {
    provide<OwnPresence>(*this);
    provide<Presence>(*this);
}

void OwnPresence::started() {
    cloud().auth.onStateChanged.connect(this, [this] { presence.reset(); });
    cloud().session.onBackFromAbsence.connect(this, [this] { writePresence(); });
}

void OwnPresence::paused(bool on) {
    if (!on) writePresence();
}

void OwnPresence::MarkePresence() {
    presence = 1;
    writePresence();
}

void OwnPresence::writePresence() {
    if (!presence) return;
    Current_Presence(*presence);
    hub().own(addresses().PresenceUrl, "P").setWhenGone(0);
}

void OwnPresence::Current_Presence(int state) {
    if (presence) presence = state;
    hub().own(addresses().PresenceUrl, "P").set(state);
}

void OwnPresence::CancelPresence() {
    Current_Presence(0);
    presence.reset();
    hub().own(addresses().PresenceUrl, "P").cancelWhenGone();
}
