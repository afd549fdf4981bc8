#include "backend/cloud/Auth.h"

#include "platform/Json.h"
#include "platform/PreferenceStore.h"

namespace {

/// Stored in place of the account if the player has signed out, and the server hasn't confirmed that yet.
constexpr std::string_view PendingSignOut = "leaving";

struct SignInReply {
    std::optional<CloudUser> user;
    std::string refusalReason;

    template <class Me>
    static inline const Field<Me> fields[] = {{"user", &Me::user}, {"refused", &Me::refusalReason}};
};

} // namespace

bool SignInResult::isConflict() const {
    return error == Protocol::CredentialAlreadyInUse ||
           error == Protocol::AccountExistsWithDifferentCredentials ||
           error == Protocol::ProviderAlreadyLinked;
}

Auth::Auth(Object& parent, Session& session) : Object(parent), session(session) {
    session.onWelcome.connect(this, [this](const Snapshot& user) {
        restore();
        if (!pendingRequests) setUser(user.as<CloudUser>());
    });
}

// Loads the stored account as soon as the server's address is known. Each server has its own accounts.
void Auth::restore() {
    if (isRestored || session.preferenceKey("user").empty()) return;
    isRestored = true;
    auto stored = app().preferences().getText(session.preferenceKey("user"));
    if (stored == PendingSignOut)
        sendSignOut();
    else if (!stored.empty())
        currentUser = readRecordText<CloudUser>(stored);
}

const CloudUser* Auth::user() {
    restore();
    return currentUser ? &*currentUser : nullptr;
}

/// Stores the current account, and notifies listeners if it is another one than before.
void Auth::setUser(std::optional<CloudUser> newUser) {
    auto idOf = [](const std::optional<CloudUser>& user) { return user ? user->uid : ""; };
    bool isOtherUser = idOf(newUser) != idOf(currentUser);
    currentUser = std::move(newUser);
    app().preferences().setText(session.preferenceKey("user"), currentUser ? recordText(*currentUser) : "");
    if (isOtherUser) onStateChanged();
}

/// Sends a request to sign in or to link a login. The player may sign out before the answer arrives.
void Auth::sendRequest(Json&& message, Reply<SignInResult> done) {
    restore();
    ++pendingRequests; // until the answer, `onWelcome` doesn't change the account
    session.request(std::move(message), Session::Kind::Action,
                    [this, done, signOutsBefore = signOutCount](const Snapshot& reply) {
                        --pendingRequests;
                        auto answer = reply.as<SignInReply>().value_or(SignInReply{});
                        bool hasSignedOut = signOutsBefore != signOutCount;
                        if (hasSignedOut) return done({.error = "signed out meanwhile"});
                        if (answer.user) setUser(answer.user);
                        done({answer.user, reply.ok() ? answer.refusalReason : reply.error()});
                    });
}

void Auth::signInAnonymously(Reply<SignInResult> done) { sendRequest({{"op", "signIn"}}, done); }

void Auth::signIn(const Credential& credential, Reply<SignInResult> done) {
    sendRequest({{"op", "signIn"}, {"proof", recordJson(credential)}}, done);
}

void Auth::link(const Credential& credential, Reply<SignInResult> done) {
    sendRequest({{"op", "link"}, {"proof", recordJson(credential)}}, done);
}

void Auth::signOut() {
    restore();
    bool wasSignedIn = std::exchange(currentUser, std::nullopt).has_value();
    if (isRestored) sendSignOut(); // otherwise the game has no server
    if (wasSignedIn) onStateChanged();
}

/// Signs out on the server. Until the server has confirmed this, the sign-out is stored on the device.
void Auth::sendSignOut() {
    ++pendingRequests;
    app().preferences().setText(session.preferenceKey("user"), PendingSignOut);
    session.request({{"op", "signOut"}}, Session::Kind::Write,
                    [this, signOutNumber = ++signOutCount](const Snapshot& answer) {
                        --pendingRequests;
                        bool isLatest = signOutNumber == signOutCount;
                        if (!isLatest) return;
                        if (answer.ok())
                            setUser({});
                        else
                            sendSignOut(); // again, because the server may still have the account signed in
                    });
}
