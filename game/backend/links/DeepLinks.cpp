#include "backend/links/DeepLinks.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/links/InviteLinks.h"
#include "platform/Device.h"
#include "shared/Url.h"
#include "shared/services/Answers.h"
#include "shared/services/PrivateRooms.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

void DeepLinks::open(const std::string& link) {
    App::Enter in(app()); // needed because links are also opened between two frames
    connectionListener.stop();
    pendingShortPath.clear();
    auto prefix = addresses().dynamicLinkUrl + "/";
    if (!link.starts_with(prefix)) return OnDynamicLink(link);
    // Removes everything after "?" or "#", because other apps append parameters to the links that they pass
    // on.
    pendingShortPath = link.substr(prefix.size(), link.find_first_of("?#", prefix.size()) - prefix.size());
    if (pendingShortPath.empty()) return;
    connectionListener = cloud().session.whenConnected(this, [this] { requestLongLink(); });
}

void DeepLinks::requestLongLink() {
    auto onReply = [this, requestedPath = pendingShortPath](HttpResponse reply) {
        bool isAnswered = reply.status != 0; // otherwise the next connection tries again
        if (requestedPath != pendingShortPath || !isAnswered) return;
        connectionListener.stop();
        pendingShortPath.clear();
        reply.ok() ? OnDynamicLink(reply.body)
                   : queueToast("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper");
    };
    cloud().send({.url = addresses().shortLinkService + "/" + urlComponent(pendingShortPath)},
                 {this, onReply});
}

/// Joins the room of an invite link. Other links are ignored, and so are all links during an online match.
void DeepLinks::OnDynamicLink(const std::string& link) {
    auto invitation = Invitation::read(link);
    auto& scene = SceneManager::GetCurrentSceneName();
    if (!invitation || (SceneManager::isAtOnlineMatch() && userPrefs().IsGameRunning)) return;
    bool isBeforeHome =
        scene.empty() || scene == SceneManager::splashSceneName || scene == SceneManager::loginSceneName;
    if (isBeforeHome || !find<PrivateRooms>())
        dynamicLinkResponse = invitation; // the home screen joins the room when it opens
    else
        onDynamicLinkProcessing(*invitation);
}
