#include "backend/hub/FirebaseHelper.h"

#include "backend/hub/Addresses.h"
#include "backend/hub/StoredAccount.h"
#include "records/BetRoom.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/UserPrefs.h"

#include <fstream>

namespace {

constexpr double PartnerRefreshSeconds = 1800;

struct AppConfig {
    bool s = false;
    std::string betData;

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::s}, {"betData", &Me::betData}};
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
    provide<Presence>(*this);
    provide<SignInGift>(*this);
}

void FirebaseHelper::init() {
    if (std::exchange(isInitiated, true)) return;
    StoredAccount::followServer();
    userPrefs().enableTutorial_session |= Prefs::EnableTutorials;
    cloud().auth.onStateChanged.connect(this, [this] { accountChanged(); });
    cloud().session.onBackFromAbsence.connect(this, [this] { writePresence(); });
    connection = cloud().session.whenConnected(this, [this] { connected(); });
    loadCountryData();
    PostRequest(addresses().configUrl);
    steps<BackendStart>().run();
    run("FetchKestroData", FetchKestroData());
}

void FirebaseHelper::paused(bool on) {
    isPause = on;
    if (!on) writePresence();
}

/// What had to be given up offline and can't be done without.
void FirebaseHelper::connected() {
    if (isGuestWanted) becomeGuest();
    if (std::exchange(linking.awaitsLine, false) && !isUserLoggedIn()) followRoute();
    if (statsRef && !areStatsLoaded()) getAllStatsOnce();
}

Routine FirebaseHelper::FetchKestroData() {
    for (;;) {
        co_await seconds(PartnerRefreshSeconds);
        if (isLogged()) onPartnerRefresh();
    }
}

void FirebaseHelper::PostRequest(const std::string& address) {
    auto take = [](HttpResponse response) {
        auto config = readRecordText<AppConfig>(response.body);
        if (!response.ok() || !config || !config->s) return;
        if (auto bets = readRecordText<Bets>(config->betData); bets && !bets->empty())
            Prefs::Bets = config->betData;
    };
    cloud().send({.url = address, .method = "POST", .headers = {{"Content-Type", "json"}}}, {this, take});
}

std::string FirebaseHelper::getCurrentUserId() const {
    auto* way = app().find<Cloud>();
    auto* user = way ? way->auth.user() : nullptr;
    return user ? user->uid : "";
}

DatabaseReference FirebaseHelper::own(std::string_view database, std::string_view node) const {
    return setDbUrl(database) / node / getCurrentUserId();
}

DatabaseReference FirebaseHelper::ownStats() const { return own(addresses().DEFAULT_DB_URL, "Y"); }
