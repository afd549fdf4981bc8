#include "backend/cloud/Auth.h"

#include "platform/Json.h"
#include "platform/PreferenceStore.h"

namespace {

/// Stored in place of the account if the player has signed out, and the server hasn't confirmed that yet.
constexpr std::string_view Leaving = "leaving";

struct Answer {
    std::optional<CloudUser> user;
    std::string refused;

    template <class Me>
    static inline const Field<Me> fields[] = {{"user", &Me::user}, {"refused", &Me::refused}};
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
        if (!underWay) become(user.as<CloudUser>());
    });
}

// Loads the stored account as soon as the server's address is known. Each server has its own accounts.
void Auth::restore() {
    if (isRestored || session.keyFor("user").empty()) return;
    isRestored = true;
    auto stored = app().preferences().getText(session.keyFor("user"));
    if (stored == Leaving)
        sendSignOut();
    else if (!stored.empty())
        current = readRecordText<CloudUser>(stored);
}

const CloudUser* Auth::user() {
    restore();
    return current ? &*current : nullptr;
}

void Auth::become(std::optional<CloudUser> now) {
    bool isOther = (now ? now->uid : "") != (current ? current->uid : "");
    current = std::move(now);
    app().preferences().setText(session.keyFor("user"), current ? recordText(*current) : "");
    if (isOther) onStateChanged();
}

void Auth::ask(Json&& message, Reply<SignInResult> done) {
    restore();
    ++underWay;
    session.request(std::move(message), Session::Kind::Deed,
                    [this, done, before = signOuts](const Snapshot& given) {
                        --underWay;
                        auto answer = given.as<Answer>().value_or(Answer{});
                        if (before != signOuts) return done({.error = "signed out meanwhile"});
                        if (answer.user) become(answer.user);
                        done({answer.user, given.ok() ? answer.refused : given.error()});
                    });
}

void Auth::signInAnonymously(Reply<SignInResult> done) { ask({{"op", "signIn"}}, done); }

void Auth::signIn(const Credential& credential, Reply<SignInResult> done) {
    ask({{"op", "signIn"}, {"proof", recordJson(credential)}}, done);
}

void Auth::link(const Credential& credential, Reply<SignInResult> done) {
    ask({{"op", "link"}, {"proof", recordJson(credential)}}, done);
}

void Auth::signOut() {
    restore();
    bool wasSomebody = std::exchange(current, std::nullopt).has_value();
    if (isRestored) sendSignOut();
    if (wasSomebody) onStateChanged();
}

void Auth::sendSignOut() {
    ++underWay;
    app().preferences().setText(session.keyFor("user"), Leaving);
    session.request({{"op", "signOut"}}, Session::Kind::Write,
                    [this, which = ++signOuts](const Snapshot& answer) {
                        --underWay;
                        if (which == signOuts) answer.ok() ? become({}) : sendSignOut();
                    });
}
