#include "backend/hub/FirebaseHelper.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/SignInState.h"
#include "backend/hub/StoredAccount.h"
#include "records/BetRoom.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/Tutorials.h"

#include <fstream>

namespace {

constexpr double PartnerRefreshSeconds = 1800;

struct AppConfig {
    bool isSuccess = false;
    std::string betData;

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::isSuccess}, {"betData", &Me::betData}};
};

void loadCountryData() {
    if (Prefs::CountryData != "") return;
    std::ifstream file(app().options().assets + "/countries.txt");
    std::string table(std::istreambuf_iterator<char>(file), {});
    if (table.find("Page Not Found") == table.npos && table.find("<!DOCTYPE html") == table.npos)
        Prefs::CountryData = table;
}

} // namespace

FirebaseHelper::FirebaseHelper() {
    provide<FirebaseHelper>(*this);
    provide<Account>(*this);
}

void FirebaseHelper::init() {
    if (isInitiated) return;
    isInitiated = true;
    StoredAccount::handleServerChange();
    tutorials().enableTutorial_session |= Prefs::EnableTutorials; // a switch for developers
    accountSession().startListening();
    loadCountryData();
    // Loads the entry fees of online matches when the game connects, and when the server's settings change.
    // "numbers" is the version of these settings.
    settingsListener =
        cloud().session.listenToInfo("numbers", this, [this](auto&) { PostRequest(addresses().configUrl); });
    steps<BackendStart>().run();               // starts the other features that need the server
    run("FetchKestroData", FetchKestroData()); // reloads the tournaments regularly
}

Routine FirebaseHelper::FetchKestroData() {
    for (;;) {
        co_await seconds(PartnerRefreshSeconds);
        if (isLogged()) onPartnerRefresh();
    }
}

/// Loads the bets of online matches with their entry fees, and stores them on the device.
void FirebaseHelper::PostRequest(const std::string& address) {
    auto onReply = [](HttpResponse response) {
        auto config = readRecordText<AppConfig>(response.body);
        if (!response.ok() || !config || !config->isSuccess) return;
        if (auto bets = readRecordText<Bets>(config->betData); bets && !bets->empty())
            Prefs::Bets = config->betData;
    };
    cloud().send({.url = address, .method = "POST", .headers = {{"Content-Type", "json"}}}, {this, onReply});
}

std::string FirebaseHelper::getCurrentUserId() const {
    auto* cloudService = app().find<Cloud>();
    auto* user = cloudService ? cloudService->auth.user() : nullptr;
    return user ? user->uid : "";
}

DatabaseReference FirebaseHelper::ownRecord(std::string_view database, std::string_view node) const {
    return cloud().database(database) / node / getCurrentUserId();
}

// --- The signed-in account

SignInState FirebaseHelper::signInState() const {
    auto* user = cloud().auth.user();
    auto* network = find<SocialNetwork>();
    return {.user = user ? std::optional(*user) : std::nullopt,
            .record = PlayerIdentity::UserData(),
            .hasSocialSession = network && network->isFbLoggedIn(),
            .hasAppleId = Prefs::AppleUserId != ""};
}

bool FirebaseHelper::isUserLoggedIn() const { return signInState().isLoggedIn(); }
bool FirebaseHelper::isUserFbLoggedIn() const { return signInState().hasProvider(AuthUser::SocialNetwork); }
bool FirebaseHelper::isUserAppleLoggedIn() const { return signInState().hasProvider(AuthUser::Apple); }
bool FirebaseHelper::isUserGuestLoggedIn() const { return signInState().isGuest(); }

bool FirebaseHelper::isLogged() const {
    auto state = signInState();
    // A guest with a social login isn't ready yet: the login must be linked to the account first.
    return state.isLoggedIn() && !(state.isGuest() && state.hasSocialSession);
}

std::string FirebaseHelper::getProvider() {
    auto record = PlayerIdentity::UserData();
    return record ? record->provider : AuthUser::Guest;
}
