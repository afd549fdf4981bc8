#pragma once

#include "platform/Signal.h"
#include "shell/popups/ExitPopup.h"

/// Lets the player leave an online match: asks for confirmation, notifies the server and opens the home
/// screen.
///
/// It is created before the board, because players can also leave while they wait for others to join.
class MatchExit : public Object {
public:
    MatchExit();

    /// Called when the player wants to leave. Asks for confirmation if the match has started, because leaving
    /// then costs the entry fee.
    void clickOnLeave();
    /// Closes the question whether to leave, and the warning about a lost connection, because the match is
    /// decided.
    void CloseExitPopup();
    /// Asks the server to delete the player status, and opens the home screen. The server refuses while the
    /// match is running, so the home screen then leads back to the match.
    void GotoHome();
    /// Opens the home screen, but keeps the player status on the server. If a match is waiting for the
    /// player, the home screen leads to it.
    static void openHome();

    /// Emitted when the player decides to wait longer for an opponent who hasn't joined.
    Event<> onWait;
    /// Emitted when the player has given up the running match.
    Event<> onLeft;

private:
    void confirmExit();
    void ExitGame();
    void opponetEnableTojoinPopup();
    void showNetWorkPopup();

    Ref<ExitPopup> exitPopup, opponetNotJoinedPopup;
    Ref<PopupUi> networkPopup;
    /// True while the app waits for the server's answer to the request to leave.
    bool isLeaving = false;
};
