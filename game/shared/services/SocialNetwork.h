#pragma once

#include "platform/Reply.h"

#include <string>

/// The social network that players can use to sign in.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;
    /// Returns whether players can sign in with a social network. Not every server supports it.
    virtual bool isAvailable() const { return true; }
    /// Returns whether the player's game account is linked to a social-network account.
    virtual bool isUserFbLoggedIn() const = 0;
    /// Returns whether the player is signed in to the social network on this device, even if the game account
    /// isn't linked to it.
    virtual bool isFbLoggedIn() const = 0;
    /// Lets the player sign in to the social network, and links the game account to it. `done` receives
    /// whether this succeeded.
    virtual void loginWithFacebook(Reply<bool> done) = 0;
    /// Sends a link to friends. The player selects them in a dialog of the social network.
    virtual void Invite_Friend(const std::string& title, const std::string& link) = 0;
};

/// Provides the profile pictures of the social network.
class SocialPictures {
public:
    virtual ~SocialPictures() = default;
    /// Returns the URL of a profile picture. If the picture isn't stored on the device yet, starts to load it
    /// and returns an empty text.
    virtual std::string pictureOf(const std::string& socialId) = 0;
};
