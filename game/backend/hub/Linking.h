#pragma once

#include "backend/cloud/Auth.h"
#include "backend/hub/AppleSignIn.h"

class FirebaseHelper;

/// The hub's way from a login at a provider to an account, the same for both providers: link, and where the
/// login is another account's, find out whose and let the player decide.
///
/// The account that is signed in loses nothing until another one has really taken its place.
class Linking : public Object {
public:
    explicit Linking(FirebaseHelper& hub);

    struct Attempt {
        Credential credential;
        std::string userId, name; ///< at the provider
        Reply<std::string> success;

        bool isApple() const;
    };
    /// Links to the account that is signed in, or goes into the login's own.
    void start(Attempt attempt, bool links);
    bool isUnderWay() const { return underWay > 0; }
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

    FirebaseHelper& hub;
    int underWay = 0;
    Ref<Object> chooser;
};
