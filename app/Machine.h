#pragma once

#include "app/DesktopNotifier.h"
#include "app/TcpPings.h"
#include "platform/Device.h"

#include <QNetworkAccessManager>

class GameWindow;

/// What this machine gives the game: its facts, its web client, its links.
class Machine : public Object, public DeviceActions, public WebClient {
public:
    explicit Machine(GameWindow& window);

    void openLink(const std::string& address) override;
    void share(const Sharing& what) override;
    bool copy(const std::string& text) override;
    bool hasApp(const std::string&) const override { return false; }
    void capture(const std::string& file, Reply<bool> done) override;
    void quit() override;
    void send(HttpRequest request, Reply<HttpResponse> done) override;

private:
    GameWindow& window;
    QNetworkAccessManager network;
    DesktopNotifier notifier{*this};
    TcpPings pings{*this};
};

/// Fills in what can be known of the device before there is a window.
void readDevice(Device& device);
/// Its clock's distance from UTC: another one after a journey, or a night in spring.
void readZone(Device& device);
