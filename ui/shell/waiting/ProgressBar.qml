import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Over everything while the game is busy. A short wait shows nothing but the veil.
DesignSpace {
    id: space

    Rectangle {
        anchors.fill: parent
        color: Theme.veil
        visible: !screen.isStartScene
        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.swift; running: space.visible }
    }
    MultiPointTouchArea { anchors.fill: parent }
    Item {
        id: wheel
        anchors.horizontalCenter: parent.horizontalCenter
        y: screen.isStartScene ? parent.height - 350 - height / 2 : (parent.height - height) / 2
        width: 220
        height: width

        Rectangle { // keeps what lies beneath out of the picture
            anchors.fill: parent
            anchors.margins: -18
            radius: width / 2
            color: "#c0060b1a"
        }
        Spinner { anchors.fill: parent }
        TokenFace {
            anchors.centerIn: parent
            diameter: 112
            kind: "queen"
            shadow: false
            // The queen breathes: a wait, not a halt.
            SequentialAnimation on scale {
                running: wheel.visible
                loops: Animation.Infinite
                NumberAnimation { to: 1.12; duration: 600; easing.type: Easing.InOutSine }
                NumberAnimation { to: 0.94; duration: 600; easing.type: Easing.InOutSine }
            }
        }
        SequentialAnimation on opacity {
            running: space.visible
            NumberAnimation { to: 0; duration: 0 }
            PauseAnimation { duration: 180 }
            NumberAnimation { to: 1; duration: Theme.swift }
        }
    }
}
