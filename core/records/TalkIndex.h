#pragma once

/// The indexes of emoji and quick messages in a match, which share one range: first the free emoji, then the
/// quick messages, then the paid emoji. The game and the server use the same indexes.
struct TalkIndex {
    static constexpr int FreeEmoji = 12, QuickMessages = 18, PaidEmoji = 6;
    static constexpr int FirstMessage = FreeEmoji + 1, FirstPaid = FirstMessage + QuickMessages;
    static constexpr bool isMessage(int index) { return index >= FirstMessage && index < FirstPaid; }
};
