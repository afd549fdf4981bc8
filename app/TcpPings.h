#pragma once

#include "platform/Device.h"

#include <QObject>

/// Times how long a host takes to accept or refuse a connection: one way there and back, as an echo's, which
/// a program needs special rights for.
class TcpPings : public Object, public Pings {
public:
    explicit TcpPings(Object& parent, quint16 port = 443) : Object(parent), port(port) {
        provide<Pings>(*this);
    }

    void lookUp(const std::string& host, Reply<std::string> done) override;
    void ping(const std::string& address, Reply<int> done) override;

private:
    const quint16 port;
    /// What is under way ends with it.
    QObject pending;
};
