#include "Game.h"
#include "app/GameWindow.h"
#include "platform/Scenes.h"
#include "rooms/friends/JoinRoom.h"
#include "shell/popups/PopupManager.h"
#include "social/profile/CountryPicker.h"
#include "social/profile/ProfileEditor.h"

#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

/// A mouse with a wheel, and a keyboard.
struct DesktopTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    GameWindow window{game};

    DesktopTest() {
        installGame(game);
        game.scenes().add("Empty", [](Object&) {});
        startGame(game, "Empty");
        window.resize(540, 960);
        window.show();
        frames(1);
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.1, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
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
        QWheelEvent event({270, 500}, {270, 500}, {}, {0, -360}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(&window, &event);
        frames(10);
    }
    /// Of the item that has it, under that one.
    static QVariant propertyIn(const QQuickItem& item, const char* name) {
        auto value = item.property(name);
        for (auto* child : item.childItems())
            if (!value.isValid()) value = propertyIn(*child, name);
        return value;
    }
};

TEST_F(DesktopTest, WhatLiesUnderAPopupIsNeitherTypedInNorScrolled) {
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

    auto scrolled = [&] { return propertyIn(*window.rootObject(), "scrolled").toDouble(); };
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

TEST_F(DesktopTest, ARoomsNumberIsTypedAtOnce) {
    auto& number = open<JoinRoom>().roomIdField.text;
    type("12a34");
    EXPECT_EQ(number.get(), "1234");
    QTest::keyClick(&window, Qt::Key_Backspace);
    type("5");
    EXPECT_EQ(number.get(), "1235");
}

} // namespace
