#pragma once

#include "shell/home/HomeScreen.h"

/// What greets the player on one visit: a demand to update, a friend's message, his welcome, the popups of
/// the day.
class HomePopups : public Object {
public:
    enum class Update { None, Soft, Hard };

    HomePopups(Object& parent, HomeScreen& home) : Object(parent), home(home) {}

    /// What the makers want of this version of the game.
    static Update ShouldShowAppBlockDialog();
    /// Says so; the popups wait for an answer, and never come where the update is demanded.
    void askForUpdate();
    /// A message or a link that has brought the player here, else the popups.
    void begin();
    /// After a sign-in with a social account. The popups of the day wait for the next visit.
    void showWelcomePopup();

private:
    void InitHomeScreenPopup();
    void greet();
    void Check_PendingMatch();
    void Show_DailySpin();
    void DirectWelcomePopup();
    void endWelcome();

    HomeScreen& home;
    bool waitsForUpdate = false, isWelcoming = false;
};
