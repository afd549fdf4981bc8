#pragma once

#include "backend/cloud/Auth.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/hub/UserRecords.h"
#include "platform/App.h"

class PopupAnimation;

/// `Linking` links a login at a provider to the player's account. If the login belongs to another account,
/// `Linking` finds out which one and lets the player choose.
///
/// The current account loses nothing until the player is signed in to the other one.
class Linking : public Object {
public:
    Linking() { provide<Linking>(*this); }

    /// Links the social login to the current account, or signs in with it if there is no account. `success`
    /// gets the user record, or an empty text after a failure.
    void loginFacebookAsync(SuccessAction success, const std::string& accessToken);
    /// Links an Apple login to the current account. `login` contains the player's name at Apple.
    void linkApple(SuccessAction success, const Credential& credential, const AppleLogin& login);
    /// Signs in to the account of an Apple login, which then replaces the current account.
    void doSignInApple(const Credential& credential, SuccessAction success, const AppleLogin& login);

    /// Returns the codes of the account's login providers, for example "1,2". If login 1 is missing on this
    /// device, returns "0,2"; if login 2 is missing, "0".
    static std::string getAllProviders(const CloudUser& user, const std::string& provider);

    struct Attempt {
        Credential credential;
        std::string userId, name; ///< the player's id and name at the provider
        Reply<std::string> success;

        bool isApple() const;
        void fail() const { success(""); } ///< an empty text reports a failure
    };
    /// Links the login to the current account if `shouldLink` is true. Otherwise signs in to the account that
    /// the login belongs to.
    void start(Attempt attempt, bool shouldLink);
    bool isUnderWay() const { return runningAttempts > 0; }
    /// True if the login at the provider already belongs to the current account.
    static bool isLinkingToSameAccount(const std::string& providerUserId);
    /// True if the social login has failed at the app's start, and must be tried again after the next
    /// connection.
    bool retryWhenConnected = false;
    /// True if the player has logged in to the social network, but the connection was lost before the server
    /// has answered. The next connection continues the sign-in.
    bool wasInterrupted = false;
    /// Set by the object that waits for a sign-in. `isWanted` is true while the loading overlay is visible.
    Reply<> visibleWait;

    /// States of the question whether to switch to another account. While the player is asked, listeners must
    /// stop time limits and hide the loading overlay.
    enum class SwitchQuestion { Asked, Declined, Accepted };
    Event<SwitchQuestion> onSwitchQuestion;

private:
    void link(const Attempt& attempt);
    /// Signs in with the login. If `deletesOldData` is true, the previous account's data is then deleted from
    /// this device.
    void signIn(const Attempt& attempt, bool deletesOldData = false);
    void resolveConflict(const Attempt& attempt, const std::string& otherUid);
    void askToSwitchAccount(const Attempt& attempt);
    void showStatsComparisonPopup(const Attempt& attempt, const std::string& otherUid,
                                  const std::string& avatarId);
    Object& questionsParent();
    /// Creates the callback for the player's answer to the question which account to use. 1 switches to the
    /// other account, 0 keeps the current one.
    Reply<int> onSwitchAnswer(const Attempt& attempt);
    void askAgainIfUnanswered(PopupAnimation& question, const Reply<int>& answer, const Attempt& attempt,
                              const std::string& otherUid);
    void finish(const Attempt& attempt, const SignInResult& result);

    /// Creates or updates the user record on the server after a sign-in, or after a login was linked.
    void onAuthSuccess(const CloudUser& user, SuccessAction success, const std::string& provider,
                       const std::string& userName = "");
    int runningAttempts = 0;
    Ref<Object> comparisonPopup;
};

inline Linking& linking() { return *find<Linking>(); }
