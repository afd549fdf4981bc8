import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The animation for a new level: a medal comes down in a beam of light, and the level's number appears on it.
// At the end, the medal leaves upwards and the text downwards.
DesignSpace {
    id: view

    Item {
        id: page
        anchors.fill: parent

        readonly property real medalY: height * 0.42
        // How far the medal and the text have left the screen, in pixels.
        property real exitDistance: screen.flies ? height + 500 : 0
        Behavior on exitDistance { NumberAnimation { duration: 800; easing.type: Easing.InQuart } }

        // An item that fades in while it moves up a little.
        component Rising: Item {
            id: rising
            property int duration
            width: page.width
            transform: [
                Translate { y: page.exitDistance },
                Translate { NumberAnimation on y { from: 20; to: 0; duration: rising.duration; easing.type: Easing.OutQuart } }
            ]
            NumberAnimation on opacity { from: 0; to: 1; duration: rising.duration }
        }

        Item {
            anchors.fill: parent
            NumberAnimation on opacity { from: 0; to: 1; duration: 500 }
            Rectangle {
                anchors.fill: parent
                color: "#e0050a18"
                opacity: screen.flies ? 0 : 1
                Behavior on opacity { NumberAnimation { duration: 1000; easing.type: Easing.InQuart } }
            }
        }
        Touch {
            anchors.centerIn: undefined
            width: parent.width
            height: parent.height
            shrinks: null
            control: screen.control("goOn")
        }
        Radiance {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.medalY - height / 2
            width: 1400
            opacity: screen.flies ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: 500 } }
            NumberAnimation on scale { from: 0; to: 1; duration: 600; easing.type: Theme.spring }
        }
        Confetti { id: confetti; anchors.fill: parent }
        Sparks {
            id: sparks
            x: page.width / 2
            y: page.medalY
            radius: 760
        }
        Repeater { // stars in an arc around the medal
            model: 5
            Picture {
                id: star
                required property int index
                readonly property real angle: (index - 2) * 0.5
                readonly property real finalScale: [0.7, 0.86, 1, 0.86, 0.7][index]
                x: page.width / 2 + Math.sin(angle) * 400 - width / 2
                y: page.medalY - Math.cos(angle) * 400 - height / 2 - page.exitDistance
                width: 150
                height: width
                rotation: angle * 57 // radians to degrees
                name: "result/star-gold.png"
                SequentialAnimation on scale {
                    NumberAnimation { from: 0; to: 0; duration: 650 + Math.abs(star.index - 2) * 130 }
                    NumberAnimation { to: star.finalScale; duration: 360; easing.type: Theme.spring; easing.overshoot: 3 }
                }
            }
        }
        Picture {
            id: medal
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.medalY - height / 2 - page.exitDistance
            width: 540
            height: width
            name: "ui/round-gold.png"
            transform: Translate {
                NumberAnimation on y { from: -1400; to: 0; duration: 520; easing.type: Easing.OutBack }
            }

            UiText {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -8
                width: parent.width * 0.74
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
                text: screen.level
                size: 300
                bold: true
                color: Theme.textOnGold
                style: Text.Raised
                styleColor: "#90fff4d0"
                SequentialAnimation on scale {
                    NumberAnimation { from: 0; to: 0; duration: 500 }
                    ScriptAction { script: { sparks.start(); confetti.start() } }
                    NumberAnimation { to: 1.5; duration: 150; easing.type: Easing.OutQuad }
                    NumberAnimation { to: 1; duration: 180 }
                }
            }
        }
        Rising {
            y: page.medalY + 330
            duration: 800
            Lettering {
                anchors.horizontalCenter: parent.horizontalCenter
                text: screen.control("title").text
                size: 150
                maximumWidth: 980
            }
        }
        Rising {
            y: page.medalY + 640
            duration: 1200
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 460
                caption: screen.control("likeText")
                control: screen.control("btnLike")
            }
        }
    }
}
