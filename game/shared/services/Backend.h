#pragma once

#include "platform/JsonName.h"
#include "platform/Reply.h"
#include "platform/Signal.h"

#include <optional>
#include <string>

/// Functions that run on the server.
class CloudFunctionCaller {
public:
    virtual ~CloudFunctionCaller() = default;
    /// Answers the reply, or nothing when the call failed.
    virtual void CallFunction(const std::string& name, const Json& arguments,
                              Reply<std::optional<Json>> done) = 0;
};

/// Who plays.
class Account {
public:
    virtual ~Account() = default;
    /// Empty when nobody is signed in.
    virtual std::string getCurrentUserId() const = 0;
    /// The player takes the first lesson: this run brings him no popups of the day.
    virtual void beginFirstSession() {}
};

/// The server's copy of what the player has reached offline.
class StatsRecord {
public:
    virtual ~StatsRecord() = default;
    /// Sends the offline part of the player's statistics, which whoever changed it has stored.
    virtual void updateSoloModeStats() = 0;
    /// The same for its campaign part.
    virtual void updateChallengeModeStats() = 0;
};

/// The gems for the first sign-in with a social account.
class SignInGift {
public:
    virtual ~SignInGift() = default;
    /// The player has just signed in, and nobody has said welcome yet.
    bool canShowWelcomePoupup = false;
    /// Answers as soon as `Prefs::Recieved_FB_Gem` says whether the player has had them.
    virtual void Add_FB_Gem_Listner(Reply<> known) = 0;
    /// Answers whether they were granted. Says itself when they were not.
    virtual void Claim_FB_Login_Gems(Reply<bool> granted) = 0;
};

/// What friends see of the player.
class Presence {
public:
    virtual ~Presence() = default;
    /// 0 away, or a presence of `ConstantsMp`.
    virtual void Current_Presence(int state) = 0;
};

/// The clock that countdowns use.
class ServerTime {
public:
    virtual ~ServerTime() = default;
    /// Unix milliseconds.
    virtual int64_t now() const = 0;
};

/// Whether the device has a connection.
class InternetCheck {
public:
    virtual ~InternetCheck() = default;
    virtual bool IsConnected() const = 0;
    Signal<bool> onChange;
};

/// Whether it has one for sure.
inline bool isInternetThere() {
    auto* check = find<InternetCheck>();
    return check && check->IsConnected();
}

/// Tells the player what is wrong with what the game stores of the account.
class DamageNotice {
public:
    virtual ~DamageNotice() = default;
    /// It was damaged. `hadCopy`: it goes on from an earlier state; else from nothing.
    virtual void tell(bool hadCopy) = 0;
    /// It can't be written there, mostly because the disk is full; empty: it can again.
    virtual void tellClosed(const std::string& place) = 0;
    /// The same once more; false where it can be written.
    virtual bool remind() = 0;
};

/// Nothing can be kept, and the player is told so: it isn't his connection that is broken.
inline bool isDiskToBlame() {
    auto* notice = find<DamageNotice>();
    return notice && notice->remind();
}

/// Rows about matches for the makers' statistics.
class MatchLog {
public:
    virtual ~MatchLog() = default;
    /// A row for a start of the game or a change of account: "app_launch", "fb_login"...
    virtual void SendGameLaunchData(const std::string& launchCode) = 0;
    virtual void SendLevelStats(int level, const std::string& event) = 0;
    virtual void SendOnlineMatchData(int players, int variant, int gameType, bool running) = 0;
};
