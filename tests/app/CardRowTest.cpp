#include "OpenScreen.h"
#include "app/EmptyWindow.h"
#include "app/ScreenRows.h"
#include "platform/Texts.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/friends/PrivateRoom.h"
#include "touch/Glass.h"

#include <QQuickItem>
#include <QtTest/QTest>

namespace {

using CardRowTest = EmptyWindow;

/// Returns the item that draws a row of cards. Its `currentIndex` is the card in the middle.
QQuickItem* findCardRow(QQuickItem& item) {
    if (item.property("pitch").isValid() && item.property("currentIndex").isValid()) return &item;
    for (auto* inner : item.childItems())
        if (auto* found = findCardRow(*inner)) return found;
    return nullptr;
}

// In this popup, the player chooses a bet from a row of cards. The selected card must be the one in the
// middle, even after a swipe that is shorter than a frame.
TEST_F(CardRowTest, QuickSwipeSelectsTheCardInTheMiddle) {
    ScreenRows::open("PrivateRoom");
    wait(1);
    auto* row = findCardRow(*window.contentItem());
    ASSERT_TRUE(row);
    auto& cards = openScreen<PrivateRoom>().bets.cardScrollRect;
    const int before = cards.selectedCardIndex;

    const QPoint middleCard(135, 216), end = middleCard + QPoint(100, 0);
    constexpr int Milliseconds = 4;
    QTest::mousePress(&window, Qt::LeftButton, {}, middleCard);
    QTest::mouseMove(&window, end, Milliseconds);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, end, Milliseconds);
    wait(3);
    EXPECT_NE(cards.selectedCardIndex, before);
    EXPECT_EQ(row->property("currentIndex").toInt(), cards.selectedCardIndex);
}

/// The screen where the player chooses a city for an online match. A tap on the card in the middle starts the
/// match.
struct CityRowTest : EmptyWindow {
    Glass glass{window};
    BetRoomUI* cities = nullptr;
    const QPoint middleCard{135, 300};

    CityRowTest() {
        game.scenes().add("Cities", [this](Object& scene) { cities = &scene.make<BetRoomUI>(); });
        game.scenes().load("Cities");
        wait(2);
    }
    /// Returns how far the selected card is from the middle of the window, in pixels.
    double distanceFromMiddle() {
        auto* card = findCardRow(*window.contentItem())->property("currentItem").value<QQuickItem*>();
        return std::abs(card->mapToScene(card->boundingRect().center()).x() - window.width() / 2.0);
    }
};

// The player chooses a city from a row of cards. When the size of the window changes, the row must not stop
// between two cards.
TEST_F(CityRowTest, ATapAfterTheWindowHasTurnedPressesTheCityInTheMiddle) {
    for (auto* language : {"en", "ar"}) { // in Arabic, the row is mirrored
        game.singleton<Texts>().setLanguage(language);
        for (auto& city : cities->rooms) {
            const int index = cities->rooms.indexOf(city);
            SCOPED_TRACE(testing::Message() << language << " " << index);
            bool isPressed = false;
            city.betBtn.onClick = [&] { isPressed = true; };
            cities->cardScrollRect.DirectSelectCard(index);
            // The player turns the phone on its side, and back again.
            for (QSize size : {QSize(480, 270), {270, 480}}) {
                window.resize(size);
                wait(1);
            }
            glass.down(middleCard);
            wait(0.1);
            glass.up(middleCard + QPoint(2, 0));
            wait(0.1);
            EXPECT_TRUE(isPressed);
            EXPECT_LT(distanceFromMiddle(), 1);
        }
    }
}

// The player chooses a city from a row of cards. The arrow `RightButton` selects the next card. While a
// finger touches the row, Qt would ignore this movement.
TEST_F(CityRowTest, AnArrowMovesTheRowAlsoWhileAThumbRestsOnIt) {
    auto& cards = cities->cardScrollRect;
    for (bool isRowMoving : {false, true}) {
        SCOPED_TRACE(isRowMoving);
        cards.DirectSelectCard(1);
        wait(1);
        if (isRowMoving) { // a short drag, after which the row returns to its card
            glass.down(middleCard);
            for (int distance : {15, 30, 25}) glass.move(middleCard + QPoint(distance, 0));
            glass.up(middleCard + QPoint(25, 0));
        }
        glass.down(middleCard); // the thumb
        wait(0.1);
        cards.RightButton.press();
        wait(0.1);
        glass.up(middleCard);
        wait(2);
        if (!isRowMoving) { // a moving row may ignore the arrow
            EXPECT_EQ(cards.selectedCardIndex, 2);
        }
        EXPECT_LT(distanceFromMiddle(), 1) << "the row must stop with a card in the middle";
    }
}

} // namespace
