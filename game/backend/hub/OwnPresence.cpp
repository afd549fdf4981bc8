#include "backend/hub/OwnPresence.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "platform/Scenes.h"
#include "rules/ConstantsMp.h"
#include "shell/SceneManager.h"

namespace {
/// Returns the path of the player's presence on the server, which friends read.
DatabaseReference presenceNode() { return hub().ownRecord(addresses().PresenceUrl, "P"); }
} // namespace

OwnPresence::OwnPresence() {
    provide<OwnPresence>(*this);
    provide<Presence>(*this);
}

void OwnPresence::started() {
    cloud().auth.onStateChanged.connect(this, [this] { stopListening(); });
    cloud().session.onBackFromAbsence.connect(this, [this] {
        if (presence) startListening();
    });
}

/// When the home screen opens, changes the presence from "in a match" to "online". Not all code that leaves a
/// match does this.
void OwnPresence::frame() {
    bool isNewScene = lastScene != app().scenes().count();
    lastScene = app().scenes().count();
    bool isHome = SceneManager::GetCurrentSceneName() == SceneManager::maineMenuSceneName2;
    if (isNewScene && isHome && presence == ConstantsMp::PRESENCE_IN_A_MATCH)
        Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
}

void OwnPresence::MarkePresence() {
    // The player can link a social login after a match, and is then still in that match for their friends.
    if (!presence) presence = ConstantsMp::PRESENCE_AT_HOME;
    startListening();
}

/// Listens to the player's presence on the server. Called again after a long loss of the connection, because
/// a listener ignores a value that equals its last one, such as a second "away".
void OwnPresence::startListening() {
    presenceNode().setWhenGone(Away); // the server writes this when the device has been offline for long
    presenceListener = presenceNode().listen(this, [this](const Snapshot& value) {
        if (!value.ok()) return;
        // Another device of the player may have set a lower presence. Friends must see the highest one: "in a
        // match" is above "online", and "online" above "away".
        if (value.as<int>().value_or(Away) < presence) Current_Presence(*presence);
    });
}

void OwnPresence::stopListening() {
    presence.reset();
    presenceListener.stop();
}

void OwnPresence::Current_Presence(int state) {
    if (presence) presence = state;
    presenceNode().set(state);
}

void OwnPresence::CancelPresence() {
    Current_Presence(Away);
    stopListening();
    presenceNode().cancelWhenGone();
}
