#pragma once

#include "platform/Reply.h"

#include <string>

/// How numbers are written in the player's region.
struct NumberFormat {
    std::string point = ".", group = ",";
    bool lakhs = false; ///< if true, 12,34,567 instead of 1,234,567
};

/// Facts about the device that the app runs on. `app/` fills them in; tests and tools set their own.
struct Device {
    int width = 1080, height = 1920; ///< size of the screen in pixels
    double dpi = 420;
    std::string model = "", name = "", id = "";
    char os = 'i'; ///< 'a' if the version code is that of an app store, otherwise 'i'
    std::string platform = "", osText = ""; ///< shown in support mails
    std::string version = "1.0";
    int versionCode = 749;
    int sdkLevel = 33;
    std::string language = "en"; ///< such as "en" or "hi"
    std::string country = "";    ///< two letters, from the SIM card; empty if unknown
    int utcOffset = 0;           ///< seconds ahead of UTC, without daylight saving time
    int utcOffsetNow = 0;        ///< seconds ahead of UTC now, including daylight saving time
    NumberFormat numbers = {};
    std::string advertisingId = ""; ///< empty until the system provides it, which may never happen
};

/// Content that the app shares with another app.
struct SharedContent {
    std::string subject, text;
    std::string file = "";   ///< path of an attached image or text file; empty if there is none
    std::string app = "";    ///< the app that gets the content; if it isn't installed, the player chooses one
    std::string mailTo = ""; ///< address of the recipient, if the app sends mails
    Reply<bool> onShared = {}; ///< receives whether an app was started with the content
};

/// Actions that the device performs for the app.
class DeviceActions {
public:
    virtual ~DeviceActions() = default;
    /// Opens a web or mail address outside the app.
    virtual void openLink(const std::string& address) = 0;
    /// Passes content to another app.
    virtual void share(const SharedContent& content) = 0;
    /// Copies a text to the clipboard. Returns whether this has worked.
    virtual bool copy(const std::string&) { return false; }
    /// Returns whether another app is installed.
    virtual bool hasApp(const std::string& app) const = 0;
    /// Writes a screenshot to a file. `done` receives whether the file was written.
    virtual void capture(const std::string& file, Reply<bool> done) = 0;
    /// Stores all data and ends the program.
    virtual void quit() = 0;
};

/// Notifies a player who isn't looking at the app.
class Notifier {
public:
    virtual ~Notifier() = default;
    /// Shows a notification of the operating system, as plain text. Returns false if the system can't show
    /// one.
    virtual bool notify(const std::string& title, const std::string& text) = 0;
    /// Calls `onWake` with the current time when the wall clock reaches `utc`, even if the app is in the
    /// background. Only the latest call of `wakeAt` counts.
    virtual void wakeAt(int64_t utc, std::function<void(int64_t)> onWake) = 0;
};

/// Measures the network delay to other computers.
class Pings {
public:
    virtual ~Pings() = default;
    /// `done` receives the first address of the host, or an empty text if it has none.
    virtual void lookUp(const std::string& host, Reply<std::string> done) = 0;
    /// `done` receives the round-trip time in milliseconds, or -1 if there is no response.
    virtual void ping(const std::string& address, Reply<int> done) = 0;
};

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers = {};
    std::string body = {};
    /// If set, a download is written to this file instead of `HttpResponse::body`.
    std::string file = {};
    /// Largest response in bytes; 0 means no limit. The web client aborts a larger response with an error.
    size_t mostBytes = 0;
};

struct HttpResponse {
    int status = 0;    ///< 0 if there was no response
    std::string error; ///< empty if there was no error
    std::string body;
    bool ok() const { return error.empty() && status >= 200 && status < 300; }
};

/// Sends HTTP requests. If an address begins with "server:", the request goes to the app's own server, over
/// the existing connection.
class Http {
public:
    virtual ~Http() = default;
    virtual void send(HttpRequest request, Reply<HttpResponse> done) = 0;
};

/// The device's web client. `Http` uses it for all requests that don't go to the app's own server.
class WebClient : public Http {};
