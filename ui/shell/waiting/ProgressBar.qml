import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Covers all screens while the player has to wait for the app. During a short wait, the screens are only
// dimmed.
DesignSpace {
    id: space

    Rectangle {
        anchors.fill: parent
        color: Theme.screenDimming
        visible: !screen.isStartScene
        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.mediumDuration; running: space.visible }
    }
    MultiPointTouchArea { anchors.fill: parent }
    Item {
        id: wheel
        anchors.horizontalCenter: parent.horizontalCenter
        y: screen.isStartScene ? parent.height - 350 - height / 2 : (parent.height - height) / 2
        width: 220
        height: width

        Rectangle { // dark background, so that the spinner is visible above any screen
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
            // The queen grows and shrinks slowly, to show that the app hasn't frozen.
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
            NumberAnimation { to: 1; duration: Theme.mediumDuration }
        }
    }
}
