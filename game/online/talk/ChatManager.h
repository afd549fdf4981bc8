#pragma once

#include "online/talk/QuickMessages.h"
#include "online/talk/TalkPanel.h"

#include <optional>

/// The talk of a match: all its lines, the quick messages, and a field to type in.
class ChatManager : public TalkPanel {
public:
    /// `isOlder`: as it once was, with a menu beside the others' lines, and closed by what is sent.
    explicit ChatManager(bool isOlder = false);

    /// The longest that can be typed, in characters.
    static constexpr int LongestLine = 50;

    struct ChatListObject : Row {
        ChatListObject(bool isOwn, bool hasMenu);

        Picture userImage{*this, "userImage"};
        Text childText{*this, "childText"};
        Prop<bool> isOwn{*this, "isOwn"};
        std::optional<Button> reportUserBtn; ///< nothing comes of it
    };
    List<ChatListObject> content{*this, "content"};
    /// A new last line, for the caller to fill in.
    ChatListObject& add(const std::string& avatar, bool isOwn);

    QuickMessages ShotMsgPanel{*this, "ShotMsgPanel"};

    Input userMsg{*this, "userMsg"};
    Text hint{*this, "hint", "Type_a_message"};
    Button sendBtn{*this, "sendBtn"};
    /// What was typed, cut to its longest. It says false to leave it in the field.
    std::function<bool(const std::string& line)> submit;

private:
    /// A banner makes room for the keyboard.
    void enabled() override;
    void disabled() override;
    void SendMsg();

    const bool isOlder;
};
