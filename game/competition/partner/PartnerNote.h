#pragma once

#include "platform/Controls.h"
#include "shell/waiting/Loading.h"

/// In the place of what the partner is asked for: that it is on its way, or why there is none.
class PartnerNote : public Group {
public:
    explicit PartnerNote(Node& parent) : Group(parent, "note") { clear(); }

    Loading loading{*this, "loading"};
    Text message{*this, "message"}, retryText{*this, "retryText", "Retry_level"};
    Button retry{*this, "retry"};

    void wait() {
        clear();
        loading.show();
    }
    void clear() {
        loading.hide();
        message.hide();
        retry.hide();
    }
    /// With a term; the partner could be asked again.
    void fail(const char* term = "could_not_fetch") {
        say(term);
        retry.show();
    }
    void say(const char* term) {
        clear();
        message.term(term);
        message.show();
    }
};
