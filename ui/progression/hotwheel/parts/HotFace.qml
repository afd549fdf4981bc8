import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The hot wheel, with the countdown in its hub.
//   `node`: a C++ `HotWheel`.
//   `countdown`: the C++ `Text` of the countdown.
//   `isTimeShort`: true during the last seconds in which the player can bet.
//   `isDrawing`: true during the draw.
//   `isSlowingDown`: true while the wheel slows down. A flame then replaces the countdown.
//   `shownColor`: "purple", "golden" or "pink" to show this colour instead of the countdown.
//   `isWon`: true if a colour has won.
WheelFrame {
    id: wheel

    property var node
    property var countdown
    property bool isTimeShort: false
    property bool isDrawing: false
    property bool isSlowingDown: false
    property string shownColor: ""

    look: "hot"
    segments: 20
    hubSize: 0.31
    angle: node.angle
    isSpinning: node.isTouchon

    hubContent: [
        UiText {
            id: digits
            anchors.fill: parent
            anchors.margins: parent.width * 0.2
            visible: wheel.shownColor === "" && !wheel.isSlowingDown
            horizontalAlignment: Text.AlignHCenter
            text: wheel.countdown.text
            size: parent.width * 0.42
            bold: true
            color: wheel.isTimeShort ? "#ff7a5c" : wheel.isDrawing ? Theme.gold : Theme.text
            // The countdown's number pulses each second during the draw, and in the last seconds in which the
            // player can bet.
            onTextChanged: if (wheel.isTimeShort || wheel.isDrawing) pulse.restart()

            SequentialAnimation {
                id: pulse
                NumberAnimation { target: digits; property: "scale"; to: 1.22; duration: 90; easing.type: Theme.easeIn }
                NumberAnimation { target: digits; property: "scale"; to: 1; duration: 260; easing.type: Easing.OutQuad }
            }
        },
        Picture {
            id: flame
            anchors.centerIn: parent
            visible: wheel.isSlowingDown
            width: parent.width * 0.42
            height: width
            name: "signs/flame.png"
            SequentialAnimation on scale {
                running: flame.visible
                loops: Animation.Infinite
                NumberAnimation { to: 1.2; duration: 260; easing.type: Easing.InOutSine }
                NumberAnimation { to: 1; duration: 260; easing.type: Easing.InOutSine }
            }
        },
        Picture {
            id: token
            anchors.centerIn: parent
            visible: wheel.shownColor !== ""
            width: parent.width * 0.62
            height: width
            name: wheel.shownColor === "" ? "" : "wheel/token-" + wheel.shownColor + ".png"
            NumberAnimation on scale { running: token.visible; from: 0.2; to: 1; duration: 420; easing.type: Theme.spring }
        }
    ]

    Picture {
        anchors.fill: parent
        name: "wheel/face-hot.png"
        smooth: !wheel.node.isFast // smoothing isn't visible at full speed, and would double the cost
    }
}
