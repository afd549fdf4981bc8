#pragma once

#include "platform/Reply.h"

#include <string>

/// The social network that players may sign in with.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;
    /// There is one to sign in with: not every server has one.
    virtual bool isAvailable() const { return true; }
    /// The player's account is tied to one there.
    virtual bool isUserFbLoggedIn() const = 0;
    /// The device holds a login there, whatever account the game is signed in with.
    virtual bool isFbLoggedIn() const = 0;
    /// Lets the player sign in there and ties the accounts. Answers whether that was done.
    virtual void loginWithFacebook(Reply<bool> done) = 0;
    /// Shows a link to whom the player chooses there.
    virtual void Invite_Friend(const std::string& title, const std::string& link) = 0;
};

/// The pictures that players have there.
class SocialPictures {
public:
    virtual ~SocialPictures() = default;
    /// An address, or nothing while the device doesn't have the picture: it is fetched for the next time.
    virtual std::string pictureOf(const std::string& socialId) = 0;
};
