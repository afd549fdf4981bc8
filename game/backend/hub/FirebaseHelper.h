#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Signal.h"
#include "shared/services/Backend.h"

class DatabaseReference;
struct SignInState;

/// `FirebaseHelper` knows the player's account and how the player is signed in. `hub()` returns the instance.
/// Functions for single features belong in other headers.
class FirebaseHelper : public Object, public Account {
public:
    FirebaseHelper();

    /// Starts the services that need the server. This happens once, in the first frame at the latest.
    void init();
    bool isInitiated = false;
    /// True while the app is in the background.
    bool isPause = false;

    std::string getCurrentUserId() const override;
    /// Returns the path of the player's own record in a database: `<node>/<uid>`. The path is invalid if no
    /// player is signed in.
    DatabaseReference ownRecord(std::string_view database, std::string_view node) const;

    SignInState signInState() const;
    bool isUserLoggedIn() const;
    bool isUserFbLoggedIn() const;
    bool isUserAppleLoggedIn() const;
    bool isUserGuestLoggedIn() const;
    /// True if the player is signed in, for example as a guest. But false if the guest's social login isn't
    /// linked to the account yet.
    bool isLogged() const;
    /// Returns the login provider from the stored user record, or `AuthUser::Guest` if there is no record.
    static std::string getProvider();

    /// True if the last sign-in has created a new account. The home screen resets this.
    bool isNewUser = false;
    bool isfirstSessionDone = true;
    void beginFirstSession() override { isfirstSessionDone = false; }

    /// Raised every half hour while the player is signed in, to reload data from the company that runs the
    /// tournaments.
    Event<> onPartnerRefresh;

private:
    void started() override { init(); }
    void paused(bool on) override { isPause = on; }
    Routine FetchKestroData();
    void PostRequest(const std::string& address);

    Subscription settingsListener;
};

inline FirebaseHelper& hub() { return *find<FirebaseHelper>(); }
