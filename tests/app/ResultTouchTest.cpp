#include "app/EmptyWindow.h"
#include "rooms/result/EndedMatch.h"
#include "touch/Glass.h"

#include <QQuickItem>

namespace {

struct ResultTouchTest : EmptyWindow {
    Glass glass{window};

    /// Returns the middle of the item that draws a control; null if there is no such item.
    QPoint placeOf(Node& control, const QQuickItem& in) {
        if (in.property("control").value<NodeObject*>() == NodeObject::objectFor(control, window.stage()))
            return in.mapToScene(in.boundingRect().center()).toPoint();
        for (auto* inner : in.childItems())
            if (auto place = placeOf(control, *inner); !place.isNull()) return place;
        return {};
    }
    void tap(QPoint at) {
        glass.down(at);
        frames(1);
        glass.up(at);
        frames(1);
    }
};

TEST_F(ResultTouchTest, OnlyAnEmojiThatIsInSightCanBeBought) {
    auto& result = EndedMatch{}.open();
    auto& last = result.talk.emojiContainer[5].button;
    int bought = 0;
    last.onClick = [&] { ++bought; };
    while (!result.talk.isOpen) frames(1);
    frames(2); // the row of emojis is visible, but its last emoji isn't yet
    auto place = placeOf(last, *window.rootObject());
    ASSERT_FALSE(place.isNull());

    tap(place);
    EXPECT_EQ(bought, 0);
    EXPECT_FALSE(result.skipBtn.shown()) << "the tap skips the animation";
    frames(20);
    tap(place);
    EXPECT_EQ(bought, 1);
}

TEST_F(ResultTouchTest, ATapThatSendsTheChestToItsPlaceBuysNothing) {
    auto& result = EndedMatch{.chest = "gm"}.open();
    auto& emoji = result.talk.emojiContainer[2].button;
    int bought = 0;
    emoji.onClick = [&] { ++bought; };
    while (!result.gifts.isChestLarge) frames(1);
    frames(5);
    tap(placeOf(emoji, *window.rootObject()));
    EXPECT_EQ(bought, 0) << "the chest's overlay covers the emoji";
    EXPECT_FALSE(result.gifts.isChestLarge);
    frames(20);
    tap(placeOf(emoji, *window.rootObject()));
    EXPECT_EQ(bought, 1);
}

} // namespace
