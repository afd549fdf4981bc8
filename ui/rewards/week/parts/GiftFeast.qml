import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// Unwraps a gift and shows it as it looks in a match, for example a board with tokens or a turning striker.
//   `day`: a C++ `DayReward`.
Item {
    id: feast

    property var day
    readonly property bool seen: screen.feast === "Seen"
    // Progress of the gift: 0 in the box, 1 at its final position.
    property real out: seen ? 1 : 0

    Behavior on out { NumberAnimation { duration: 520; easing.type: Easing.OutBack; easing.overshoot: 1.1 } }
    onSeenChanged: if (seen) {
        sparks.start()
        paper.start()
    }

    opacity: screen.leaving ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }

    Rectangle { // starts as dark as the popup's background
        anchors.fill: parent
        color: "#f0060b1a"
        NumberAnimation on opacity { from: 0.77; to: 1; duration: Theme.longDuration }
    }
    Radiance {
        anchors.centerIn: parent
        width: 1700
        hasRays: feast.seen
    }
    Item {
        anchors.centerIn: parent
        width: 900
        height: 1500

        GiftBox {
            id: box
            anchors.centerIn: parent
            width: 520
            opened: feast.seen
            SequentialAnimation on rotation {
                loops: Animation.Infinite
                running: !feast.seen
                NumberAnimation { to: 5; duration: 50 }
                NumberAnimation { to: -5; duration: 100 }
                NumberAnimation { to: 0; duration: 50 }
            }
            NumberAnimation on scale { from: 0.65; to: 1.1; duration: 1000; easing.type: Easing.InOutQuad }
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 30
            visible: feast.out > 0
            scale: feast.out
            text: screen.control("youHaveText").text
            size: Theme.huge
            maximumWidth: parent.width
        }
        AssetStage {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 190
            width: parent.width
            height: width
            visible: feast.out > 0
            scale: feast.out
            rotation: (1 - feast.out) * -25
            offer: feast.day
            qualities: feast.day.control("qualities")
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 1120
            visible: feast.out > 0
            scale: feast.out
            textColor: Theme.text
            text: feast.day.control("rewardNameTxt").text
            size: 76
            maximumWidth: parent.width
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: 620
    }
    Confetti {
        id: paper
        anchors.fill: parent
        style: Confetti.Cannons
    }
}
