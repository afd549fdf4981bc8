/*
 * Measures a ping in two steps: the answer to the address lookup starts the ping itself. Both
 * requests are tied to the object `ping`, so destroying it cancels whichever is pending.
 * `showResult` rewrites both lines at each stage, so an address never stands beside an older time.
 */
#include "home/developer/InternetPanel.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "shell/waiting/Ask.h"

InternetPanel::InternetPanel(Node& page, const char* name) : Group(page, name) {
    pingBtn.onClick = [this] { PingUpdate(); };
}

void InternetPanel::activeChanged() {
    Group::activeChanged();
    // Otherwise a late answer could fill the lines that are cleared here.
    if (ping) ping->destroy();
    CustomIpAddress.text = "";
    showResult("", "");
}

void InternetPanel::showResult(const std::string& address, const std::string& time) {
    IpAddress = "IP Address : " + address;
    PinkReceiveTime = "Ping Time : " + time;
}

/// Looks up the address of the entered host, and then measures how long a ping to it takes.
void InternetPanel::PingUpdate() {
    auto* pings = find<Pings>();
    if (!pings) return;
    if (ping) ping->destroy(); // cancels the last measurement
    ping = &make<Object>();
    auto onAddress = [this](std::string address) {
        auto* pings = find<Pings>();
        if (address.empty() || !pings) return showResult("Not Found", "--");
        showResult("---", "---"); // until the ping is answered
        constexpr int NoAnswer = -1;
        // Copies `address`, because `onAddress` has returned by the time the ping is answered.
        auto onPing = [this, address](int milliseconds) {
            CustomIpAddress.text = "";
            // A timeout arrives as -1 and shows "--", while 0 shows "0".
            showResult(address, milliseconds < 0 ? "--" : std::to_string(milliseconds));
        };
        auto onTimeout = [onPing] { onPing(NoAnswer); };
        pings->ping(address, ask<int>(ping.get(), {.seconds = TimeoutSeconds}, onPing, onTimeout));
    };
    auto& enteredHost = CustomIpAddress.text.get();
    pings->lookUp(enteredHost.empty() ? addresses().developerPingHost : enteredHost,
                  ask<std::string>(ping.get(), {.seconds = TimeoutSeconds}, onAddress));
}
