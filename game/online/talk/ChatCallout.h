#pragma once

#include "online/talk/QuickMessages.h"
#include "online/talk/TalkPanel.h"

/// A panel with only the quick messages, for players who have no time to type. It closes when a message is
/// sent.
class ChatCallout : public TalkPanel {
public:
    ChatCallout() : TalkPanel("ChatCallout") {}

    QuickMessages messages{*this, "messages"};
};
