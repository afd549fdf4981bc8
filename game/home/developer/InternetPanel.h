#pragma once

#include "platform/Controls.h"

/// Looks a host up and times the way there. What is typed goes to `Pings` and nowhere else.
class InternetPanel : public Group {
public:
    /// For each of the two answers.
    static constexpr double Seconds = 10;

    InternetPanel(Node& page, const char* name);

    Input CustomIpAddress{*this, "CustomIpAddress"};
    Button pingBtn{*this, "pingBtn"}, closeBtn{*this, "closeBtn"};
    Text IpAddress{*this, "IpAddress"}, PinkReceiveTime{*this, "PinkReceiveTime"};

private:
    /// It opens empty.
    void activeChanged() override;
    void PingUpdate();
    void tell(const std::string& address, const std::string& time);

    /// Takes the answers of the latest ping; those of an earlier one find nobody.
    Ref<Object> ping;
};
