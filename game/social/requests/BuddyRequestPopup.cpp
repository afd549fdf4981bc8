#include "social/requests/BuddyRequestPopup.h"

#include "backend/social/FacebookHandler.h"
#include "match/GameManager.h"
#include "platform/App.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "social/lists/SocialLists.h"

namespace {

constexpr double SlideSeconds = 0.5;

struct CardTexts {
    const char *message, *accept, *decline;
};

/// Returns the translation keys of the message and the two buttons. An empty key hides the second button.
CardTexts textsOf(FriendNotification::Kind kind) {
    using enum FriendNotification::Kind;
    switch (kind) {
    case OnlineStatus:
        return {"Online_now", "Challenge_now", ""};
    case BuddyRequest:
        return {"Friend_request", "Accept", "Decline"};
    default:
        return {"Friend_has_challenged_you", "PLAY", "LATER"};
    }
}

} // namespace

BuddyRequestPopup::BuddyRequestPopup(const FriendNotification& received)
    : Screen("BuddyRequestPopup", Layer::Toast), notification(received) {
    auto texts = textsOf(notification.kind);
    auto portrait = find<SocialLists>()->portraitOf(notification.uid, notification.avatarId);
    ProfilePic.source = portrait.avatar;
    frameImg.source = portrait.frame;
    // Built-in avatars have short ids. All others belong to the social network.
    bool isSocialPicture = portrait.isProfileAvatar && notification.avatarId.size() > 3;
    if (isSocialPicture) facebook().Download_Friend_FB_Pic(notification.avatarId, ProfilePic);
    Name = shortName(notification.name);
    message.term(texts.message, {{"coins", Formatter::AbbreviateNumberInit(notification.coins)}});
    acceptText.term(texts.accept);
    declineText.term(texts.decline);
    bool canDecline = *texts.decline != '\0';
    Decline.show(canDecline);

    // `answer` returns false if the card must stay open.
    Accept.onClick = [this] {
        if (notification.answer(true)) Hide();
    };
    Decline.onClick = [this] {
        if (notification.answer(false)) Hide();
    };
    openedAt = app().screenTime();
    playClip(notification.kind == FriendNotification::Kind::Challenge ? Clip::OpponentFound : Clip::Swoosh);
}

void BuddyRequestPopup::frame() {
    auto* match = find<GameManager>();
    inMatch = notification.kind == FriendNotification::Kind::BuddyRequest && match && !match->isGameOver;
    // `screenTime` also runs while a match is paused. Otherwise, the card would block the next one.
    double now = app().screenTime();
    if (notification.secondsShown > 0 && now >= openedAt + notification.secondsShown) Hide();
    if (leaving && now >= destroyAt) destroy();
}

void BuddyRequestPopup::Hide() {
    if (leaving) return;
    leaving = true;
    destroyAt = app().screenTime() + SlideSeconds;
}

bool BuddyRequestPopup::takesTouches() const { return !leaving; }
