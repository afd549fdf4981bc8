#pragma once

#include "shell/home/HomeScreen.h"

/// Decides which popups the player sees when the home screen opens: a required update, a friend's message, a
/// welcome after a sign-in, or the popups of the day.
class HomePopups : public Object {
public:
    enum class Update { None, Soft, Hard };

    HomePopups(Object& parent, HomeScreen& home) : Object(parent), home(home) {}

    /// Returns whether this version of the game is outdated. A `Soft` update is recommended, a `Hard` one is
    /// required.
    static Update ShouldShowAppBlockDialog();
    /// Asks the player to update an outdated version. The other popups wait for the answer. If the update is
    /// required, they are never shown.
    void askForUpdate();
    /// Shows the popups. If a link or message leads the player to a friend's room, waits until the player has
    /// come back or stays at home.
    void handleLaunch();
    /// Shows the welcome after a sign-in with a social account, instead of the popups of the day.
    void showWelcomePopup();

private:
    void InitHomeScreenPopup();
    void showDailyPopups();
    void Check_PendingMatch();
    void Show_DailySpin();
    void DirectWelcomePopup();
    void endWelcome();

    HomeScreen& home;
    bool isUpdatePending = false, isWelcoming = false;
};
