#include "social/page/InviteButtons.h"

#include "backend/hub/Addresses.h"
#include "platform/App.h"
#include "platform/Device.h"
#include "platform/Texts.h"
#include "shared/CommonUtill.h"
#include "shared/services/SocialNetwork.h"
#include "shared/services/Toasts.h"
#include "shell/language/LanguageTerms.h"

namespace {

/// Values for `invite`: send the message with any app that the player chooses, or with the messaging app.
constexpr bool ByAnyApp = true, ByMessenger = false;

/// Shares an invitation to install the game. The player chooses the app for that if `byAnyApp` is true.
/// Otherwise, the invitation is sent with the messaging app.
void invite(bool byAnyApp) {
    auto& links = addresses();
    auto message = app().singleton<Texts>().translate(LanguageTerms::ShareMessage_Friend).value_or("");
    std::string separator = byAnyApp ? "\n" : "\n\n";
    CommonUtill::ShareTextInAnroid(byAnyApp,
                                   message + separator + links.dynamicLinkUrl + "\n\n\nAndroid: " +
                                       links.GameLinkAndroid + separator + "iOS: " + links.GameLinkIOS,
                                   "Invite");
}

} // namespace

InviteButtons::InviteButtons(Node& page) : Group(page, "invites") {
    Invite_to_All.onClick = [] { invite(ByAnyApp); };
    Invite_On_Whatsapp.onClick = [] {
        if (!CommonUtill::CheckIfAppInstalled()) return showToast("Whatsup_not_installed");
        invite(ByMessenger);
    };
    Invite_On_FaceBook.onClick = [] {
        find<SocialNetwork>()->Invite_Friend("Check out Carrom Zelvar By Orvane!",
                                             addresses().dynamicLinkUrl);
    };
    refresh();
}

void InviteButtons::refresh() {
    auto* network = find<SocialNetwork>();
    bool canShare = find<DeviceActions>();
    Invite_to_All.show(canShare);
    Invite_On_Whatsapp.show(canShare);
    Invite_On_FaceBook.show(canShare && network && network->isAvailable());
}
