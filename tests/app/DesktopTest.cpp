#include "app/EmptyWindow.h"
#include "rooms/friends/JoinRoom.h"
#include "shell/popups/PopupManager.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/ProfileEditor.h"

#include <QQuickItem>
#include <QtTest/QTest>

namespace {

/// A player who uses a mouse with a wheel, and a keyboard.
struct DesktopTest : EmptyWindow {
    template <class T, class... Args> T& openPopup(Args&&... args) {
        auto& popup = game.scenes().root()->make<T>(std::forward<Args>(args)...);
        runFrames(10);
        return popup;
    }
    void type(const char* keys) {
        for (; *keys; ++keys) QTest::keyClick(&window, *keys);
        runFrames(2);
    }
    /// Scrolls down, with the mouse in the middle of the window.
    void turnWheel() {
        QWheelEvent event({135, 250}, {135, 250}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&window, &event);
        runFrames(10);
    }
    /// Returns the property from the first QML item that has it: `item` or an item inside.
    static QVariant propertyIn(const QQuickItem& item, const char* name) {
        auto value = item.property(name);
        for (auto* child : item.childItems())
            if (!value.isValid()) value = propertyIn(*child, name);
        return value;
    }
};

TEST_F(DesktopTest, PopupBlocksTypingAndScrollingBelowIt) {
    auto& name = openPopup<ProfileEditor>().nameField.text;
    name = "";
    runFrames(1);
    auto* textField = qobject_cast<QQuickItem*>(propertyIn(*window.rootObject(), "input").value<QObject*>());
    ASSERT_TRUE(textField);
    textField->forceActiveFocus();
    type("Ann");
    EXPECT_EQ(name.get(), "Ann");

    // A list of countries opens over the text field.
    auto& countries = openPopup<CountryPicker>(/*selected=*/"AF", Reply<std::string>());
    type("India");
    EXPECT_EQ(name.get(), "Ann");
    auto scrollPosition = [&] { return propertyIn(*window.rootObject(), "scrollPosition").toDouble(); };
    auto before = scrollPosition();
    turnWheel();
    EXPECT_GT(scrollPosition(), before);

    // A message opens over the list.
    before = scrollPosition();
    find<PopupManager>()->ShowOneBtnPopup("title", "message", "ok");
    runFrames(10);
    turnWheel();
    EXPECT_EQ(scrollPosition(), before);
    EXPECT_FALSE(countries.isDestroyed()) << "the list is still open below the message";
}

TEST_F(DesktopTest, AClickOnACountryChoosesIt) {
    std::string chosenCode;
    Reply<std::string> onChosen(game.scenes().root(), [&](auto code) { chosenCode = code; });
    openPopup<CountryPicker>(/*selected=*/"AF", onChosen);
    const QPoint onTheList(110, 250);
    QTest::mouseClick(&window, Qt::LeftButton, {}, onTheList);
    runFrames(10);
    EXPECT_EQ(chosenCode.size(), 2u) << "a country's code has two letters, not " << chosenCode;
}

// The player needn't click on a text field first.
TEST_F(DesktopTest, RoomNumberAcceptsKeysAtOnce) {
    auto& number = openPopup<JoinRoom>().roomIdField.text;
    type("12a34");
    EXPECT_EQ(number.get(), "1234");
    QTest::keyClick(&window, Qt::Key_Backspace);
    type("5");
    EXPECT_EQ(number.get(), "1235");
}

} // namespace
