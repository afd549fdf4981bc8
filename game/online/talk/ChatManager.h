#pragma once

#include "online/talk/QuickMessages.h"
#include "online/talk/TalkPanel.h"

#include <optional>

/// The chat panel of a match: all messages, the quick messages, and a field to type in.
class ChatManager : public TalkPanel {
public:
    /// `isOldDesign` selects the former design of the chat panel. That has a menu beside the messages of
    /// other players, and closes when a message is sent.
    explicit ChatManager(bool isOldDesign = false);

    /// The longest message that can be typed, in characters.
    static constexpr int MaxLength = 50;

    struct ChatListObject : Row {
        ChatListObject(bool isOwn, bool hasMenu);

        Picture userImage{*this, "userImage"};
        Text childText{*this, "childText"};
        Prop<bool> isOwn{*this, "isOwn"};
        std::optional<Button> reportUserBtn; ///< without a function
    };
    List<ChatListObject> content{*this, "content"};
    /// Adds a message to the end of the list, and returns it. The caller sets its text.
    ChatListObject& add(const std::string& avatar, bool isOwn);

    QuickMessages ShotMsgPanel{*this, "ShotMsgPanel"};

    Input userMsg{*this, "userMsg"};
    Text hint{*this, "hint", "Type_a_message"};
    Button sendBtn{*this, "sendBtn"};
    /// Called with the typed text, cut to `MaxLength`. Returns false to leave the text in the field.
    std::function<bool(const std::string& line)> onSubmit;

private:
    /// Hides the advert banner, to make room for the keyboard.
    void enabled() override;
    void disabled() override;
    void SendMsg();

    const bool isOldDesign;
};
