#pragma once

#include "backend/cloud/Auth.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/hub/UserRecords.h"
#include "platform/App.h"

/// The way from a login at a provider to an account, the same for both providers: link, and where the
/// login is another account's, find out whose and let the player decide.
///
/// The account that is signed in loses nothing until another one has really taken its place.
class Linking : public Object {
public:
    Linking() { provide<Linking>(*this); }

    /// Links the login to the account that is signed in, or signs in with it where there is none. When it
    /// leads to another account, the player may be asked which one he wants; no data when his own stays.
    void loginFacebookAsync(SuccessAction success, const std::string& accessToken);
    /// The same link for Apple, which tells the player's name only with the login.
    void linkApple(SuccessAction success, const Credential& credential, const AppleLogin& login);
    /// Leaves the account that is signed in, if it succeeds.
    void doSignInApple(const Credential& credential, SuccessAction success, const AppleLogin& login);

    /// Those of the user's logins that this device holds, as "1,2"; a guest's code for one that it doesn't.
    static std::string getAllProviders(const CloudUser& user, const std::string& provider);

    struct Attempt {
        Credential credential;
        std::string userId, name; ///< at the provider
        Reply<std::string> success;

        bool isApple() const;
    };
    /// Links to the account that is signed in, or goes into the login's own.
    void start(Attempt attempt, bool links);
    bool isUnderWay() const { return underWay > 0; }
    /// The login at the provider leads to the account that is signed in.
    static bool isLinkingToSameAccount(const std::string& providerUserId);
    /// A start could not sign in with the login that the device holds, and has no other account.
    bool awaitsLine = false;

    /// While the player is asked, nobody should count the time or cover the question.
    enum class Question { Asked, Declined, Accepted };
    Event<Question> onQuestion;

private:
    void link(const Attempt& attempt);
    /// `leaves`: the player has chosen it over the account before, whose records are not for this one.
    void signIn(const Attempt& attempt, bool leaves = false);
    void resolve(const Attempt& attempt, const std::string& otherUid);
    void askToLeave(const Attempt& attempt);
    void showStatsComparisonPopup(const Attempt& attempt, const std::string& otherUid,
                                  const std::string& avatarId);
    /// Where the answer to a question goes: 1 takes the other account.
    Reply<int> question(const Attempt& attempt);
    void finish(const Attempt& attempt, const SignInResult& result);

    /// Makes or merges the record of who has just signed in or linked, and writes it.
    void onAuthSuccess(const CloudUser& user, SuccessAction success, const std::string& provider,
                       const std::string& userName = "");
    void writeNewUser(const AuthUser& userData, const CloudUser& user, SuccessAction success);
    int underWay = 0;
    Ref<Object> chooser;
};

/// That of the running game.
inline Linking& linking() { return *find<Linking>(); }
