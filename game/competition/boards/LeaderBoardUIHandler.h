#pragma once

#include "competition/boards/LeaderBoardManager.h"
#include "shell/ButtonScript.h"
#include "shell/waiting/Loading.h"
#include "social/page/InviteButtons.h"

/// Shows one leaderboard per tab. Four leaderboards rank all players, and one ranks the player's friends.
class LeaderBoardUIHandler : public Group {
public:
    explicit LeaderBoardUIHandler(Node& screen);

    struct TabButton : Row {
        explicit TabButton(const char* term) : title(*this, "title", term) {}
        Text title;
        Button btn{*this, "btn"};
    };
    /// One tab for each `LeaderBoardType`, in the same order.
    List<TabButton> tabs{*this, "tabs"};
    Prop<int> current_LeaderBoard{*this, "current_LeaderBoard", -1};
    RankList list{*this, "list"};

    /// Shown if the leaderboard is empty: the reason, and the label of a button such as "Try again".
    Text message{*this, "message"}, actionText{*this, "actionText"};
    ButtonScript action{*this, "action"};
    Loading loading{*this, "loading"};
    /// Buttons to invite friends. Shown with the friends' leaderboard.
    InviteButtons invites{*this};
    Text inviteText{*this, "inviteText", "Friends_invite"};

    /// Called when the player opens the leaderboards. Requests the leaderboard again if it has expired.
    void open();

private:
    void Click_TabButton(LeaderBoardType type);
    void fetch();
    void showList(bool hasFailed = false);
    void facebooKLogin();

    LeaderBoardType type = LeaderBoardType::DailyLeaderBoard;
};
