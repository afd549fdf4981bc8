#include "matchui/livecall/OfflineToOnlineNotification.h"

#include "match/aim/AimPrefs.h"
#include "matchui/chooser/ChooserRoles.h"
#include "records/PlayerStatus.h"
#include "shared/AvatarsList.h"
#include "shared/BetRooms.h"
#include "shared/Formatter.h"
#include "shared/MinVersion.h"
#include "shared/Portrait.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"

namespace {

struct Message {
    const char *term, *button, *emoji;
};
/// The messages with which the card can invite the player. The remote configuration selects one by its
/// number. An unknown number selects the first message.
constexpr Message Messages[] = {{"want_to_join_me_for_a_casual_match", "YES", "😊"},
                                {"i_am_looking_for_a_match", "PLAY", "👀"},
                                {"start_match_to_read_my_text", "start", "💬"},
                                {"Im_waiting_for_you", "join", "⏰"},
                                {"add_me_as_your_buddy", "GO", "👋"}};

void report(const char* event) { logEvent(event); }

/// Returns the online match that the card offers, in a city whose entry fee the player can afford. Empty if
/// there is no such city.
std::optional<ChosenMatch> affordableMatch() {
    ChosenMatch match{.GameMode = chosenMatch().GameMode};
    match.isMatchStartFromOfflineToOnlineNotify = true; // for analytics
    auto cities = BetRooms::cities(match);
    auto cityIndex = BetRooms::suggestedCity(cities);
    if (!cityIndex) return {};
    match.Selected_BetID = cities[*cityIndex].bet.id;
    match.Fee = cities[*cityIndex].bet.fee;
    return match;
}

bool startLiveMatch(const std::optional<ChosenMatch>& offeredMatch) {
    if (auto running = localStorage().runningMatch()) return sceneManager().rejoin(*running);
    if (!offeredMatch || !sceneManager().startMatch(*offeredMatch)) return false;
    Prefs::Last_Used_Gem_Index = 0; // the first power aim of a match has the lowest price
    Prefs::Chat_LogStatus = false;
    Prefs::LastChatData = "";
    return true;
}

} // namespace

bool OfflineToOnlineNotification::isPossible() {
    auto missedVersion = MinVersion::neededUpdate();
    constexpr int Required = 1;
    bool isBlocked = missedVersion && missedVersion->updateType == Required;
    auto* timers = find<LiveMatchTimers>();
    auto match = affordableMatch();
    bool isOpen = timers && match && timers->GameModeStarted(match->GameMode, match->GameVsType);
    // The player can return to a running match even if no new match is possible now.
    return hasInternet() && Prefs::IsMultiplayerActive && !isBlocked &&
           (isOpen || localStorage().runningMatch());
}

OfflineToOnlineNotification::OfflineToOnlineNotification(const OfflineToOnlinePojo& offlineData)
    : Screen("OfflineToOnlineNotification", Layer::Toast),
      offeredMatch(localStorage().runningMatch() ? std::nullopt : affordableMatch()) {
    report("Online_notification_receivers");
    // The card looks like a message from another player, so its portrait must not be the player's own.
    auto& avatars = AvatarsList::avatars();
    do ProfilePic.source = avatars[size_t(app().random().range(0, int(avatars.size())))];
    while (ProfilePic.source.get() == ownPortrait().avatar);
    size_t number = size_t(offlineData.Msg);
    auto& message = Messages[number < std::size(Messages) ? number : 0];
    msgText.term(message.term);
    playText.term(message.button);
    emojiPic = message.emoji;
    fee.show(offeredMatch.has_value());
    if (offeredMatch)
        fee.term("Entry_Fee_X_UseOldRoom",
                 {{"EntryFee_X", Formatter::AbbreviateNumberInit(offeredMatch->Fee)}});
    stay = offlineData.Time; // seconds
    PlayBtn.onClick = [this] { OnClick_Play(); };
    LaterBtn.onClick = [this] { OnClick_Later(); };
    later("Leave", offlineData.Time, [this] { OnClick_Later(); });
}

void OfflineToOnlineNotification::OnClick_Play() {
    report("Online_notification_openers");
    // If an online match is no longer possible, the player stays in the current match.
    if (!isPossible()) {
        if (!hasInternet()) showToast("check_your_internet_and_try_again");
        return OnClick_Later();
    }
    // Starts the offered match, or returns to a running one.
    if (!startLiveMatch(offeredMatch)) OnClick_Later();
}

void OfflineToOnlineNotification::OnClick_Later() {
    if (leaving) return;
    leaving = true;
    later("gone", SlideSeconds, [this] { destroy(); });
}
