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

QQuickItem* rowIn(QQuickItem& item) {
    if (item.property("pitch").isValid() && item.property("currentIndex").isValid()) return &item;
    for (auto* inner : item.childItems())
        if (auto* found = rowIn(*inner)) return found;
    return nullptr;
}

// The selected card must be the one in the middle, even after a swipe that is shorter than a frame.
TEST_F(CardRowTest, QuickSwipeSelectsTheCardInTheMiddle) {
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

/// The screen where the player chooses a city for an online match.
struct CityRowTest : EmptyWindow {
    Glass glass{window};
    BetRoomUI* cities = nullptr;

    CityRowTest() {
        game.scenes().add("Cities", [this](Object& scene) { cities = &scene.make<BetRoomUI>(); });
        game.scenes().load("Cities");
        frames(20);
    }
    /// How far the chosen card is from the middle of the window.
    double offCentre() {
        auto* card = rowIn(*window.contentItem())->property("currentItem").value<QQuickItem*>();
        return std::abs(card->mapToScene(card->boundingRect().center()).x() - window.width() / 2.0);
    }
};

TEST_F(CityRowTest, ATapAfterTheWindowHasTurnedPressesTheCityInTheMiddle) {
    for (auto* language : {"en", "ar"}) {
        game.singleton<Texts>().setLanguage(language);
        for (auto& room : cities->rooms) {
            SCOPED_TRACE(testing::Message() << language << " " << cities->rooms.indexOf(room));
            bool isPressed = false;
            room.betBtn.onClick = [&] { isPressed = true; };
            cities->cardScrollRect.DirectSelectCard(cities->rooms.indexOf(room));
            for (QSize size : {QSize(480, 270), {270, 480}}) {
                window.resize(size);
                frames(10);
            }
            glass.down({135, 300});
            frames(1);
            glass.up({137, 300});
            frames(1);
            EXPECT_TRUE(isPressed);
            EXPECT_LT(offCentre(), 1);
        }
    }
}

TEST_F(CityRowTest, AnArrowMovesTheRowAlsoWhileAThumbRestsOnIt) {
    auto& cards = cities->cardScrollRect;
    for (bool isMoving : {false, true}) {
        SCOPED_TRACE(isMoving);
        cards.DirectSelectCard(1);
        frames(10);
        if (isMoving) { // the thumb stops the row, which returns after a short drag
            glass.down({135, 300});
            for (int x : {150, 165, 160}) glass.move({x, 300});
            glass.up({160, 300});
        }
        glass.down({135, 300});
        frames(1);
        cards.RightButton.press();
        frames(1);
        glass.up({135, 300});
        frames(20);
        if (!isMoving) {
            EXPECT_EQ(cards.selectedCardIndex, 2);
        }
        EXPECT_LT(offCentre(), 1);
    }
}

} // namespace
