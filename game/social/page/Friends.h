#pragma once

#include "backend/push/roles.h"
#include "shell/home/HomeScreen.h"
#include "social/page/FriendRow.h"
#include "social/page/InviteButtons.h"

/// The friends page of the home screen. Its three tabs list friends from the social network, friends in the
/// game, and recent opponents.
class Friends : public HomePage, public FriendsPage {
public:
    Friends(Node& pages, HomeScreen& home);

    enum class Tab { Social, Buddies, Recent };

    struct TabButton : Row {
        explicit TabButton(const char* term) : title(*this, "title", term) {}
        Text title;
        Button btn{*this, "btn"};
        /// The number of friend requests that wait for an answer.
        Prop<int> count{*this, "count"};
    };
    List<TabButton> tabs{*this, "tabs"};
    Prop<Tab> currentTab{*this, "currentTab", Tab::Recent};

    /// The number of listed players and the account's limit, such as "12/50". `addMore` opens a popup that
    /// sells a higher limit.
    Text places{*this, "places"};
    Button addMore{*this, "addMore"};
    InviteButtons invites{*this};

    /// Shown instead of an empty list. It explains how to add players to the list.
    struct InfoPanel : Group {
        explicit InfoPanel(Node& page) : Group(page, "infoPanel") {}
        Text message{*this, "message"};
        Button Start_LiveMatch{*this, "Start_LiveMatch"}, faceboolLogin{*this, "faceboolLogin"};
        Button inviteFriends{*this, "inviteFriends"};
        Text playText{*this, "playText", "PLAY"}, loginText{*this, "loginText"};
        Text inviteText{*this, "inviteText", "Invite_a_friend"};
    } infoPanel{*this};

    LongList<FriendRow> list{*this, "list"};

    void OnlyFBList() override { showTab(Tab::Social); }
    void OnlyBuddyList() override { showTab(Tab::Buddies); }
    void OnClick_Btn(int tab) override { openTab(Tab(tab)); }
    void OnPageChanged(int page) override;

private:
    void frame() override;

    struct Entry {
        std::string uid;
        FriendRow::Kind kind;
        int presence;
        int changeNumber; ///< when the player last came or left, as a running number

        int group() const;
    };
    using Entries = std::vector<Entry>;

    /// Opens a tab now, or when the player next opens the page.
    void showTab(Tab tab);
    void openTab(Tab tab);
    void refresh();
    void addEntries(Entries& newEntries, FriendRow::Kind kind);
    void updateEntries();
    void showInfoPanel();
    void showLimit();
    void fillRow(FriendRow& row);

    HomeScreen& home;
    Entries entries;
    int lastChangeNumber = 0;
    bool isOpen = false, isStale = true;
    std::optional<Tab> requestedTab;
};
