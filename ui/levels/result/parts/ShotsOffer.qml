import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The offer of extra shots for watching a video: a striker with a countdown around it, the number of shots,
// and the button.
//   `node`: a C++ `GameOverChallenge::Offer`.
//   `strikerLook`: the striker's appearance.
Panel {
    id: offer

    property var node
    property string strikerLook
    readonly property var timer: node.control("gocLoseTimer")
    readonly property bool isLoading: node.control("adLoading").shown

    Item {
        id: prize
        anchors.left: parent.left
        anchors.leftMargin: 56
        y: (watch.y + 24 - height) / 2
        width: 270
        height: width

        Picture {
            anchors.centerIn: parent
            width: 480
            height: width
            name: "ui/glow-gold.png"
        }
        StrikerFace {
            x: prize.width / 2
            y: x
            diameter: 230
            look: offer.strikerLook
            scale: offer.timer.shown ? 0.86 : 1
            Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }
            NumberAnimation on yaw { from: 0; to: 360; duration: 14000; loops: Animation.Infinite; running: offer.visible }
        }
        Rectangle { // dark background, so that the number is readable on any striker
            anchors.centerIn: parent
            width: 124
            height: width
            radius: width / 2
            visible: offer.timer.shown
            color: "#b80a1226"
        }
        ProgressRing {
            anchors.fill: parent
            visible: offer.timer.shown
            value: offer.node.timeLeft
        }
        Lettering { // the seconds left; the number grows and shrinks each second
            id: seconds
            anchors.centerIn: parent
            visible: offer.timer.shown
            text: offer.timer.text
            size: 170
            textColor: Theme.text
            outlineColor: Theme.night
            onTextChanged: pulse.restart()

            SequentialAnimation {
                id: pulse
                NumberAnimation { target: seconds; property: "scale"; from: 0.1; to: 1; duration: 333; easing.type: Theme.easeIn }
                NumberAnimation { target: seconds; property: "scale"; to: 0.5; duration: 625; easing.type: Theme.easeOut }
            }
        }
        Picture {
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            anchors.rightMargin: -34
            anchors.bottomMargin: -14
            width: 128
            height: width
            name: "ui/round-gold.png"

            UiText {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -2
                text: "\u200e+" + offer.node.shots
                size: Theme.title - 4
                bold: true
                color: Theme.textOnGold
            }
        }
    }
    Column {
        anchors.left: prize.right
        anchors.leftMargin: 50
        anchors.right: parent.right
        anchors.rightMargin: 48
        anchors.verticalCenter: prize.verticalCenter

        UiText {
            width: parent.width
            height: 84
            horizontalAlignment: Text.AlignHCenter
            control: offer.node.control("wantToContinueTxt")
            size: Theme.heading
        }
        UiText {
            width: parent.width
            height: 200
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: offer.node.control("get2ExtraShots")
            size: Theme.title + 4
            bold: true
            color: Theme.gold
        }
    }
    UiButton {
        id: watch
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height - 40
        width: parent.width - 120
        height: 160
        size: Theme.title - 6
        style: Theme.positive
        sign: offer.isLoading || offer.node.areOwed ? "" : "video"
        text: offer.isLoading ? "" : offer.node.control("watchText").text
        control: offer.node.control("gocWatchBtn")

        Glint {
            visible: !offer.isLoading
            delay: 500
            pause: 1300
        }
        Spinner {
            anchors.centerIn: parent
            width: 100
            visible: offer.isLoading
        }
    }
}
