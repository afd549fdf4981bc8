#pragma once

#include "platform/Reply.h"

#include <string>

/// How the player's region writes numbers.
struct NumberFormat {
    std::string point = ".", group = ",";
    bool lakhs = false; ///< 12,34,567 in place of 1,234,567
};

/// The facts of the machine that the game runs on. `app/` fills them in; tests and tools write their own.
struct Device {
    int width = 1080, height = 1920; ///< of the screen, in pixels
    double dpi = 420;
    std::string model = "", name = "", id = "";
    char os = 'i';                          ///< 'a' where the version code is a store's; 'i' elsewhere
    std::string platform = "", osText = ""; ///< for support mails
    std::string version = "1.0";
    int versionCode = 749;
    int sdkLevel = 33;
    std::string language = "en"; ///< "en", "hi"...
    std::string country = "";    ///< two letters, from the SIM card; empty when unknown
    int utcOffset = 0;           ///< seconds, without daylight saving
    int utcOffsetNow = 0;        ///< seconds, with it
    NumberFormat numbers = {};
    std::string advertisingId = ""; ///< empty until the system tells it, or for ever
};

/// What goes from the game to another app.
struct Sharing {
    std::string subject, text;
    std::string file = "";   ///< path of a picture or text that goes along; empty: none
    std::string app = "";    ///< takes it if it is there; else the player chooses
    std::string mailTo = ""; ///< address, should the app be one for mails
    Reply<bool> taken = {};  ///< answered whether an app was started with it
};

/// What the machine can do for the game.
class DeviceActions {
public:
    virtual ~DeviceActions() = default;
    /// Opens a web or mail address outside the game.
    virtual void openLink(const std::string& address) = 0;
    /// Hands something to another app.
    virtual void share(const Sharing& what) = 0;
    /// Puts a text where other apps can paste it; says whether it is there.
    virtual bool copy(const std::string&) { return false; }
    /// Whether another app is there.
    virtual bool hasApp(const std::string& app) const = 0;
    /// Writes the screen to a file; answers whether it is there.
    virtual void capture(const std::string& file, Reply<bool> done) = 0;
    /// Ends the program; everything is stored by then.
    virtual void quit() = 0;
};

/// The machine's way to a player who is not looking at the game.
class Notifier {
public:
    virtual ~Notifier() = default;
    /// Shows plain texts outside the game. False where the machine can't.
    virtual bool notify(const std::string& title, const std::string& text) = 0;
    /// Calls `ring` once with the wall clock when that has reached `utc`, in place of an earlier one: within
    /// the game but between its frames, and also while it gets none.
    virtual void wakeAt(int64_t utc, std::function<void(int64_t)> ring) = 0;
};

/// Measures the way to other machines.
class Pings {
public:
    virtual ~Pings() = default;
    /// Answers the first address of a host; empty when it has none.
    virtual void lookUp(const std::string& host, Reply<std::string> done) = 0;
    /// Answers the milliseconds there and back; -1 when nothing comes back.
    virtual void ping(const std::string& address, Reply<int> done) = 0;
};

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers = {};
    std::string body = {};
    /// Where a download goes instead of `HttpResponse::body`.
    std::string file = {};
    /// The web client gives up a longer answer, with an error. 0: any length.
    size_t mostBytes = 0;
};

struct HttpResponse {
    int status = 0;    ///< 0 when no answer came
    std::string error; ///< empty when all went well
    std::string body;
    bool ok() const { return error.empty() && status >= 200 && status < 300; }
};

/// Plain requests. An address that begins with "server:" is one of the game's own server, and takes its line.
class Http {
public:
    virtual ~Http() = default;
    virtual void send(HttpRequest request, Reply<HttpResponse> done) = 0;
};

/// The machine's web client, which `Http` hands all other addresses to.
class WebClient : public Http {};
