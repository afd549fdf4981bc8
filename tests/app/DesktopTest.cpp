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
    template <class T, class... Args> T& open(Args&&... args) {
        auto& popup = game.scenes().root()->make<T>(std::forward<Args>(args)...);
        frames(10);
        return popup;
    }
    void type(const char* keys) {
        for (; *keys; ++keys) QTest::keyClick(&window, *keys);
        frames(2);
    }
    void turnWheel() {
        QWheelEvent event({135, 250}, {135, 250}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&window, &event);
        frames(10);
    }
    /// Returns the property from the first item that has it: `item` or an item inside.
    static QVariant propertyIn(const QQuickItem& item, const char* name) {
        auto value = item.property(name);
        for (auto* child : item.childItems())
            if (!value.isValid()) value = propertyIn(*child, name);
        return value;
    }
};

TEST_F(DesktopTest, PopupBlocksTypingAndScrollingBelowIt) {
    auto& name = open<ProfileEditor>().nameField.text;
    name = "";
    frames(1);
    auto* field = qobject_cast<QQuickItem*>(propertyIn(*window.rootObject(), "input").value<QObject*>());
    ASSERT_TRUE(field);
    field->forceActiveFocus();
    type("Ann");
    EXPECT_EQ(name.get(), "Ann");
    auto& countries = open<CountryPicker>("AF", Reply<std::string>());
    type("India");
    EXPECT_EQ(name.get(), "Ann");

    auto scrolled = [&] { return propertyIn(*window.rootObject(), "scrollPosition").toDouble(); };
    auto before = scrolled();
    turnWheel();
    EXPECT_GT(scrolled(), before);
    before = scrolled();
    find<PopupManager>()->ShowOneBtnPopup("title", "message", "ok");
    frames(10);
    turnWheel();
    EXPECT_EQ(scrolled(), before);
    EXPECT_FALSE(countries.isDestroyed());
}

TEST_F(DesktopTest, AClickOnACountryChoosesIt) {
    std::string picked;
    open<CountryPicker>("AF", Reply<std::string>(game.scenes().root(), [&](auto code) { picked = code; }));
    QTest::mouseClick(&window, Qt::LeftButton, {}, {110, 250});
    frames(10);
    EXPECT_EQ(picked.size(), 2u) << picked;
}

TEST_F(DesktopTest, RoomNumberAcceptsKeysAtOnce) {
    auto& number = open<JoinRoom>().roomIdField.text;
    type("12a34");
    EXPECT_EQ(number.get(), "1234");
    QTest::keyClick(&window, Qt::Key_Backspace);
    type("5");
    EXPECT_EQ(number.get(), "1235");
}

} // namespace
