#pragma once

#include "platform/Controls.h"

/// Looks up the address of a host and measures the time of a ping. Both requests go through `Pings`.
class InternetPanel : public Group {
public:
    /// Time limit of each request, in seconds.
    static constexpr double TimeoutSeconds = 10;

    InternetPanel(Node& page, const char* name);

    Input CustomIpAddress{*this, "CustomIpAddress"};
    Button pingBtn{*this, "pingBtn"}, closeBtn{*this, "closeBtn"};
    Text IpAddress{*this, "IpAddress"}, PinkReceiveTime{*this, "PinkReceiveTime"};

private:
    /// Clears the panel whenever it opens or closes.
    void activeChanged() override;
    void PingUpdate();
    void showResult(const std::string& address, const std::string& time);

    /// Receives the answers of the latest ping. A new ping destroys this object, so late answers of earlier
    /// pings are dropped.
    Ref<Object> ping;
};
