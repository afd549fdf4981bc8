import QtQuick
import "controls"

DesignSpace {
    id: space

    // It rises to below where a match keeps its sliders.
    Toast {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - height - 84
        text: screen.control("text").text
        opacity: screen.leaving ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 400 } }
        transform: Translate {
            NumberAnimation on y { from: 90; to: 0; duration: Theme.calm; easing.type: Theme.easeIn }
        }
    }
}
