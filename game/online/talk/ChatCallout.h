#pragma once

#include "online/talk/QuickMessages.h"
#include "online/talk/TalkPanel.h"

/// The quick messages alone, for who has no time to talk. It closes when one is sent.
class ChatCallout : public TalkPanel {
public:
    ChatCallout() : TalkPanel("ChatCallout") {}

    QuickMessages messages{*this, "messages"};
};
