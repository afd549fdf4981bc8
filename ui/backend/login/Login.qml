import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The login screen: the game's name, a lit carrom board, and below it the ways to sign in.
DesignSpace {
    id: view

    readonly property var panel: screen.control("LoginPanel")
    readonly property var socialButton: panel.control("FbButton")

    // Animates a property from 0 to 1 when the login screen opens.
    component Entrance: NumberAnimation { from: 0; to: 1; easing.type: Theme.easeIn }
    property real boardProgress: 0   // fades in the board
    property real buttonsProgress: 0 // fades in the buttons and texts
    Entrance on boardProgress { duration: 1400 }
    Entrance on buttonsProgress { duration: 320 }

    Item {
        id: page
        anchors.fill: parent
        clip: true

        Rectangle { anchors.fill: parent; color: Theme.night }
        LoginBoard {
            anchors.centerIn: parent
            width: page.height * 3 / 4
            scale: 1.12 - 0.12 * view.boardProgress
            opacity: Math.min(1, 1.75 * view.boardProgress)
        }
        Rectangle { // darkens the near end of the board, behind the buttons
            opacity: Math.min(1, 1.75 * view.boardProgress)
            y: parent.height * 0.64
            width: parent.width
            height: parent.height - y + 1
            gradient: Gradient {
                GradientStop { position: 0; color: "#002a1206" }
                GradientStop { position: 0.2; color: "#60301408" }
                GradientStop { position: 0.48; color: "#d8140f1e" }
                GradientStop { position: 0.75; color: "#fa0a1226" }
                GradientStop { position: 1; color: Theme.night }
            }
        }
        LoginName { id: title }
        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            y: title.bottomEdge - 14
            width: 960
            height: 76
            opacity: view.buttonsProgress
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("tagline")
            size: Theme.heading - 2
            style: Text.Raised
            styleColor: "#c0000000"
        }
        LanguageSelector {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 70 + (page.height - 1920) * 0.14 - (1 - view.buttonsProgress) * 40
            opacity: view.buttonsProgress
            node: screen.control("LanguageSelector")
        }
        Column {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: (view.socialButton.shown ? 44 : 170) + (page.height - 1920) * 0.14 - (1 - view.buttonsProgress) * 40
            width: 820
            spacing: Theme.gap + 4
            visible: view.panel.shown
            opacity: view.buttonsProgress

            KnownPlayer {
                anchors.horizontalCenter: parent.horizontalCenter
                node: screen.control("player")
                level: screen.control("level")
            }
            UiButton {
                width: parent.width
                height: 180
                control: view.panel.control("GuestButton")
                caption: view.panel.control("GuestText")
                sign: "play"
                size: Theme.title - 2

                Glint { delay: 1600; duration: 900; pause: 2600; inset: 16 }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: parent.width
                control: view.socialButton
                caption: view.panel.control("FbText")
                style: Theme.secondary
                sign: "friends"

                Rectangle { // shows the reward for signing in
                    anchors.right: parent.right
                    anchors.rightMargin: -26
                    y: -14
                    width: gift.width + 44
                    height: 76
                    radius: height / 2
                    color: Theme.deep
                    border.color: Theme.gold
                    border.width: 3

                    Row {
                        id: gift
                        anchors.centerIn: parent
                        spacing: 6
                        LayoutMirroring.enabled: false
                        LayoutMirroring.childrenInherit: true

                        UiText {
                            anchors.verticalCenter: parent.verticalCenter
                            text: "+" + view.panel.control("FreeGem").text
                            size: Theme.body + 4
                            bold: true
                            color: Theme.gold
                        }
                        Picture { width: 60; height: 60; name: "icons/gem.png" }
                    }
                }
            }
            UiButton {
                width: parent.width
                control: view.panel.control("AppleBtn")
                caption: view.panel.control("AppleText")
                style: Theme.secondary
                sign: "person"
            }
            UiText {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: view.socialButton.shown
                width: 960
                height: 84
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignTop
                wrapMode: Text.WordWrap
                text: phrased(view.panel.control("benefit").text)
                size: Theme.small + 4
                color: Theme.secondaryText
            }
        }
    }
}
