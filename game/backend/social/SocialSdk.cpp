#include "backend/social/SocialSdk.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/social/SocialPicker.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"

namespace {

std::string tokenKey() { return cloud().session.preferenceKey("social"); }

void post(const char* path, const Json& body, Reply<HttpResponse> done) {
    cloud().send({.url = addresses().graphUrl + path, .method = "POST", .body = body.dump()}, done);
}

} // namespace

void SocialSdk::init(Reply<bool> done) {
    auto onReply = [this, done](HttpResponse response) {
        bool isAnswered = response.status != 0;
        if (isAnswered) { // otherwise, the known test accounts stay
            auto profiles = readRecordText<SocialProfiles>(response.body);
            accounts =
                response.ok() && profiles && profiles->data ? *profiles->data : std::vector<SocialProfile>();
        }
        // Checks the player's login. `graph` removes it if it has expired.
        if (response.ok() && currentToken()) graph("/me", {});
        done(isInitialized());
    };
    cloud().send({.url = addresses().graphUrl + "accounts"}, {this, onReply});
}

// --- The login

std::optional<SocialSdk::AccessToken> SocialSdk::currentToken() const {
    auto stored = tokenKey().empty() ? "" : app().preferences().getText(tokenKey());
    if (stored.empty()) return {};
    return readRecordText<AccessToken>(stored);
}

// Writes the login to disk immediately. If a crash lost it, the app would sign the player out at its next
// start.
void SocialSdk::store(const std::optional<AccessToken>& token) {
    auto& preferences = app().preferences();
    token ? preferences.setSecret(tokenKey(), recordText(*token)) : preferences.remove(tokenKey());
    preferences.flush();
}

void SocialSdk::login(std::vector<std::string> permissions, Reply<bool> done) {
    if (!isInitialized() || picker) return done(false);
    auto onPicked = [=, this](std::string id) {
        if (id.empty()) return done(false);
        loginAs({.token = newSecret(), .userId = id, .permissions = permissions}, done);
    };
    // The picker pauses the game's time. It belongs to the scene, so that it can't block the next one.
    auto* scene = app().scenes().root(); // null in a game without screens
    picker = &(scene ? *scene : *this).make<SocialPicker>(accounts, Reply<std::string>(this, onPicked));
}

void SocialSdk::loginAs(AccessToken newToken, Reply<bool> done) {
    auto onReply = [=, this](HttpResponse response) {
        if (response.ok()) {
            previousToken = currentToken(); // for `undoLogin`
            store(newToken);
        } else
            showToast("Try_After_sometime");
        done(response.ok());
    };
    post("login", {{"id", newToken.userId}, {"token", newToken.token}},
         ask<HttpResponse>(this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, onReply));
}

void SocialSdk::logout() {
    previousToken.reset();
    auto login = currentToken();
    if (!login) return;
    store({});
    post("logout", {{"token", login->token}}, {});
}

void SocialSdk::undoLogin() {
    auto previous = previousToken;
    logout();
    if (previous) store(previous);
}

// --- Requests

void SocialSdk::graph(std::string path, Reply<HttpResponse> done) {
    auto token = currentToken().value_or(AccessToken{}).token;
    bool hasToken = path.find("access_token=") != path.npos, hasParameters = path.find('?') != path.npos;
    if (!hasToken) path += (hasParameters ? "&access_token=" : "?access_token=") + token;
    auto onReply = [=, this](HttpResponse response) {
        constexpr int Unauthorized = 401;
        auto current = currentToken();
        bool isSameLogin = current && current->token == token;
        if (response.status == Unauthorized && isSameLogin) store({}); // the login has expired
        done(std::move(response));
    };
    // `graphUrl` ends with "/", so the "/" at the beginning of the path is left out.
    cloud().send({.url = addresses().graphUrl + path.substr(1)}, {this, onReply});
}

// Lets the player share the link through another app, because test accounts can't post it.
void SocialSdk::shareLink(const std::string& link, const std::string& title) {
    if (auto* device = find<DeviceActions>()) device->share({.subject = title, .text = link});
}
