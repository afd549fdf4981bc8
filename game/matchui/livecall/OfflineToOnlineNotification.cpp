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

/// Returns the player's online match that is still running, if there is one.
std::optional<PlayerStatus> runningMatch() {
    auto running = readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    return running ? std::optional(*running) : std::nullopt;
}

/// Returns an online match in a city whose entry fee the player can afford. Empty if there is no such city.
std::optional<ChosenMatch> newMatch() {
    ChosenMatch match{.GameMode = chosenMatch().GameMode, .isMatchStartFromOfflineToOnlineNotify = true};
    auto cities = BetRooms::cities(match);
    auto suited = BetRooms::suited(cities);
    if (!suited) return {};
    match.Selected_BetID = cities[*suited].bet.id;
    match.Fee = cities[*suited].bet.fee;
    return match;
}

bool startLiveMatch(const std::optional<ChosenMatch>& offered) {
    if (auto running = runningMatch()) return sceneManager().rejoin(*running);
    if (!offered || !sceneManager().begin(*offered)) return false;
    Prefs::Last_Used_Gem_Index = 0;
    Prefs::Chat_LogStatus = false;
    Prefs::LastChatData = "";
    return true;
}

} // namespace

bool OfflineToOnlineNotification::isPossible() {
    auto missed = MinVersion::missed();
    bool isBlocked = missed && missed->U == 1;
    auto* timers = find<LiveMatchTimers>();
    auto match = newMatch();
    bool isOpen = timers && match && timers->GameModeStarted(match->GameMode, match->GameVsType);
    return isInternetThere() && Prefs::IsMultiplayerActive && !isBlocked && (isOpen || runningMatch());
}

OfflineToOnlineNotification::OfflineToOnlineNotification(const OfflineToOnlinePojo& offlineData)
    : Screen("OfflineToOnlineNotification", Layer::Toast),
      offered(runningMatch() ? std::nullopt : newMatch()) {
    report("Online_notification_receivers");
    auto& faces = AvatarsList::avatars();
    do ProfilePic.source = faces[size_t(app().random().range(0, int(faces.size())))];
    while (ProfilePic.source.get() == ownPortrait().avatar);
    size_t number = size_t(offlineData.Msg);
    auto& message = Messages[number < std::size(Messages) ? number : 0];
    msgText.term(message.term);
    playText.term(message.button);
    emojiPic = message.emoji;
    fee.show(offered.has_value());
    if (offered)
        fee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(offered->Fee)}});
    stay = offlineData.Time;
    PlayBtn.onClick = [this] { OnClick_Play(); };
    LaterBtn.onClick = [this] { OnClick_Later(); };
    later("Leave", offlineData.Time, [this] { OnClick_Later(); });
}

void OfflineToOnlineNotification::OnClick_Play() {
    report("Online_notification_openers");
    // If an online match is no longer possible, the player stays in the current match.
    if (!isPossible()) {
        if (!isInternetThere()) showToast("check_your_internet_and_try_again");
        return OnClick_Later();
    }
    if (!startLiveMatch(offered)) OnClick_Later();
}

void OfflineToOnlineNotification::OnClick_Later() {
    if (leaving) return;
    leaving = true;
    later("gone", SlideSeconds, [this] { destroy(); });
}
