#include "backend/links/InviteLinks.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/links/DeepLinks.h"
#include "backend/links/DynamicLinkComponents.h"
#include "shared/services/PrivateRooms.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

/// Returns an invite link to a room, and what a device without the game opens instead.
DynamicLinkComponents CreateDynamicLinkComponents(const std::string& roomId, int betId, GameModeEnum mode) {
    constexpr int FirstVersionWithLinks = 485;
    auto& urls = addresses();
    // `iOS` and `android` contain the app's id, and the store's page for devices without the app. `iOS`
    // repeats both for iPads.
    return {.link = Invitation{roomId, betId, mode, chosenMatch().PrivateRoomType}.link(urls.inviteLinkBase),
            .prefix = urls.dynamicLinkUrl,
            .iOS = {urls.appIdentifier, urls.GameLinkIOS, urls.appIdentifier, urls.GameLinkIOS},
            .android = {urls.appIdentifier, urls.GameLinkAndroid + "&hl=en-GB", FirstVersionWithLinks},
            .title = "Carrom Zelvar",
            .description = "Play Carrom Zelvar!"};
}

/// Asks the server for a short invite link to a room. Despite its name, this function displays nothing.
/// `done` gets the link, or an empty text after an error.
void CreateAndDisplayUnguessableShortLinkAsync(const std::string& roomId, int betId, GameModeEnum mode,
                                               Reply<std::string> done) {
    auto components = CreateDynamicLinkComponents(roomId, betId, mode);
    auto onReply = [prefix = components.prefix, done](HttpResponse reply) {
        done(reply.ok() ? prefix + "/" + reply.body : "");
    };
    cloud().send({.url = addresses().shortLinkService, .method = "POST", .body = recordText(components)},
                 {&hub(), onReply});
}

void onDynamicLinkProcessing(const Invitation& invitation, Reply<bool> onAnswered) {
    joinRoom(invitation.roomId, invitation.privateRoomType, /*betId=*/{}, onAnswered);
}

void joinRoom(const std::string& roomId, int privateRoomType, std::optional<int> betId,
              Reply<bool> onAnswered) {
    bool isAtHome =
        SceneManager::GetCurrentSceneName().find(SceneManager::mainMenuSceneName) != std::string::npos;
    if (auto* rooms = find<PrivateRooms>())
        rooms->Join(roomId, isAtHome ? deepLinks().loading.get() : nullptr, /*onTooFewCoins=*/{},
                    privateRoomType, betId, onAnswered);
}
