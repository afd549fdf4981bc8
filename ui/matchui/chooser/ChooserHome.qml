import QtQuick
import "qrc:/ui/controls"

// Behind the choice of a match on the first screen: the board in the evening, and the game's name.
DesignSpace {
    id: space

    Backdrop {}
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 46
        width: 820
        height: width * 330 / 1400
        name: "chooser/name.png"
    }
}
