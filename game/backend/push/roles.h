#pragma once

#include "records/PushMessage.h"

/// Interface of the popup that slides in with a friend's challenge, and handles the player's answer.
class ChallengeSlideIn {
public:
    virtual ~ChallengeSlideIn() = default;
    virtual void ShowChallengePopup(const PushMessage& challenge) = 0;
};

/// Interface of the friends page on the home screen.
class FriendsPage {
public:
    virtual ~FriendsPage() = default;
    /// Shows the friends from the social network.
    virtual void OnlyFBList() = 0;
    /// Shows the buddies: friends whom the player has made in the game.
    virtual void OnlyBuddyList() = 0;
    /// Selects a tab: 0 for friends from the social network, 1 for buddies, 2 for recent players.
    virtual void OnClick_Btn(int tab) = 0;
};

/// Interface to switch between the pages of the home screen.
class HomePager {
public:
    virtual ~HomePager() = default;
    virtual void LerpToPage(int page) = 0;
};
