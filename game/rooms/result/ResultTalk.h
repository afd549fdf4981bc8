#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "matchui/result/ResultScreen.h"
#include "online/talk/SmileyCallout.h"

/// What the players of a match still say to each other over its result: emoji, that they would like to play
/// once more, and that they go home.
class ResultTalk : public Group {
public:
    explicit ResultTalk(Node& result) : Group(result, "talk") {}

    /// To be called once: `players` are those on the result, by their seats.
    void begin(const std::array<ResultScreen::Player*, 4>& players, bool isPrivate);
    /// He has just done something here. Whoever is long silent may have gone on with another of his devices,
    /// where friends would find him busy.
    void isHere();

    List<SmileyCallout::Smiley> emojiContainer{*this, "emojiContainer"};
    /// They have come in.
    Prop<bool> isOpen{*this, "isOpen", false};
    /// The opponent would like to play once more, and waits for it.
    Prop<bool> isRematchWanted{*this, "isRematchWanted", false};

private:
    void offerEmoji();
    void OnEmojiClicked(int index);
    void sendEmoji(int index);
    void ShowEmoji(int index, int seat);
    void ShowReplayCall();
    void followPresence();
    bool canSendEmoji() const;

    std::array<ResultScreen::Player*, 4> players{};
    std::vector<Listening> presences;
    bool arePaid = false; ///< the emoji
    int totatEmojiSend = 0;
};
