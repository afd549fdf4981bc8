#include "competition/boards/LeaderBoardUIHandler.h"

#include "shared/services/Analytics.h"
#include "shared/services/SocialNetwork.h"

using enum LeaderBoardType;

namespace {

bool isSignedIn() {
    auto* network = find<SocialNetwork>();
    return network && network->isUserFbLoggedIn();
}

} // namespace

LeaderBoardUIHandler::LeaderBoardUIHandler(Node& screen) : Group(screen, "boards") {
    // The tabs are in the order of `LeaderBoardType`.
    for (auto* term : {"FRIENDS_Main_Menu", "week_today", "board_week", "board_month", "board_all_time"}) {
        auto boardType = LeaderBoardType(tabs.size());
        tabs.add(term).btn.onClick = [this, boardType] { Click_TabButton(boardType); };
    }
    auto* network = find<SocialNetwork>();
    tabs[size_t(FriendOfFriendBoard)].show(network && (network->isAvailable() || isSignedIn()));
    message.hide();
    action.hide();
    // The server now knows the player's friends, so their leaderboard can be loaded.
    leaderBoards().onFriendsSent.connect(this, [this] {
        if (shown() && type == FriendOfFriendBoard) fetch();
    });
}

void LeaderBoardUIHandler::open() {
    bool isFirstVisit = current_LeaderBoard < 0;
    auto* analytics = find<Analytics>();
    if (analytics && isFirstVisit) analytics->logScreen("Leader Board Scene");
    Click_TabButton(type);
}

void LeaderBoardUIHandler::Click_TabButton(LeaderBoardType newType) {
    type = newType;
    current_LeaderBoard = int(newType);
    showList();
    if (type != FriendOfFriendBoard || isSignedIn()) fetch();
}

/// Requests the selected leaderboard, unless it was loaded a short time ago.
void LeaderBoardUIHandler::fetch() {
    if (!leaderBoards().isExpired(type)) return;
    loading.show(!leaderBoards().board(type));
    auto onReply = [this, requestedType = type](bool hasLoaded) {
        if (requestedType != type) return; // the player has opened another tab
        cancel("giveUp");
        bool hasFailed = !hasLoaded;
        showList(hasFailed);
    };
    cancel("giveUp");
    // Shows an error if no answer arrives in time. A later answer still fills the list.
    constexpr double MaxWaitSeconds = 10;
    later("giveUp", MaxWaitSeconds, [onReply] { onReply(false); });
    leaderBoards().Fetch_LeaderBoardsData_By_type(type, {this, onReply});
}

/// Shows the selected leaderboard. If it has no players, shows the reason, and a button that can help.
void LeaderBoardUIHandler::showList(bool hasFailed) {
    loading.hide();
    auto& rows = leaderBoards().board(type);
    bool mustSignIn = type == FriendOfFriendBoard && !isSignedIn();
    list.set(mustSignIn ? std::vector<RankEntry>() : rows.value_or(std::vector<RankEntry>()));

    bool hasFinished = mustSignIn || rows || hasFailed;
    message.show(hasFinished && list.empty());
    action.show(message.shown());
    invites.refresh();
    invites.show(type == FriendOfFriendBoard && !mustSignIn);
    if (mustSignIn) {
        message.term("Friends_sign_in");
        actionText.term("Login_With_Facebook_Setting");
        action.onClick = [this] { facebooKLogin(); };
    } else if (!rows) {
        message.term("could_not_fetch");
        actionText.term("Retry_level");
        action.onClick = [this] { fetch(); };
    } else if (type == FriendOfFriendBoard) {
        message.term("Friends_invite");
        action.hide();
    } else {
        message.term("noScoresSubmitted");
        action.hide();
    }
}

void LeaderBoardUIHandler::facebooKLogin() {
    find<SocialNetwork>()->loginWithFacebook({this, [this](bool) { Click_TabButton(type); }});
}
