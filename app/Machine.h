#pragma once

#include "app/DesktopNotifier.h"
#include "app/TcpPings.h"
#include "platform/Device.h"

#include <QNetworkAccessManager>

class GameWindow;

/// Gives the game access to the device: links, sharing, the clipboard, screenshots, HTTP requests,
/// notifications and pings.
class Machine : public Object, public DeviceActions, public WebClient {
public:
    explicit Machine(GameWindow& window);

    void openLink(const std::string& address) override;
    void share(const SharedContent& sharing) override;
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

/// Fills in all properties of the device that are known before there is a window.
void readDevice(Device& device);
/// Updates the device's offset from UTC, which changes on a journey and with daylight saving time.
void readZone(Device& device);
