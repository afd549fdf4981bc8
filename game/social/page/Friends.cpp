#include "social/page/Friends.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "backend/social/FacebookHandler.h"
#include "rules/ConstantsMp.h"
#include "social/lists/SocialLists.h"
#include "social/page/SocialPurchase.h"

using Kind = FriendRow::Kind;

namespace {

/// Height of a row in design pixels, as QML draws it.
constexpr double RowHeight = 196;

FriendList listOf(Kind kind) {
    using enum FriendList;
    return kind == Kind::Social    ? Social
           : kind == Kind::Buddy   ? Buddies
           : kind == Kind::Request ? Requests
                                   : Recent;
}

SocialLists& lists() { return *find<SocialLists>(); }

} // namespace

Friends::Friends(Node& pages, HomeScreen& home)
    : HomePage(pages, "Friends", TabNumber::Friends, "friends", "FRIENDS_Main_Menu"), home(home) {
    provide<FriendsPage>(*this);
    for (auto [tab, term] : {std::pair{Tab::Social, "Friends_tab_social"},
                             {Tab::Buddies, "FRIENDS_Main_Menu"},
                             {Tab::Recent, "Friends_tab_recent"}})
        tabs.add(term).btn.onClick = [this, tab] { openTab(tab); };

    list.fill = [this](FriendRow& row) { fillRow(row); };
    addMore.onClick = [] { SocialPurchase::LoadShop(); };
    infoPanel.inviteFriends.onClick = [this] { invites.Invite_to_All.onClick(); };
    infoPanel.faceboolLogin.onClick = [this] { this->home.loginWithSocialNetwork(); };
    infoPanel.Start_LiveMatch.onClick = [this] {
        if (auto* live = this->home.modeEntry(HomeMode::Live)) live->onClick();
    };

    auto markStale = [this] { isStale = true; };
    lists().onChange.connect(this, [markStale](auto) { markStale(); });
    // These events may change the lists, the limits or the pictures.
    for (auto* event : {&statsSync().pass_Event, &facebook().onStatusChanged, &facebook().onPicture})
        event->connect(this, markStale);
}

// --- Choosing a tab

void Friends::showTab(Tab tab) {
    if (isOpen)
        openTab(tab);
    else
        requestedTab = tab;
}

void Friends::OnPageChanged(int page) {
    bool wasOpen = isOpen;
    isOpen = page == number;
    if (wasOpen || !isOpen) return;
    auto defaultTab = hub().isUserFbLoggedIn() ? Tab::Social : Tab::Recent;
    openTab(requestedTab.value_or(defaultTab));
    requestedTab.reset();
}

void Friends::openTab(Tab tab) {
    static constexpr int NoPosition = -1;
    currentTab = tab;
    entries.clear();
    list.setPositions(0, RowHeight, [](auto&) { return NoPosition; }); // removes the rows of the last tab
    list.scroll.value = 0;
    refresh();
}

// --- Content of a tab

void Friends::frame() {
    if (isStale) refresh();
}

void Friends::refresh() {
    isStale = false;
    int requestCount = int(lists().list(FriendList::Requests).size());
    tabs[size_t(Tab::Buddies)].count = requestCount;
    // Shows the number of friend requests at the page's tab, too.
    if (tab) tab->count = requestCount;
    // The status is 0 if the social network isn't available.
    tabs[size_t(Tab::Social)].show(facebook().fbSdkStatus != 0 || hub().isUserFbLoggedIn());
    updateEntries();
    showInfoPanel();
    showLimit();
}

/// Returns the number of the group in which the list shows this player. Groups with lower numbers are first.
int Friends::Entry::group() const {
    if (kind == Kind::Recent) return 0; // recent opponents are sorted only by their last match
    int onlineGroup = kind == Kind::Request ? 0 : 2;
    bool isOffline = presence == 0;
    return isOffline ? onlineGroup + 1 : onlineGroup;
}

