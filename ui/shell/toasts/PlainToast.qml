import QtQuick
import "qrc:/ui/controls"

DesignSpace {
    // During a match, the message is between the players' panels and the board.
    Toast {
        id: toast
        anchors.horizontalCenter: parent.horizontalCenter
        y: 320 + (parent.height - 1920) * 0.82
        height: 118
        text: screen.control("text").text
        opacity: screen.leaving ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 400 } }
        transform: Translate { id: rise }
    }
    SequentialAnimation {
        running: true
        PropertyAction { target: toast; property: "scale"; value: 0 }
        PauseAnimation { duration: 200 }
        ParallelAnimation {
            NumberAnimation { target: toast; property: "scale"; to: 1; duration: 800; easing.type: Easing.OutSine }
            NumberAnimation { target: rise; property: "y"; from: 240; to: 0; duration: 1900; easing.type: Easing.OutCirc }
        }
    }
}
