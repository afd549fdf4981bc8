#include "backend/internet/Check_Internet_Connection.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Backend.h"
#include "shared/session/UserPrefs.h"
#include "shell/language/LanguageTerms.h"
#include "shell/waiting/Ask.h"

#include <algorithm>
#include <climits>

namespace {

constexpr double TimeoutSeconds = 5;
constexpr int NoAnswer = -1;
constexpr double ShortestWait = 0.2; // seconds from a ping until the next step, even if the answer is faster

/// An answer that a routine waits for. The answer may arrive after the routine has ended.
template <class T> class AsyncResult {
public:
    /// Returns a callback that stores a service's answer in this object. After a timeout, `timeoutValue` is
    /// the answer.
    Reply<T> reply(Object* asker, T timeoutValue = {}) {
        return ask<T>(
            asker, {TimeoutSeconds}, [answer = answer](T value) { *answer = std::move(value); },
            [answer = answer, timeoutValue] { *answer = timeoutValue; });
    }
    Wait received() const {
        return until([this] { return answer->has_value(); });
    }
    const T& operator*() const { return **answer; }

private:
    std::shared_ptr<std::optional<T>> answer = std::make_shared<std::optional<T>>();
};

} // namespace

Check_Internet_Connection::Check_Internet_Connection(Node& parent, const char* name)
    : Node(parent, name), pingPojo(readRecordText<PingPojo>(Prefs::Ping.get())) {
    provide<Check_Internet_Connection>(*this);
    StatusText.hide();
}

void Check_Internet_Connection::NoInternet() {
    auto* badge = find<Check_Internet_Connection>();
    if (!badge) return;
    badge->stop("PingUpdate");
    badge->SetNoConnectionUI();
}

void Check_Internet_Connection::InternetActive() {
    if (auto* badge = find<Check_Internet_Connection>(); badge && badge->isAwake()) badge->Init();
}

void Check_Internet_Connection::Init() {
    bool isOn = pingPojo && pingPojo->status == 1 && !isPingBlocked;
    ConnectionBg.show(isOn);
    if (isOn && !isRunning("PingUpdate")) run("PingUpdate", PingUpdate());
}

/// Measures the connection again and again, and shows its quality.
Routine Check_Internet_Connection::PingUpdate() {
    for (;;) {
        if (addresses().pingHost == "server:") // the app's own server
            co_await measureServer();
        else
            co_await measureHost();
        if (isPingBlocked) break; // the quality can't be measured
        co_await seconds(pingPojo->PingTime);
    }
    ConnectionBg.hide();
}

// Measures the connection with heartbeats. Some networks block pings, but heartbeats use the app's own
// connection.
Routine Check_Internet_Connection::measureServer() {
    // The shorter of two measured times, because an answer may be delayed while the match is loading.
    int shortest = INT_MAX;
    for (int attempt = 0; attempt < 2; ++attempt) {
        AsyncResult<int> roundTrip;
        cloud().session.ping(roundTrip.reply(this, NoAnswer));
        co_await seconds(ShortestWait); // even if the answer is faster
        co_await roundTrip.received();
        if (*roundTrip < 0) co_return SetNoConnectionUI();
        shortest = std::min(shortest, *roundTrip);
    }
    showRoundTrip(shortest);
}

/// Measures the connection by pinging another host. If this fails, an HTTP request shows whether the network
/// only blocks pings.
Routine Check_Internet_Connection::measureHost() {
    if (auto* pings = find<Pings>(); pings && _ipAddress.empty()) {
        AsyncResult<std::string> address;
        pings->lookUp(addresses().pingHost, address.reply(this));
        co_await address.received();
        _ipAddress = *address;
    }
    auto* pings = find<Pings>(); // again, because the service may have ended during the wait
    if (!pings || _ipAddress.empty()) co_return SetNoConnectionUI();

    AsyncResult<int> roundTrip;
    pings->ping(_ipAddress, roundTrip.reply(this, NoAnswer));
    co_await seconds(ShortestWait); // even if the answer is faster
    co_await roundTrip.received();
    if (*roundTrip >= 0) co_return showRoundTrip(*roundTrip);

    AsyncResult<HttpResponse> response;
    cloud().send({.url = addresses().serverURl}, response.reply(this));
    co_await response.received();
    // If the server answers, the network works, but blocks pings.
    isPingBlocked = (*response).status == 200 || (*response).status == 204;
    if (!isPingBlocked) SetNoConnectionUI();
}

void Check_Internet_Connection::showRoundTrip(int milliseconds) {
    SetConnectionUI(milliseconds < pingPojo->fair   ? Quality::Wow
                    : milliseconds < pingPojo->poor ? Quality::Ok
                                                    : Quality::Bad);
}

// Shows a bad connection if the match still receives data, otherwise a lost one.
void Check_Internet_Connection::SetNoConnectionUI() {
    // If the device can't store data, a popup says so. A second message about the connection would be wrong.
    if (isDataFolderUnwritable()) return ConnectionBg.hide();
    SetConnectionUI(userPrefs().DbOnline ? Quality::Bad : Quality::None);
}

void Check_Internet_Connection::SetConnectionUI(Quality newQuality) {
    quality = newQuality;
    StatusText.term(newQuality == Quality::Wow   ? LanguageTerms::status_Wow
                    : newQuality == Quality::Ok  ? LanguageTerms::status_Ok
                    : newQuality == Quality::Bad ? LanguageTerms::status_Bad
                                                 : LanguageTerms::status_NotConnected,
                    {{"n", "\n"}}); // a line break, for which the text has the placeholder "n"
    StatusText.show(newQuality == Quality::Bad || newQuality == Quality::None);
}
