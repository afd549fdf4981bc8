#pragma once

#include "platform/Controls.h"
#include "platform/Record.h"
#include "platform/Reply.h"

/// How the connection is measured and judged.
struct PingPojo {
    int status = 1;    ///< anything but 1: there is no badge
    int PingTime = 30; ///< seconds between two measurements
    int fair = 50;     ///< milliseconds from which a connection is no longer the best
    int poor = 100;    ///< and from which it is the worst

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"status", &Me::status}, {"PingTime", &Me::PingTime}, {"fair", &Me::fair}, {"poor", &Me::poor}};
};

/// The badge that shows how good the connection is: a member of an online match's HUD, drawn by
/// parts/ConnectionBadge.qml. It measures for as long as it is on. A game has one at a time.
class Check_Internet_Connection : public Node {
public:
    Check_Internet_Connection(Node& parent, const char* name);

    /// The match has lost its database: the badge, if there is one, says so and measures no more.
    static void NoInternet();
    /// The database is back.
    static void InternetActive();

    /// All that there is to see of it.
    Group ConnectionBg{*this, "ConnectionBg"};
    enum class Quality { Unmeasured, None, Bad, Ok, Wow };
    Prop<Quality> quality{*this, "quality", Quality::Unmeasured};
    /// Shown where it is bad news.
    Text StatusText{ConnectionBg, "StatusText"};

private:
    void enabled() override { Init(); }
    void Init();
    Routine PingUpdate();
    Routine measureServer();
    Routine measureHost();

    void showRoundTrip(int milliseconds);
    void SetNoConnectionUI();
    void SetConnectionUI(Quality now);

    const std::optional<PingPojo> pingPojo;
    /// Of a host that is not the game's server; empty until it has been found.
    std::string _ipAddress;
    /// This network lets requests through, but no pings.
    bool failed = false;
};
