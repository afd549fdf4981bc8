#pragma once

#include "competition/boards/LeaderBoardManager.h"
#include "shell/ButtonScript.h"
#include "shell/waiting/Loading.h"
#include "social/page/InviteWays.h"

/// The boards of all players, one at a time, and that of the player's friends.
class LeaderBoardUIHandler : public Group {
public:
    explicit LeaderBoardUIHandler(Node& screen);

    struct TabButton : Row {
        explicit TabButton(const char* term) : title(*this, "title", term) {}
        Text title;
        Button btn{*this, "btn"};
    };
    /// By `LeaderBoardType`.
    List<TabButton> tabs{*this, "tabs"};
    Prop<int> current_LeaderBoard{*this, "current_LeaderBoard", -1};
    RankList list{*this, "list"};

    /// Where there is nobody to show: why, and what can be done about it.
    Text message{*this, "message"}, actionText{*this, "actionText"};
    ButtonScript action{*this, "action"};
    Loading loading{*this, "loading"};
    /// With the friends' board.
    InviteWays invites{*this};
    Text inviteText{*this, "inviteText", "Friends_invite"};

    /// Whoever looks at them sees the newest.
    void open();

private:
    void Click_TabButton(LeaderBoardType type);
    void fetch();
    void showList(bool hasFailed = false);
    void facebooKLogin();

    LeaderBoardType type = LeaderBoardType::DailyLeaderBoard;
};
