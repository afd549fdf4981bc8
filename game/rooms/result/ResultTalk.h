#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "matchui/result/ResultScreen.h"
#include "online/talk/SmileyCallout.h"

/// Lets the players of a match communicate on its result screen: they send emoji, ask for a rematch, and see
/// who has gone home.
class ResultTalk : public Group {
public:
    explicit ResultTalk(Node& result) : Group(result, "talk") {}

    /// Starts the communication. Must be called once. `players` are the players on the result screen, by
    /// seat. Empty seats are null.
    void begin(const std::array<ResultScreen::Player*, 4>& players, bool isPrivate);
    /// Must be called when the player does something. Five minutes after the last call, friends no longer see
    /// the player as busy.
    void reportActivity();

    List<SmileyCallout::Smiley> emojiContainer{*this, "emojiContainer"};
    /// True once the emoji are visible.
    Prop<bool> isOpen{*this, "isOpen", false};
    /// True while the opponent waits for the player to accept a rematch.
    Prop<bool> isRematchWanted{*this, "isRematchWanted", false};

private:
    void offerEmoji();
    void OnEmojiClicked(int index);
    void sendEmoji(int index);
    void ShowEmoji(int index, int seat);
    void ShowReplayCall();
    void watchPresence();
    bool canSendEmoji() const;

    std::array<ResultScreen::Player*, 4> players{};
    std::vector<Subscription> presenceListeners;
    bool hasPaidEmoji = false; ///< whether the offered emoji cost something
    int totatEmojiSend = 0;
};
