#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "wire/Protocol.h"

/// The result of signing in, or of linking a login to the account.
struct SignInResult {
    std::optional<CloudUser> user;
    /// If there is no user, the reason: one of the names in `Protocol`, or a connection error.
    std::string error;

    /// True if the login is already linked to an account, or if the player's account already has another
    /// login of the same provider.
    bool isConflict() const;
};

/// `Auth` signs the player in and out. It knows the current account, even while the game is offline.
class Auth : public Object {
public:
    Auth(Object& parent, Session& session);

    /// Null if no account is signed in.
    const CloudUser* user();

    /// Signs in as a guest. A player who is already signed in as a guest keeps that account.
    void signInAnonymously(Reply<SignInResult> done);
    /// Signs in to the account that the login belongs to, or to a new one.
    void signIn(const Credential& credential, Reply<SignInResult> done);
    /// Links the login to the current account.
    void link(const Credential& credential, Reply<SignInResult> done);
    /// Signs out immediately, even offline.
    void signOut();

    /// Raised when another account is signed in, and when the player signs out. A sign-in calls `done` after
    /// this event.
    Event<> onStateChanged;

private:
    void restore();
    void sendRequest(Json&& message, Reply<SignInResult> done);
    void sendSignOut();
    void setUser(std::optional<CloudUser> newUser);

    Session& session;
    std::optional<CloudUser> currentUser;
    bool isRestored = false;
    int pendingRequests = 0; ///< number of requests in progress that may change the account
    int signOutCount = 0;
};
