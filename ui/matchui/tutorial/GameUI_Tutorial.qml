import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The HUD of the first lesson. After a greeting, a text above the board explains each step, and a hand on the
// board shows it.
DesignSpace {
    id: view

    readonly property var words: screen.control("text2")

    BoardPlace {
        id: place

        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        ShownShot {
            anchors.fill: parent
            visible: screen.gesture === "Shoot"
            corners: screen.shot
            look: "sapphire"
        }
        Item { // a hand that moves along the base line, to both sides
            id: slide

            property real progress: 0
            readonly property real handOffset: 190 * Math.sin(progress * Math.PI * 2)

            x: parent.width / 2
            y: parent.height + 4 + Theme.touchSize / 2
            visible: screen.gesture === "Slide"
            NumberAnimation on progress { running: slide.visible; loops: Animation.Infinite; from: 0; to: 1; duration: 2600 }

            Repeater {
                model: 6
                Picture { // three arrows on each side of the hand, which light up one after another
                    required property int index
                    readonly property int side: index < 3 ? -1 : 1
                    readonly property int step: index % 3
                    x: side * (150 + step * 66) - width / 2
                    y: -height / 2
                    width: 78
                    height: width
                    name: side < 0 ? "signs/back.png" : "signs/forward.png"
                    opacity: 0.35 + 0.65 * Math.max(0, side * Math.sin(slide.progress * Math.PI * 2 - side * step * 0.5))
                }
            }
            PointingHand {
                x: slide.handOffset
                pressed: true
            }
        }
    }
    Card {
        id: card
        anchors.horizontalCenter: parent.horizontalCenter
        y: place.y - height - Math.min(120, (place.y - height) / 2) + (view.words.shown ? 0 : -40)
        width: 960
        height: Math.min(260, place.y - 36)
        opacity: view.words.shown ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        Behavior on y { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }

        Picture {
            id: medal
            anchors.left: parent.left
            anchors.leftMargin: 36
            anchors.verticalCenter: parent.verticalCenter
            width: 148
            height: width
            name: "ui/round-gold.png"
            Picture {
                anchors.centerIn: parent
                width: screen.topic === "Slide" ? 112 : 78
                height: width
                name: screen.topic === "Slide" ? "icons/hand.png" : "signs/dark/target.png"
            }
        }
        UiText {
            anchors.left: medal.right
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.bottom: parent.bottom
            anchors.margins: 28
            text: phrased(view.words.text)
            wrapMode: Text.WordWrap
            size: Theme.heading
            bold: true
        }
    }
    UiButton {
        anchors.right: place.right
        anchors.rightMargin: 24
        y: place.buttonsY - height / 2
        style: Theme.secondary
        sign: "forward"
        caption: screen.control("skipText")
        control: screen.control("skipBtn")
    }

    Rectangle {
        anchors.fill: parent
        color: "#a0060b1a"
        opacity: screen.control("welcomeBox").shown || screen.control("newWelcomeBox").shown ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: 400 } }
    }
    Repeater {
        model: ["welcomeBox", "newWelcomeBox"]
        WelcomeBanner {
            required property string modelData
            anchors.horizontalCenter: place.horizontalCenter
            anchors.verticalCenter: place.verticalCenter
            control: screen.control(modelData)
            showsText: control.speaking !== false
        }
    }
    Confetti {
        anchors.fill: parent
        style: Confetti.Cannons
        seconds: 4.5

        property int bursts: screen.confetti
        onBurstsChanged: start()
    }
}
