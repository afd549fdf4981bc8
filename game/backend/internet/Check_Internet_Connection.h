#pragma once

#include "platform/Controls.h"
#include "platform/Record.h"
#include "platform/Reply.h"

/// Settings for measuring and rating the connection.
struct PingPojo {
    int status = 1;    ///< the badge is shown only if this is 1
    int PingTime = 30; ///< seconds between two measurements
    /// The connection is rated `Wow` if the answer takes fewer milliseconds than this.
    int fair = 50;
    /// The connection is rated `Ok` if the answer takes fewer milliseconds than this, otherwise `Bad`.
    int poor = 100;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"status", &Me::status}, {"PingTime", &Me::PingTime}, {"fair", &Me::fair}, {"poor", &Me::poor}};
};

/// Shows the quality of the connection during an online match. parts/ConnectionBadge.qml draws it.
class Check_Internet_Connection : public Node {
public:
    Check_Internet_Connection(Node& parent, const char* name);

    /// Shows that the match has lost the connection to its database, and stops measuring. Does nothing if
    /// there is no badge.
    static void NoInternet();
    /// Starts measuring again when the match is connected to its database again.
    static void InternetActive();

    /// The visible part of the badge.
    Group ConnectionBg{*this, "ConnectionBg"};
    enum class Quality { Unmeasured, None, Bad, Ok, Wow };
    Prop<Quality> quality{*this, "quality", Quality::Unmeasured};
    /// Shown only if the connection is bad or lost.
    Text StatusText{ConnectionBg, "StatusText"};

private:
    void enabled() override { Init(); }
    void Init();
    Routine PingUpdate();
    Routine measureServer();
    Routine measureHost();

    void showRoundTrip(int milliseconds);
    void SetNoConnectionUI();
    void SetConnectionUI(Quality newQuality);

    const std::optional<PingPojo> pingPojo;
    /// IP address of `pingHost`. Empty until it has been looked up.
    std::string _ipAddress;
    /// True if pings fail although the network works. The badge is then hidden.
    bool isPingBlocked = false;
};
