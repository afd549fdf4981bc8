#include "OpenScreen.h"
#include "app/GameWindow.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"

#include <QCoreApplication>
#include <QQuickItem>

#include <gtest/gtest.h>

namespace {

/// A running match in a window.
struct MatchWindow : PlayedMatch {
    GameWindow window{game};

    explicit MatchWindow(GameModeEnum mode = GameModeEnum::BW) : PlayedMatch(mode) {
        window.resize(540, 960);
        window.show();
        wait(1);
    }
    void nextFrame() {
        step();
        window.refresh();
        QCoreApplication::processEvents();
    }
    void wait(double seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) nextFrame();
    }
    /// Returns the first item that has this property.
    QQuickItem* itemWith(const char* property, QQuickItem* in = nullptr) {
        if (!in) in = window.rootObject();
        if (in->property(property).isValid()) return in;
        for (auto* child : in->childItems())
            if (auto* found = itemWith(property, child)) return found;
        return nullptr;
    }
    /// Returns the note on the board's frame that tells a player which colour to pocket.
    QQuickItem* colourNote() { return itemWith("coversRail"); }
    /// Returns the name of a player on the board's frame. Only matches of four show it.
    QQuickItem* playerName() { return itemWith("rail", itemWith("nearSeat")); }
    /// Returns a screenshot of the board with its frame.
    QImage boardPicture() {
        auto* board = itemWith("folder");
        return window.grabWindow().copy(board->mapRectToScene(board->boundingRect()).toRect());
    }
};

// The four sides of the board's frame and its shadow are drawn separately. If they overlapped, a dark line
// would be visible.
TEST(BoardLooksTest, TheFramesShadowHasNoSeam) {
    MatchWindow match;
    for (QSize size : {QSize(1080, 1920), {540, 960}, {1080, 2400}, {1536, 2048}, {720, 1280}, {828, 1792}}) {
        match.window.resize(size);
        match.wait(0.05);
        QImage board = match.boardPicture();
        // Follows the shadow of the left side down the board. At a seam, a row of pixels would be much
        // lighter or darker than its neighbours.
        const int shadowX = board.width() * 68 / 1000, top = board.height() * 146 / 1000,
                  bottom = board.height() * 854 / 1000;
        auto brightness = [&](int y) { return qGray(board.pixel(shadowX, y)); };
        for (int y = top; y < bottom; ++y)
            EXPECT_NEAR(brightness(y), (brightness(y - 1) + brightness(y + 1)) / 2, 8)
                << size.width() << " x " << size.height() << ", row " << y;
    }
}

TEST(BoardLooksTest, BoardDrawsItsLookAndTheNumbers) {
    MatchWindow match(GameModeEnum::FREESTYLE); // in this mode, each token shows its points
    auto middleToken = [&] {
        QImage board = match.boardPicture();
        return board.copy(board.width() / 2 - 8, board.height() / 2 - 8, 16, 16);
    };
    QImage withNumber = middleToken();
    match.board().numbered = false;
    match.nextFrame();
    EXPECT_NE(middleToken(), withNumber);

    auto fieldColour = [&] { return match.boardPicture().pixel(60, 260); };
    auto frameColour = [&] { return match.boardPicture().pixel(8, 260); };
    const QRgb defaultField = fieldColour(), defaultFrame = frameColour();
    match.board().setLook("walnut");
    match.nextFrame();
    EXPECT_NE(fieldColour(), defaultField);
    EXPECT_NE(frameColour(), defaultFrame);
    match.board().setLook("granite");
    match.nextFrame();
    EXPECT_EQ(fieldColour(), defaultField) << "there is no such board, so the default one is drawn";
    EXPECT_EQ(frameColour(), defaultFrame);
}

// In each turn, a note on the board's frame tells the player which colour to pocket.
TEST(BoardLooksTest, TheColourNoteStaysUntilTheShotIsOver) {
    MatchWindow match;
    auto* note = match.colourNote();
    EXPECT_TRUE(note->isVisible());

    // The player touches the striker to aim.
    auto& field = match.board().field;
    const Vec2 striker = match.shooter().striker.position();
    field.touch(Surface::Press, striker.x, striker.z);
    match.wait(0.6);
    EXPECT_TRUE(note->isVisible());

    // The player shoots. Then it is the other player's turn.
    field.touch(Surface::Move, striker.x, striker.z + 0.3);
    field.touch(Surface::Release, striker.x, striker.z + 0.3);
    match.wait(4);
    EXPECT_TRUE(note->isVisible()) << "the note for the other player";
}

// In a match of four, the board's frame shows the players' names. The note that tells a player which colour
// to pocket uses the same place.
TEST(BoardLooksTest, TheColourNoteAndANameAreNeverSeenTogether) {
    MatchWindow match;
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    matchByHand().TeamUpType = TeamUpEnum::VSDUO;
    match.game.scenes().load("Game_TeamUp");
    match.wait(0.1);
    auto *note = match.colourNote(), *name = match.playerName();
    ASSERT_TRUE(note && name);

    int framesWithNote = 0, framesWithName = 0;
    for (int frame = 0; frame < 300; ++frame) {
        if (frame == 240) // the note begins to fade out, and the name appears
            openScreen<Board>().tokenColorToast.HideToast_OnTurn();
        match.nextFrame();
        bool isNoteVisible = note->isVisible() && note->opacity() > 0.1,
             isNameVisible = name->opacity() > 0.1;
        EXPECT_FALSE(isNoteVisible && isNameVisible) << frame;
        framesWithNote += isNoteVisible;
        framesWithName += isNameVisible;
    }
    EXPECT_GT(framesWithNote, 30);
    EXPECT_GT(framesWithName, 30);
}

} // namespace
