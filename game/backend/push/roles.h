#pragma once

#include "records/PushMessage.h"

/// The popup that slides in with a friend's challenge, and joins the room or declines by itself.
class ChallengeSlideIn {
public:
    virtual ~ChallengeSlideIn() = default;
    virtual void ShowChallengePopup(const PushMessage& challenge) = 0;
};

/// The friends' page of the home screen.
class FriendsPage {
public:
    virtual ~FriendsPage() = default;
    // It shows only those.
    virtual void OnlyFBList() = 0;
    virtual void OnlyBuddyList() = 0;
    /// Chooses a tab: 0 the social network's friends, 2 the recent players.
    virtual void OnClick_Btn(int tab) = 0;
};

/// What turns the pages of the home screen.
class HomePager {
public:
    virtual ~HomePager() = default;
    virtual void LerpToPage(int page) = 0;
};
