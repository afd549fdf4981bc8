#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/hub/UserRecords.h"

/// How this device comes to an account, at a start and when the player asks for one, and how it leaves it.
class AccountSession : public Object {
public:
    AccountSession() { provide<AccountSession>(*this); }

    /// Does at a start what `signInState().route()` asks, and goes on with it in the background; it changes
    /// no scene. A device that has never had an account gets a guest's, as soon as it has a line.
    ///
    /// Answers when the first try has ended. Who asks for that calls `resume`; else it is done here.
    void resumeSignIn(Reply<> tried = {});
    /// `onStartUp` for who is signed in, unless this run has had that or a fresh sign-in.
    void resume(bool isDsFetched);
    /// The player wants a guest's account: he gets it now, or when there is a line. Answers after the first
    /// try.
    void playAsGuest(Reply<> tried);
    void loginAnonymouslyAsync(SuccessAction success);
    /// What the caller of a sign-in does with its answer: stores it and runs `onAuthProcessCompletion`. Says
    /// whether there was a record.
    bool completeSignIn(const std::string& record, const std::string& provider);
    /// Bring all features up to date with the account, by the ranks `AfterSignIn`.
    void onAuthProcessCompletion(const std::string& provider);
    void onStartUp(bool isDsFetched);

    void doLogoutAuth(Reply<> signedOut);
    /// Forgets the account's records on this device, without signing out.
    void LogoutAllFromAllProvider();
    void signOutUser();

    // --- For the hub and `Linking`

    /// Hears from now on of each change of account, and of each line.
    void follow();
    /// A guest's account is wanted as soon as there is a line and no login is on its way.
    bool isGuestWanted = false;
    void becomeGuest();

    // --- What a start does about the logins of the account: Resuming.cpp

    /// With a second login the account goes on with that one; else the player is signed out.
    void signOutOrUnlinkFacebook();
    void signOrUnlinkFromApple();
    /// The device holds no Apple login any more.
    static void forgetApple();

private:
    void accountChanged();
    void connected();
    bool isSignInUnfinished() const;
    bool isGuestAsked = false;
    std::vector<Reply<>> guestAskers;

    void followRoute();
    void endResuming();
    void resumeSocialSignIn();
    bool isSocialUnderWay = false;
    void OnCredentialState(std::optional<AppleSignIn::CredentialState> state);
    void keepOnly(const char* provider, std::function<void()> dropOther);
    Reply<> resumeAsker;
    bool isResumed = false;
    Listening connection;
};

/// That of the running game.
inline AccountSession& accountSession() { return *find<AccountSession>(); }
