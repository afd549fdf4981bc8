#include "app/EmptyWindow.h"
#include "app/Machine.h"
#include "home/feedback/Feedback.h"
#include "home/feedback/IssueDialogDropDownMenu.h"
#include "home/whatsnew/WhatsNewPopup.h"

#include <QDesktopServices>
#include <QQmlComponent>
#include <QUrlQuery>
#include <QtTest/QTest>

#include <gmock/gmock.h>

namespace {

/// Uses the tour of new features and the feedback form, with a finger and a keyboard.
struct TourAndForm : EmptyWindow {
    /// Swipes across the middle of the window, to the left if `pixels` is negative.
    void swipe(int pixels) {
        QTest::mousePress(&window, Qt::LeftButton, {}, {135, 220});
        for (int step = 1; step <= 4; ++step, runFrames(1))
            QTest::mouseMove(&window, {135 + pixels * step / 4, 220});
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {135 + pixels, 220});
        runFrames(5);
    }
    IssueDialogDropDownMenu& openForm() {
        find<Feedback>()->ShowIssueDialogDropDown(Feedback::Subject);
        runFrames(5);
        return dynamic_cast<IssueDialogDropDownMenu&>(*game.screens().back());
    }
    /// Clicks on the form's text field, and types a text.
    void type(const char* text) {
        QTest::mouseClick(&window, Qt::LeftButton, {}, {135, 280});
        for (; *text; ++text) QTest::keyClick(&window, *text == '\n' ? '\r' : *text);
        runFrames(2);
    }
};

// A swipe to the left shows the next page. `swipe` gets its length in pixels, which is negative to the left.
TEST_F(TourAndForm, SwipeTurnsPagesInReadingDirection) {
    auto& tour = game.scenes().root()->make<WhatsNewPopup>();
    runFrames(5);
    auto pageAfterSwipe = [&](int pixels) {
        swipe(pixels);
        return tour.page.get();
    };
    EXPECT_EQ(pageAfterSwipe(80), 0) << "there is no page before the first";
    EXPECT_EQ(pageAfterSwipe(-10), 0) << "too short for a swipe";
    EXPECT_EQ(pageAfterSwipe(-80), 1);
    EXPECT_EQ(pageAfterSwipe(-80), 2);
    EXPECT_EQ(pageAfterSwipe(80), 1);
    game.singleton<Texts>().setLanguage("ar");
    runFrames(1);
    EXPECT_EQ(pageAfterSwipe(80), 2) << "Arabic is read from right to left, so the next page is on the left";
}

TEST_F(TourAndForm, TypedTextSurvivesEscapeAndReachesTheMailProgram) {
    openForm();
    type("One line\n");
    QTest::keyClick(&window, Qt::Key_Escape);
    runFrames(4);
    EXPECT_TRUE(game.screens().empty()) << "the form is closed";
    Ref<IssueDialogDropDownMenu> form = &openForm();
    type("and more");
    ASSERT_EQ(form->feedback.inputField.text.get(), "One line\nand more");

    // No mail program can be opened here, so sending the feedback must fail.
    game.make<Machine>(window);
    form->feedback.sendBtn.press();
    runFrames(4);
    ASSERT_TRUE(form) << "the form stays open";
    EXPECT_TRUE(form->feedback.failed);

    // Simulates a desktop whose mail program accepts `mailto:` links, but no drafts in files. Qt passes the
    // link to `loadUrl`.
    QQmlComponent mailProgram(window.engine());
    QDesktopServices::setUrlHandler("mailto", &mailProgram, "loadUrl");
    form->feedback.sendBtn.press();
    QDesktopServices::unsetUrlHandler("mailto");
    auto mail = QUrlQuery(mailProgram.url()).queryItemValue("body", QUrl::FullyDecoded).toStdString();
    // The game adds facts for the support team, and the subject that is selected in the form.
    EXPECT_THAT(mail, testing::StartsWith("One line\nand more Support:"));
    EXPECT_THAT(mail, testing::HasSubstr("Issue: General feedback"));
    runFrames(4);
    EXPECT_FALSE(form) << "the form closes after the mail program has opened";
}

} // namespace
