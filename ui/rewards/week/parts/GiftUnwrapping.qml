import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// Unwraps a gift and shows it as it looks in a match, for example a board with tokens or a turning striker.
//   `day`: a C++ `DayReward`.
Item {
    id: unwrapping

    property var day
    readonly property bool isUnwrapped: screen.feast === "Seen"
    // Progress of the gift: 0 in the box, 1 at its final position.
    property real appearProgress: isUnwrapped ? 1 : 0

    Behavior on appearProgress { NumberAnimation { duration: 520; easing.type: Easing.OutBack; easing.overshoot: 1.1 } }
    onIsUnwrappedChanged: if (isUnwrapped) {
        sparks.start()
        confetti.start()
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
        hasRays: unwrapping.isUnwrapped
    }
    Item {
        anchors.centerIn: parent
        width: 900
        height: 1500

        GiftBox {
            id: box
            anchors.centerIn: parent
            width: 520
            isOpen: unwrapping.isUnwrapped
            SequentialAnimation on rotation {
                loops: Animation.Infinite
                running: !unwrapping.isUnwrapped
                NumberAnimation { to: 5; duration: 50 }
                NumberAnimation { to: -5; duration: 100 }
                NumberAnimation { to: 0; duration: 50 }
            }
            NumberAnimation on scale { from: 0.65; to: 1.1; duration: 1000; easing.type: Easing.InOutQuad }
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 30
            visible: unwrapping.appearProgress > 0
            scale: unwrapping.appearProgress
            text: screen.control("youHaveText").text
            size: Theme.huge
            maximumWidth: parent.width
        }
        AssetStage {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 190
            width: parent.width
            height: width
            visible: unwrapping.appearProgress > 0
            scale: unwrapping.appearProgress
            rotation: (1 - unwrapping.appearProgress) * -25
            offer: unwrapping.day
            qualities: unwrapping.day.control("qualities")
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 1120
            visible: unwrapping.appearProgress > 0
            scale: unwrapping.appearProgress
            textColor: Theme.text
            text: unwrapping.day.control("rewardNameTxt").text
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
        id: confetti
        anchors.fill: parent
        style: Confetti.Cannons
    }
}
