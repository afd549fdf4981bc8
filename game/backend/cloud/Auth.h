#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "wire/Protocol.h"

/// What a sign-in or a link has come to.
struct SignInResult {
    std::optional<CloudUser> user;
    /// Without a user: why. One of `Protocol`'s names, or what went wrong on the way.
    std::string error;

    /// The login leads to an account already, or the account has such a login.
    bool isConflict() const;
};

/// Who is signed in on this device. It is known from the start, also offline; the server has the last word.
class Auth : public Object {
public:
    Auth(Object& parent, Session& session);

    /// Null when nobody is.
    const CloudUser* user();

    /// A guest who is signed in stays who he is.
    void signInAnonymously(Reply<SignInResult> done);
    /// Into the account that the login leads to, or a new one.
    void signIn(const Credential& credential, Reply<SignInResult> done);
    /// Has the login lead to the present account.
    void link(const Credential& credential, Reply<SignInResult> done);
    /// Counts at once, also offline.
    void signOut();

    /// Another account, or none. Told at once, before any answer.
    Event<> onStateChanged;

private:
    void restore();
    void ask(Json&& message, Reply<SignInResult> done);
    void tellSignOut();
    void become(std::optional<CloudUser> now);

    Session& session;
    std::optional<CloudUser> current;
    bool isRestored = false;
    int underWay = 0; ///< requests that may change the account
    int signOuts = 0;
};
