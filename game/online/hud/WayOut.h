#pragma once

#include "platform/Signal.h"
#include "shell/popups/ExitPopup.h"

/// The ways out of an online match, from the moment when there is one until its result is shown: asks the
/// player, tells the server and goes home, however long the server takes.
///
/// It lives in the match's scene beside its link, which has to be there first; also while others are awaited,
/// and there is no board yet.
class WayOut : public Object {
public:
    WayOut();

    /// The player wants to leave. Once the match has started he is asked: it costs him his entry fee.
    void clickOnLeave();
    /// Nothing is asked any more: the match is decided.
    void CloseExitPopup();
    /// Home at once. Nobody waits for the player any more; a match that runs leads back to itself.
    void GotoHome();
    /// The same for who may be awaited: home leads there.
    static void openHome();

    /// The player waits on for an opponent who hasn't joined.
    Event<> onWait;
    /// He has given up the running match.
    Event<> onLeft;

private:
    void exit();
    void ExitGame();
    void opponetEnableTojoinPopup();
    void showNetWorkPopup();

    Ref<ExitPopup> exitPopup, opponetNotJoinedPopup;
    Ref<PopupUi> networkPopup;
    /// The server has been told, and hasn't answered.
    bool isLeaving = false;
};
