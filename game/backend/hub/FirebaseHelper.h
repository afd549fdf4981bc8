#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Signal.h"
#include "shared/services/Backend.h"

class DatabaseReference;
struct SignInState;

/// The hub of all that concerns the player's account: who he is. What is done with the account comes in
/// families, each with a header of its own, in this folder or in its feature's; a new one adds to this class
/// only what all of them need.
///
/// Nothing here waits, nor in the families: who must, hands in an `ask`.
class FirebaseHelper : public Object, public Account {
public:
    FirebaseHelper();

    /// Opens the way to the server; with the first frame at the latest, and once.
    void init();
    bool isInitiated = false;
    /// The game is put away.
    bool isPause = false;

    std::string getCurrentUserId() const override;
    /// The player's own place in a database: `<node>/<uid>`. Nobody's is no place.
    DatabaseReference own(std::string_view database, std::string_view node) const;

    SignInState signInState() const;
    bool isUserLoggedIn() const;
    bool isUserFbLoggedIn() const;
    bool isUserAppleLoggedIn() const;
    bool isUserGuestLoggedIn() const;
    /// Signed in, and no social login waits to be linked.
    bool isLogged() const;
    /// Of the stored record; a guest's without one.
    static std::string getProvider();

    /// The last sign-in has made the account's record; the home screen takes it back.
    bool isNewUser = false;
    bool isfirstSessionDone = true;
    void beginFirstSession() override { isfirstSessionDone = false; }

    /// Every half hour, while `isLogged`.
    Event<> onPartnerRefresh;

private:
    void started() override { init(); }
    void paused(bool on) override { isPause = on; }
    Routine FetchKestroData();
    void PostRequest(const std::string& address);

    Listening line;
};

/// That of the running game.
inline FirebaseHelper& hub() { return *find<FirebaseHelper>(); }
