#pragma once

#include "platform/Controls.h"
#include "shell/waiting/Loading.h"

/// Shown in place of data from the tournament partner: a loading animation, or the reason why there is no
/// data.
class PartnerNote : public Group {
public:
    explicit PartnerNote(Node& parent) : Group(parent, "note") { clear(); }

    Loading loading{*this, "loading"};
    Text message{*this, "message"}, retryText{*this, "retryText", "Retry_level"};
    Button retry{*this, "retry"};

    void showLoading() {
        clear();
        loading.show();
    }
    void clear() {
        loading.hide();
        message.hide();
        retry.hide();
    }
    /// Shows an error message and a button to try again.
    void showError(const char* term = "could_not_fetch") {
        showMessage(term);
        retry.show();
    }
    void showMessage(const char* term) {
        clear();
        message.term(term);
        message.show();
    }
};
