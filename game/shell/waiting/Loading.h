#pragma once

#include "platform/Node.h"

/// A small spinner that a screen shows while it waits for a response.
class Loading : public Node {
public:
    Loading(Node& parent, const char* name) : Node(parent, name) { hide(); }
    const char* kind() const override { return "Loading"; }

    void showLoading(bool on) { show(on); }
    bool IsActive() const { return shown(); }
    /// Shows the spinner for at most `time` seconds.
    void DisableOnTime(double time) {
        cancel("DisableLoading");
        show();
        later("DisableLoading", time, [this] { hide(); });
    }

private:
    void disabled() override { cancel("DisableLoading"); }
};
