import QtQuick
import "controls"

DesignSpace {
    id: space

    // It rises to between the players and the board of a match.
    Toast {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height / 2 - 640
        height: 118
        text: screen.control("text").text
        opacity: screen.leaving ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 400 } }
        transform: Translate {
            NumberAnimation on y { from: 90; to: 0; duration: Theme.calm; easing.type: Theme.easeIn }
        }
    }
}
