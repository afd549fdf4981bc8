#pragma once

#include "backend/push/roles.h"
#include "shell/home/HomeScreen.h"
#include "social/page/FriendRow.h"
#include "social/page/InviteWays.h"

/// The page of those whom the player knows: the social network's friends, his own with those who ask to
/// become one, and whom he has met lately. Who is there stands above who isn't.
class Friends : public HomePage, public FriendsPage {
public:
    Friends(Node& pages, HomeScreen& home);

    enum class Tab { Social, Buddies, Recent };

    struct TabButton : Row {
        explicit TabButton(const char* term) : title(*this, "title", term) {}
        Text title;
        Button btn{*this, "btn"};
        /// So many wait there for an answer.
        Prop<int> count{*this, "count"};
    };
    List<TabButton> tabs{*this, "tabs"};
    Prop<Tab> currentTab{*this, "currentTab", Tab::Recent};

    /// How many places are taken, of how many; and where there are more.
    Text places{*this, "places"};
    Button addMore{*this, "addMore"};
    InviteWays invites{*this};

    /// In place of an empty list: how it grows.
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
    void OnClick_Btn(int tab) override { open(Tab(tab)); }
    void OnPageChanged(int page) override;

private:
    void frame() override;

    struct Entry {
        std::string uid;
        FriendRow::Kind kind;
        int presence;
        int moment; ///< of his last coming or going

        int group() const;
    };
    using Entries = std::vector<Entry>;

    /// With the next visit at the latest.
    void showTab(Tab tab);
    void open(Tab tab);
    void refresh();
    void add(Entries& all, FriendRow::Kind kind);
    void arrange();
    void showInfo();
    void showPlaces();
    void fill(FriendRow& row);

    HomeScreen& home;
    Entries entries;
    int moments = 0;
    bool isChosen = false, isStale = true;
    std::optional<Tab> wanted;
};
