#pragma once

#include "platform/Node.h"

/// A small spinner that a screen shows while one of its own requests is on its way.
class Loading : public Node {
public:
    Loading(Node& parent, const char* name) : Node(parent, name) { hide(); }
    const char* kind() const override { return "Loading"; }

    void showLoading(bool on) { show(on); }
    bool IsActive() const { return shown(); }
    /// Shows it for at most so many seconds.
    void DisableOnTime(double time) {
        cancel("DisableLoading");
        show();
        later("DisableLoading", time, [this] { hide(); });
    }

private:
    void disabled() override { cancel("DisableLoading"); }
};
