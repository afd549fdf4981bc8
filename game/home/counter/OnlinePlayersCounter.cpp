#include "home/counter/OnlinePlayersCounter.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "platform/Numbers.h"
#include "platform/Record.h"
#include "shared/Formatter.h"
#include "shared/prefs/HomePrefs.h"

namespace {

constexpr std::pair<HomeMode, const char*> Modes[] = {{HomeMode::Live, "live"},
                                                      {HomeMode::Levels, "levels"},
                                                      {HomeMode::Practice, "computer"},
                                                      {HomeMode::Gold, "gold"}};
constexpr int MaxFailures = 4;

struct OnlinePlayersCounterData {
    bool status = false;
    TextMap<int64_t> data;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status}, {"data", &Me::data}};
};

struct CounterState {
    bool hasStarted = false;
    bool OnlinePlayersCountDataReceivedSucessfully = false;
    /// Failed requests for the numbers of online players, since the app was started.
    int onlinePlayersCountRunThreshold = 0;
};

/// Developers switch the counter off while only a few people play. Otherwise, a player who is alone would see
/// "1".
bool isEnabled() { return Prefs::Home_Player_count_AB == "1"; }

} // namespace

/// Shows the stored numbers of online players, and requests new ones once after each start of the app. If the
/// request fails, a later visit of the home screen repeats it.
OnlinePlayersCounter::OnlinePlayersCounter(HomeScreen& home) : home(home) {
    SetDataToTexts();
    constexpr int64_t Minute = 60'000;
    auto& state = app().singleton<CounterState>();
    bool isFirst = !state.hasStarted;
    state.hasStarted = true;
    auto nextRequestTime = numberOf<int64_t>(Prefs::player_count_display_run_nextTime.get()).value_or(0);
    if (!isFirst && app().utc() < nextRequestTime) return;
    int64_t minutes = numberOf<int>(Prefs::player_count_display_interval.get()).value_or(1);
    Prefs::player_count_display_run_nextTime = std::to_string(app().utc() + minutes * Minute);
    later("Init", 0.2, [this] { Init(); });
}

/// Requests the numbers of online players, unless they are already loaded.
void OnlinePlayersCounter::Init() {
    auto* http = find<Http>();
    if (!http || !isEnabled()) return;
    auto& state = app().singleton<CounterState>();
    bool hasCounts = state.OnlinePlayersCountDataReceivedSucessfully;
    bool hasFailedOften = state.onlinePlayersCountRunThreshold >= MaxFailures;
    if (hasCounts || hasFailedOften) return;
    std::string keys;
    for (auto [mode, key] : Modes) keys += (keys.empty() ? "" : ",") + std::string(key);
    http->send({.url = addresses().playersOnlineUrl + keys},
               {this, [this](HttpResponse reply) { applyReply(reply); }});
}

/// Stores and shows the numbers of online players that the server has sent.
void OnlinePlayersCounter::applyReply(const HttpResponse& reply) {
    auto& state = app().singleton<CounterState>();
    auto counts = readRecordText<OnlinePlayersCounterData>(reply.body);
    if (!reply.ok() || !counts || !counts->status) {
        ++state.onlinePlayersCountRunThreshold; // the number of failures
        return;
    }
    state.OnlinePlayersCountDataReceivedSucessfully = true;
    Prefs::online_users_data = reply.body;
    SetDataToTexts();
}

/// Shows the stored numbers of online players on the play buttons.
void OnlinePlayersCounter::SetDataToTexts() {
    std::optional<OnlinePlayersCounterData> counts;
    if (isEnabled()) counts = readRecordText<OnlinePlayersCounterData>(Prefs::online_users_data.get());
    for (auto [mode, key] : Modes) {
        auto* entry = home.modeEntry(mode);
        if (!entry) continue;
        auto* count = counts ? counts->data.find(key) : nullptr;
        entry->players.show(count);
        if (count) entry->players = Formatter::AbbreviateNumber(*count);
    }
}
