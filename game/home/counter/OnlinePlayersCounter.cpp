#include "home/counter/OnlinePlayersCounter.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "platform/Numbers.h"
#include "platform/Record.h"
#include "shared/Formatter.h"
#include "shared/prefs/HomePrefs.h"

namespace {

constexpr std::pair<HomeWay, const char*> Modes[] = {{HomeWay::Live, "live"},
                                                     {HomeWay::Levels, "levels"},
                                                     {HomeWay::Practice, "computer"},
                                                     {HomeWay::Gold, "gold"}};
constexpr int MostFailures = 4;

struct OnlinePlayersCounterData {
    bool status = false;
    TextMap<int64_t> data;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status}, {"data", &Me::data}};
};

struct ThisRun {
    bool hasCounted = false;
    bool OnlinePlayersCountDataReceivedSucessfully = false;
    /// Failed requests for the numbers of online players, since the app was started.
    int onlinePlayersCountRunThreshold = 0;
};

/// Developers switch the counter off while only a few people play. Otherwise, a player who is alone would see
/// "1".
bool isOn() { return Prefs::Home_Player_count_AB == "1"; }

} // namespace

OnlinePlayersCounter::OnlinePlayersCounter(HomeScreen& home) : home(home) {
    SetDataToTexts();
    bool isFirst = !std::exchange(app().the<ThisRun>().hasCounted, true);
    if (!isFirst &&
        app().utc() < numberOf<int64_t>(Prefs::player_count_display_run_nextTime.get()).value_or(0))
        return;
    int64_t minutes = numberOf<int>(Prefs::player_count_display_interval.get()).value_or(1);
    Prefs::player_count_display_run_nextTime = std::to_string(app().utc() + minutes * 60'000);
    later("Init", 0.2, [this] { Init(); });
}

void OnlinePlayersCounter::Init() {
    auto* http = find<Http>();
    if (!http || !isOn() || app().the<ThisRun>().OnlinePlayersCountDataReceivedSucessfully ||
        app().the<ThisRun>().onlinePlayersCountRunThreshold >= MostFailures)
        return;
    std::string keys;
    for (auto [way, key] : Modes) keys += (keys.empty() ? "" : ",") + std::string(key);
    http->send({.url = addresses().playersOnlineUrl + keys},
               {this, [this](HttpResponse reply) { take(reply); }});
}

void OnlinePlayersCounter::take(const HttpResponse& reply) {
    auto counts = readRecordText<OnlinePlayersCounterData>(reply.body);
    if (!reply.ok() || !counts || !counts->status)
        return void(++app().the<ThisRun>().onlinePlayersCountRunThreshold);
    app().the<ThisRun>().OnlinePlayersCountDataReceivedSucessfully = true;
    Prefs::online_users_data = reply.body;
    SetDataToTexts();
}

void OnlinePlayersCounter::SetDataToTexts() {
    std::optional<OnlinePlayersCounterData> counts;
    if (isOn()) counts = readRecordText<OnlinePlayersCounterData>(Prefs::online_users_data.get());
    for (auto [way, key] : Modes) {
        auto* entry = home.way(way);
        if (!entry) continue;
        auto* count = counts ? counts->data.find(key) : nullptr;
        entry->players.show(count);
        if (count) entry->players = Formatter::AbbreviateNumber(*count);
    }
}
