#include "app/EmptyWindow.h"
#include "app/ScreenRows.h"
#include "rooms/friends/PrivateRoom.h"

#include <QQuickItem>
#include <QtTest/QTest>

namespace {

using CardRowTest = EmptyWindow;

QQuickItem* rowIn(QQuickItem& item) {
    if (item.property("pitch").isValid() && item.property("currentIndex").isValid()) return &item;
    for (auto* inner : item.childItems())
        if (auto* found = rowIn(*inner)) return found;
    return nullptr;
}

// The stake in the middle is the one that is played for, also after a swipe that is over within a picture.
TEST_F(CardRowTest, AQuickSwipeTellsTheGame) {
    ScreenRows::all().at("PrivateRoom")();
    frames(10);
    auto* row = rowIn(*window.contentItem());
    ASSERT_TRUE(row);
    auto& cards = dynamic_cast<PrivateRoom&>(*game.screens().back()).bets.cardScrollRect;
    int before = cards.selectedCardIndex;
    QTest::mousePress(&window, Qt::LeftButton, {}, {135, 216});
    QTest::mouseMove(&window, {235, 216}, 4);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, {235, 216}, 4);
    frames(30);
    EXPECT_NE(cards.selectedCardIndex, before);
    EXPECT_EQ(row->property("currentIndex").toInt(), cards.selectedCardIndex);
}

} // namespace
