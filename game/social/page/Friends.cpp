#include "social/page/Friends.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "backend/social/FacebookHandler.h"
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
        tabs.add(term).btn.onClick = [this, tab] { open(tab); };

    list.fill = [this](FriendRow& row) { fill(row); };
    addMore.onClick = [] { SocialPurchase::LoadShop(); };
    infoPanel.inviteFriends.onClick = [this] { invites.Invite_to_All.onClick(); };
    infoPanel.faceboolLogin.onClick = [this] { this->home.loginWithSocialNetwork(); };
    infoPanel.Start_LiveMatch.onClick = [this] {
        if (auto* live = this->home.way(HomeWay::Live)) live->onClick();
    };

    auto growStale = [this] { isStale = true; };
    lists().onChange.connect(this, [growStale](auto) { growStale(); });
    for (auto* news : {&statsSync().pass_Event, &facebook().onStatusChanged, &facebook().onPicture})
        news->connect(this, growStale);
}

// --- Choosing a tab

void Friends::showTab(Tab tab) { isChosen ? open(tab) : void(wanted = tab); }

void Friends::OnPageChanged(int page) {
    if (std::exchange(isChosen, page == number) || !isChosen) return;
    open(wanted ? *wanted : hub().isUserFbLoggedIn() ? Tab::Social : Tab::Recent);
    wanted.reset();
}

void Friends::open(Tab tab) {
    currentTab = tab;
    entries.clear();
    list.layOut(0, RowHeight, [](auto&) { return -1; });
    list.scroll.value = 0;
    refresh();
}

// --- Content of a tab

void Friends::frame() {
    if (isStale) refresh();
}

void Friends::refresh() {
    isStale = false;
    int waiting = int(lists().list(FriendList::Requests).size());
    tabs[size_t(Tab::Buddies)].count = waiting;
    if (tab) tab->count = waiting;
    tabs[size_t(Tab::Social)].show(facebook().fbSdkStatus != 0 || hub().isUserFbLoggedIn());
    arrange();
    showInfo();
    showPlaces();
}

int Friends::Entry::group() const {
    return kind == Kind::Recent ? 0 : (kind == Kind::Request ? 0 : 2) + (presence == 0);
}

void Friends::add(Entries& all, Kind kind) {
    for (auto& [uid, info] : lists().list(listOf(kind))) {
        bool isShownElsewhere = (kind == Kind::Buddy && lists().isSocialFriend(uid)) ||
                                (kind == Kind::Request && lists().isBuddy(uid));
        if (isShownElsewhere) continue;
        Entry entry{uid, kind, lists().presenceOf(uid), 0};
        // A friend who comes online, goes offline or ends a match moves to the top of their group.
        auto before = std::ranges::find(entries, uid, &Entry::uid);
        bool isSame = kind != Kind::Recent && before != entries.end() && before->group() == entry.group() &&
                      !(before->presence == 2 && entry.presence == 1);
        entry.moment = isSame ? before->moment : ++moments;
        all.push_back(std::move(entry));
    }
}

/// Updates the list. Friend requests are at the top, then online friends, then offline friends. Recent
/// opponents are sorted by their last match.
void Friends::arrange() {
    Entries now;
    if (currentTab == Tab::Buddies) {
        add(now, Kind::Request);
        add(now, Kind::Buddy);
    } else if (currentTab == Tab::Recent) {
        add(now, Kind::Recent);
    } else if (hub().isUserFbLoggedIn()) {
        add(now, Kind::Social);
    }
    std::ranges::sort(now, {}, [](auto& entry) { return std::pair(entry.group(), -entry.moment); });
    entries = std::move(now);
    list.layOut(entries.size(), RowHeight, [this](auto& row) {
        auto found = std::ranges::find(entries, row.uid, &Entry::uid);
        return found == entries.end() ? -1 : int(found - entries.begin());
    });
}

void Friends::fill(FriendRow& row) {
    auto& entry = entries[size_t(row.place)];
    auto* info = lists().infoOf(listOf(entry.kind), entry.uid);
    row.show(info != nullptr); // the player may have been removed from the list
    if (!info) return row.uid.clear();
    lists().refresh(entry.uid);
    row.tell(entry.uid, entry.kind, *info, lists().portraitOf(entry.uid, info->avatarId), entry.presence);
}

void Friends::showInfo() {
    auto& info = infoPanel;
    bool isSignedIn = hub().isUserFbLoggedIn();
    bool isForLogin = currentTab == Tab::Social && !(isSignedIn && facebook().userHasFriendsPermission());
    info.show(entries.empty());
    // Automatic players can't be added as friends.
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

void Friends::showPlaces() {
    bool isLimited = currentTab != Tab::Social;
    auto which = currentTab == Tab::Recent ? FriendList::Recent : FriendList::Buddies;
    places = std::to_string(lists().list(which).size()) + "/" + std::to_string(SocialLists::placesIn(which));
    places.show(isLimited);
    addMore.show(isLimited && SocialPurchase::hasOffers());
}
