#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/hub/UserRecords.h"

/// `AccountSession` signs the player in when the app starts or when the player asks for it, and signs them
/// out.
class AccountSession : public Object {
public:
    AccountSession() { provide<AccountSession>(*this); }

    /// Signs the player in again when the app starts. A new player gets a guest account.
    ///
    /// After the first attempt, this function calls `resume`. If `onFirstAttempt` is set, it calls
    /// `onFirstAttempt` instead, and the caller must call `resume` later.
    void resumeSignIn(Reply<> onFirstAttempt = {});
    /// Runs `onStartUp` once, if the player was already signed in when the app started. `isDsFetched` is true
    /// if the daily bonus was loaded.
    void resume(bool isDsFetched);
    /// Signs the player in as a guest, now or as soon as the game is connected. `onFirstAttempt` is called
    /// after the first attempt.
    void playAsGuest(Reply<> onFirstAttempt);
    void loginAnonymouslyAsync(SuccessAction success);
    /// Stores the user record that a sign-in has returned, and runs `onAuthProcessCompletion`. Returns false
    /// if the record is empty.
    bool completeSignIn(const std::string& record, const std::string& provider);
    /// Updates all features for the new account, in the order of the ranks in `AfterSignIn`.
    void onAuthProcessCompletion(const std::string& provider);
    void onStartUp(bool isDsFetched);

    void doLogoutAuth(Reply<> done);
    /// Despite its name, only deletes the account's data from this device. The player stays signed in.
    void LogoutAllFromAllProvider();
    void signOutUser();

    // --- For `FirebaseHelper` and `Linking`

    /// Starts to listen for changes of the account and for new connections to the server.
    void startListening();
    /// True if the device still needs a guest account, for example because the game is offline.
    bool isGuestWanted = false;
    void createGuestAccount();

    // --- Checks the account's social and Apple logins when the app starts: Resuming.cpp

    /// These two functions remove an invalid social or Apple login. A player without another login is signed
    /// out.
    void signOutOrUnlinkFacebook();
    void signOrUnlinkFromApple();
    /// Removes the Apple login from this device.
    static void forgetApple();

private:
    void handleAccountChange();
    void retrySignIn();
    bool isSignInUnfinished() const;
    bool isCreatingGuest = false;
    std::vector<Reply<>> guestCallbacks;

    void runNextStep();
    void endResuming();
    void resumeSocialSignIn();
    bool isSocialSignInRunning = false;
    void OnCredentialState(std::optional<AppleSignIn::CredentialState> state);
    void keepOnlyProvider(const char* provider, std::function<void()> removeOther);
    Reply<> resumeCallback;
    bool isResumed = false;
    Subscription connectionListener;
};

inline AccountSession& accountSession() { return *find<AccountSession>(); }
