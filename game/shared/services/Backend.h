#pragma once

#include "platform/JsonName.h"
#include "platform/Reply.h"
#include "platform/Signal.h"

#include <optional>
#include <string>

/// Calls functions that run on the server.
class CloudFunctionCaller {
public:
    virtual ~CloudFunctionCaller() = default;
    /// Calls a function on the server. `done` receives the reply, or nothing if the call failed.
    virtual void CallFunction(const std::string& name, const Json& arguments,
                              Reply<std::optional<Json>> done) = 0;
};

/// The account of the player on this device.
class Account {
public:
    virtual ~Account() = default;
    /// Returns the user id, or an empty text if no player is signed in.
    virtual std::string getCurrentUserId() const = 0;
    /// Must be called when the player begins the first tutorial. The home screen then queues no daily popups
    /// until the app is restarted.
    virtual void beginFirstSession() {}
};

/// Sends the results of offline play to the server.
class StatsUpload {
public:
    virtual ~StatsUpload() = default;
    /// Sends the statistics of offline matches. The caller must first store them on the device.
    virtual void updateSoloModeStats() = 0;
    /// Sends the statistics of the campaign. The caller must first store them on the device.
    virtual void updateChallengeModeStats() = 0;
};

/// Manages the gems that a player gets for the first sign-in with a social account.
class SignInGift {
public:
    virtual ~SignInGift() = default;
    /// True if the player has just signed in and the welcome popup hasn't been shown yet.
    bool canShowWelcomePoupup = false;
    /// Asks the server whether the player has already received the gems. Calls `done` when
    /// `Prefs::Recieved_FB_Gem` contains the answer.
    virtual void Add_FB_Gem_Listner(Reply<> done) = 0;
    /// Claims the gems. `granted` receives whether the player got them. If the server doesn't accept the
    /// claim, a toast tells the player.
    virtual void Claim_FB_Login_Gems(Reply<bool> granted) = 0;
};

/// Manages the online status that friends see.
class Presence {
public:
    virtual ~Presence() = default;
    /// Sets the player's online status: 0 for offline, or one of the `PRESENCE_` constants of `ConstantsMp`.
    virtual void Current_Presence(int state) = 0;
};

/// Provides the server's clock, which countdowns use.
class ServerTime {
public:
    virtual ~ServerTime() = default;
    /// Returns the server's current time in Unix milliseconds.
    virtual int64_t now() const = 0;
};

/// Checks whether the device is connected to the internet.
class InternetCheck {
public:
    virtual ~InternetCheck() = default;
    virtual bool IsConnected() const = 0;
    Signal<bool> onChange;
};

/// Returns whether the device is connected to the internet. False if the app has no implementation of
/// `InternetCheck`.
inline bool hasInternet() {
    auto* check = find<InternetCheck>();
    return check && check->IsConnected();
}

/// Tells the player about problems with the account data that the app stores on the device.
class StorageNotice {
public:
    virtual ~StorageNotice() = default;
    /// Tells the player that the stored account data was damaged. `wasRestored` is true if the app has
    /// restored an older copy, and false if the data is lost.
    virtual void reportDamage(bool wasRestored) = 0;
    /// Tells the player that the folder `folder` can't be written, usually because the disk is full. If
    /// `folder` is empty, closes this message.
    virtual void reportUnwritable(const std::string& folder) = 0;
    /// If the data folder can't be written, shows the message about it again and returns true. Otherwise
    /// returns false.
    virtual bool remindIfUnwritable() = 0;
};

/// If the app can't write to its data folder, tells the player so and returns true. The caller should then
/// not report a connection problem.
inline bool isDataFolderUnwritable() {
    auto* notice = find<StorageNotice>();
    return notice && notice->remindIfUnwritable();
}

/// Sends data about matches to the developers' statistics.
class MatchLog {
public:
    virtual ~MatchLog() = default;
    /// Reports a start of the app or a change of account. `launchCode` is "app_launch", "fb_login"...
    virtual void SendGameLaunchData(const std::string& launchCode) = 0;
    virtual void SendLevelStats(int level, const std::string& event) = 0;
    virtual void SendOnlineMatchData(int players, int variant, int gameType, bool running) = 0;
};
