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
    void swipe(int by) {
        QTest::mousePress(&window, Qt::LeftButton, {}, {135, 220});
        for (int step = 1; step <= 4; ++step, frames(1))
            QTest::mouseMove(&window, {135 + by * step / 4, 220});
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {135 + by, 220});
        frames(5);
    }
    IssueDialogDropDownMenu& openForm() {
        find<Feedback>()->ShowIssueDialogDropDown(Feedback::Subject);
        frames(5);
        return dynamic_cast<IssueDialogDropDownMenu&>(*game.screens().back());
    }
    void type(const char* text) {
        QTest::mouseClick(&window, Qt::LeftButton, {}, {135, 280});
        for (; *text; ++text) QTest::keyClick(&window, *text == '\n' ? '\r' : *text);
        frames(2);
    }
};

TEST_F(TourAndForm, SwipeTurnsPagesInReadingDirection) {
    auto& tour = game.scenes().root()->make<WhatsNewPopup>();
    frames(5);
    for (auto [by, page] : {std::pair(80, 0), {-10, 0}, {-80, 1}, {-80, 2}, {80, 1}}) {
        swipe(by);
        EXPECT_EQ(tour.page, page) << by;
    }
    game.singleton<Texts>().setLanguage("ar");
    frames(1);
    swipe(80);
    EXPECT_EQ(tour.page, 2);
}

TEST_F(TourAndForm, TypedTextSurvivesEscapeAndReachesTheMailProgram) {
    openForm();
    type("One line\n");
    QTest::keyClick(&window, Qt::Key_Escape);
    frames(4);
    EXPECT_TRUE(game.screens().empty());
    Ref<IssueDialogDropDownMenu> form = &openForm();
    type("and more");
    ASSERT_EQ(form->feedback.inputField.text.get(), "One line\nand more");

    // No mail program can be opened here, so sending the feedback must fail.
    game.make<Machine>(window);
    form->feedback.sendBtn.press();
    frames(4);
    ASSERT_TRUE(form);
    EXPECT_TRUE(form->feedback.failed);

    // Simulates a desktop whose mail program accepts `mailto:` links, but no drafts in files.
    QQmlComponent desktop(window.engine());
    QDesktopServices::setUrlHandler("mailto", &desktop, "loadUrl");
    form->feedback.sendBtn.press();
    QDesktopServices::unsetUrlHandler("mailto");
    auto body = QUrlQuery(desktop.url()).queryItemValue("body", QUrl::FullyDecoded).toStdString();
    EXPECT_THAT(body, testing::StartsWith("One line\nand more Support:"));
    EXPECT_THAT(body, testing::HasSubstr("Issue: General feedback"));
    frames(4);
    EXPECT_FALSE(form);
}

} // namespace
