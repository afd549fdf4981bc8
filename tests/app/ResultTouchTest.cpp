#include "app/EmptyWindow.h"
#include "rooms/result/EndedMatch.h"
#include "touch/Glass.h"

#include <QQuickItem>

namespace {

/// The result screen of an online match. It has a row of emoji that the player can send. Some cost coins or
/// gems, so the player must not send one by mistake.
struct ResultTouchTest : EmptyWindow {
    Glass glass{window};

    /// Returns the middle of the QML item that draws a control; null if there is no such item.
    QPoint positionOf(Node& control) { return positionIn(*window.rootObject(), control); }
    QPoint positionIn(const QQuickItem& item, Node& control) {
        if (item.property("control").value<NodeObject*>() == NodeObject::objectFor(control, window.stage()))
            return item.mapToScene(item.boundingRect().center()).toPoint();
        for (auto* inner : item.childItems())
            if (auto position = positionIn(*inner, control); !position.isNull()) return position;
        return {};
    }
    void tap(QPoint position) {
        glass.down(position);
        runFrames(1);
        glass.up(position);
        runFrames(1);
    }
};

// The emoji appear one after the other.
TEST_F(ResultTouchTest, OnlyAnEmojiThatIsInSightCanBeBought) {
    auto& result = EndedMatch{}.open();
    auto& lastEmoji = result.talk.emojiContainer[5].button;
    int clicks = 0;
    lastEmoji.onClick = [&] { ++clicks; };
    while (!result.talk.isOpen) runFrames(1);
    runFrames(2); // the first emoji are visible, but the last one isn't yet
    auto position = positionOf(lastEmoji);
    ASSERT_FALSE(position.isNull());

    tap(position);
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(result.skipBtn.shown()) << "the tap skips the animation";
    runFrames(20);
    tap(position);
    EXPECT_EQ(clicks, 1);
}

// The won chest first appears large, over the other controls. A tap moves it to its place beside the prize.
TEST_F(ResultTouchTest, ATapThatSendsTheChestToItsPlaceBuysNothing) {
    auto& result = EndedMatch{.chest = EndedMatch::GrandMasterChest}.open();
    auto& emoji = result.talk.emojiContainer[2].button;
    int clicks = 0;
    emoji.onClick = [&] { ++clicks; };
    while (!result.gifts.isChestLarge) runFrames(1);
    runFrames(5);
    tap(positionOf(emoji));
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(result.gifts.isChestLarge);
    runFrames(20);
    tap(positionOf(emoji));
    EXPECT_EQ(clicks, 1);
}

} // namespace
