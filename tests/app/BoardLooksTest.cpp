#include "app/GameWindow.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"

#include <QCoreApplication>
#include <QQuickItem>

#include <gtest/gtest.h>

namespace {

/// Shows a running match in a window.
struct Seat : PlayedMatch {
    GameWindow window{game};

    explicit Seat(GameModeEnum mode = GameModeEnum::BW) : PlayedMatch(mode) {
        window.resize(540, 960);
        window.show();
        watch(1);
    }
    void watch(double seconds = 0) {
        for (int frames = std::max(1, int(seconds * 60)); frames > 0; --frames) {
            step();
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    /// Returns the first item that has this property.
    QQuickItem* item(const char* property, QQuickItem* in = nullptr) {
        if (!in) in = window.rootObject();
        if (in->property(property).isValid()) return in;
        for (auto* child : in->childItems())
            if (auto* found = item(property, child)) return found;
        return nullptr;
    }
    /// Returns the board's position in the window.
    QRectF place() { return item("folder")->mapRectToScene(item("folder")->boundingRect()); }
    QImage picture() { return window.grabWindow().copy(place().toRect()); }
};

TEST(BoardLooksTest, TheFramesShadowHasNoSeam) {
    Seat seat;
    for (QSize size : {QSize(1080, 1920), {540, 960}, {1080, 2400}, {1536, 2048}, {720, 1280}, {828, 1792}}) {
        seat.window.resize(size);
        seat.watch(0.05);
        QImage board = seat.picture();
        // No row of the left rail's shadow may be much lighter or darker than the rows next to it.
        auto light = [&](int y) { return qGray(board.pixel(board.width() * 68 / 1000, y)); };
        for (int y = board.height() * 146 / 1000; y < board.height() * 854 / 1000; ++y)
            EXPECT_NEAR(light(y), (light(y - 1) + light(y + 1)) / 2, 8)
                << size.width() << " x " << size.height() << ", row " << y;
    }
}

TEST(BoardLooksTest, BoardDrawsItsLookAndTheNumbers) {
    Seat seat(GameModeEnum::FREESTYLE);
    auto middle = [&] {
        QImage all = seat.picture();
        return all.copy(all.width() / 2 - 8, all.height() / 2 - 8, 16, 16);
    };
    QImage numbered = middle();
    seat.board().numbered = false;
    seat.watch();
    EXPECT_NE(middle(), numbered);

    auto wood = [&] { return std::pair{seat.picture().pixel(60, 260), seat.picture().pixel(8, 260)}; };
    auto usual = wood();
    seat.board().setLook("walnut");
    seat.watch();
    EXPECT_NE(wood().first, usual.first);
    EXPECT_NE(wood().second, usual.second);
    seat.board().setLook("granite");
    seat.watch();
    EXPECT_EQ(wood(), usual);
}

TEST(BoardLooksTest, TheColourNoteStaysUntilTheShotIsOver) {
    Seat seat;
    auto* note = seat.item("coversRail");
    EXPECT_TRUE(note->isVisible());
    Vec2 at = seat.shooter().striker.position();
    seat.board().field.touch(Surface::Press, at.x, at.z);
    seat.watch(0.6);
    EXPECT_TRUE(note->isVisible());

    seat.board().field.touch(Surface::Move, at.x, at.z + 0.3);
    seat.board().field.touch(Surface::Release, at.x, at.z + 0.3);
    seat.watch(4);
    EXPECT_TRUE(note->isVisible()) << "the note for the other player";
}

TEST(BoardLooksTest, TheColourNoteAndANameAreNeverSeenTogether) {
    Seat seat;
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    matchByHand().TeamUpType = TeamUpEnum::VSDUO;
    seat.game.scenes().load("Game_TeamUp");
    seat.watch(0.1);
    auto *note = seat.item("coversRail"), *name = seat.item("rail", seat.item("nearSeat"));
    ASSERT_TRUE(note && name);
    int noted = 0, named = 0;
    for (int frame = 0; frame < 300; ++frame) {
        if (frame == 240)
            for (auto* screen : seat.game.screens())
                if (auto* board = dynamic_cast<Board*>(screen)) board->tokenColorToast.HideToast_OnTurn();
        seat.watch();
        bool isNoted = note->isVisible() && note->opacity() > 0.1, isNamed = name->opacity() > 0.1;
        EXPECT_FALSE(isNoted && isNamed) << frame;
        noted += isNoted;
        named += isNamed;
    }
    EXPECT_GT(noted, 30);
    EXPECT_GT(named, 30);
}

} // namespace