void Friends::addEntries(Entries& newEntries, Kind kind) {
    for (auto& [uid, info] : lists().list(listOf(kind))) {
        bool isShownElsewhere = (kind == Kind::Buddy && lists().isSocialFriend(uid)) ||
                                (kind == Kind::Request && lists().isBuddy(uid));
        if (isShownElsewhere) continue;
        Entry entry{uid, kind, lists().presenceOf(uid), /*changeNumber=*/0};
        // The entry with the highest change number is at the top of its group. A friend who comes online,
        // goes offline or ends a match gets a new number. Recent opponents always get new numbers, in the
        // order of the stored list, which ends with the latest opponent.
        auto oldEntry = std::ranges::find(entries, uid, &Entry::uid);
        bool keepsPosition = false;
        if (kind != Kind::Recent && oldEntry != entries.end()) {
            bool hasEndedMatch = oldEntry->presence == ConstantsMp::PRESENCE_IN_A_MATCH &&
                                 entry.presence == ConstantsMp::PRESENCE_AT_HOME;
            keepsPosition = oldEntry->group() == entry.group() && !hasEndedMatch;
        }
        entry.changeNumber = keepsPosition ? oldEntry->changeNumber : ++lastChangeNumber;
        newEntries.push_back(std::move(entry));
    }
}

/// Updates the list. Friend requests are at the top, then online friends, then offline friends. Recent
/// opponents are sorted by their last match.
void Friends::updateEntries() {
    Entries newEntries;
    if (currentTab == Tab::Buddies) {
        addEntries(newEntries, Kind::Request);
        addEntries(newEntries, Kind::Buddy);
    } else if (currentTab == Tab::Recent) {
        addEntries(newEntries, Kind::Recent);
    } else if (hub().isUserFbLoggedIn()) {
        addEntries(newEntries, Kind::Social);
    }
    // In each group, the latest change is first.
    std::ranges::sort(newEntries, {},
                      [](auto& entry) { return std::pair(entry.group(), -entry.changeNumber); });
    entries = std::move(newEntries);
    // Finds the new position of each visible row. -1 removes the row, because the player is no longer in the
    // list.
    list.setPositions(entries.size(), RowHeight, [this](auto& row) {
        auto found = std::ranges::find(entries, row.uid, &Entry::uid);
        return found == entries.end() ? -1 : int(found - entries.begin());
    });
}

void Friends::fillRow(FriendRow& row) {
    auto& entry = entries[size_t(row.entryIndex)];
    auto* info = lists().infoOf(listOf(entry.kind), entry.uid);
    row.show(info != nullptr);         // the player may have been removed from the list
    if (!info) return row.uid.clear(); // so that `updateEntries` removes the row
    lists().refreshPlayer(entry.uid);
    row.setPlayer(entry.uid, entry.kind, *info, lists().portraitOf(entry.uid, info->avatarId),
                  entry.presence);
}

void Friends::showInfoPanel() {
    auto& info = infoPanel;
    bool isSignedIn = hub().isUserFbLoggedIn();
    // Without this permission, the social network doesn't list the player's friends.
    bool isForLogin = currentTab == Tab::Social && !(isSignedIn && facebook().userHasFriendsPermission());
    info.show(entries.empty());
    // If all recent opponents were automatic players, the player can't add any of them as a friend.
    bool canAdd = currentTab == Tab::Buddies && entries.empty() && lists().hasMetPeople();
    info.message.term(isForLogin                  ? "Friends_sign_in"
                      : currentTab == Tab::Recent ? "Friends_opponents"
                      : canAdd                    ? "Friends_add"
                                                  : "Friends_invite");
    info.faceboolLogin.show(isForLogin);
    info.loginText.term(isSignedIn ? "Allow_Friends_Permission" : "Login_With_Facebook_Setting");
    invites.refresh();
    invites.show(currentTab == Tab::Social && isSignedIn);
    info.inviteFriends.show(!isForLogin && currentTab != Tab::Recent && invites.Invite_to_All.shown());
    info.Start_LiveMatch.show(currentTab != Tab::Social);
}

void Friends::showLimit() {
    bool isLimited = currentTab != Tab::Social;
    auto limitedList = currentTab == Tab::Recent ? FriendList::Recent : FriendList::Buddies;
    places = std::to_string(lists().list(limitedList).size()) + "/" +
             std::to_string(SocialLists::limitOf(limitedList));
    places.show(isLimited);
    addMore.show(isLimited && SocialPurchase::hasOffers());
}
