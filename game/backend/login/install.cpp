#include "backend/hub/FirebaseHelper.h"
#include "backend/internet/NoInternetUI.h"
#include "backend/login/Login.h"
#include "backend/login/SignInFlow.h"
#include "backend/social/FacebookHandler.h"
#include "shared/services/SocialNetwork.h"
#include "shell/SceneManager.h"

namespace {

struct Network : Object, SocialNetwork {
    Network() { provide<SocialNetwork>(*this); }
    bool isAvailable() const override { return facebook().fbSdkStatus == 1; }
    bool isUserFbLoggedIn() const override { return hub().isUserFbLoggedIn(); }
    bool isFbLoggedIn() const override { return facebook().isFbLoggedIn(); }
    void loginWithFacebook(Reply<bool> done) override {
        SignInFlow::withSocialNetwork(this, [done](auto outcome) {
            using enum SignInFlow::Outcome;
            if (outcome != TimedOut) done(outcome == SignedIn);
        });
    }
    void Invite_Friend(const std::string& title, const std::string& link) override {
        facebook().Invite_Friend(title, link);
    }
};

} // namespace

void installLogin(App& app) {
    app.make<Network>();
    app.scenes().add(SceneManager::loginSceneName, [](Object& scene) {
        auto& login = scene.make<Login>();
        scene.make<NoInternetUI>(&login.LoginPanel);
    });
}
