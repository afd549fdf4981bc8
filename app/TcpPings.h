#pragma once

#include "platform/Device.h"

#include <QObject>

/// Measures how long a host takes to accept or refuse a TCP connection. That is one round trip, the same as
/// for an ICMP echo, which would need special permissions.
class TcpPings : public Object, public Pings {
public:
    explicit TcpPings(Object& parent, quint16 port = 443) : Object(parent), port(port) {
        provide<Pings>(*this);
    }

    void lookUp(const std::string& host, Reply<std::string> done) override;
    void ping(const std::string& address, Reply<int> done) override;

private:
    const quint16 port;
    /// Parent of all pending requests, so that they end when `TcpPings` is destroyed.
    QObject pending;
};
