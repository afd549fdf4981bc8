#include "home/developer/InternetPanel.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "shell/waiting/Ask.h"

InternetPanel::InternetPanel(Node& page, const char* name) : Group(page, name) {
    pingBtn.onClick = [this] { PingUpdate(); };
}

void InternetPanel::activeChanged() {
    Group::activeChanged();
    if (ping) ping->destroy();
    CustomIpAddress.text = "";
    tell("", "");
}

void InternetPanel::tell(const std::string& address, const std::string& time) {
    IpAddress = "IP Address : " + address;
    PinkReceiveTime = "Ping Time : " + time;
}

void InternetPanel::PingUpdate() {
    auto* pings = find<Pings>();
    if (!pings) return;
    if (ping) ping->destroy();
    ping = &make<Object>();
    auto found = [this](std::string address) {
        auto* pings = find<Pings>();
        if (address.empty() || !pings) return tell("Not Found", "--");
        tell("---", "---");
        auto echoed = [this, address](int milliseconds) {
            CustomIpAddress.text = "";
            tell(address, milliseconds < 0 ? "--" : std::to_string(milliseconds));
        };
        pings->ping(address, ask<int>(ping.get(), {.seconds = Seconds}, echoed, [echoed] { echoed(-1); }));
    };
    auto& typed = CustomIpAddress.text.get();
    pings->lookUp(typed.empty() ? addresses().developerPingHost : typed,
                  ask<std::string>(ping.get(), {.seconds = Seconds}, found));
}
