import QtQuick
import "controls"

// Behind the choice of a match on the first screen: the board in the evening, and the game's name.
DesignSpace {
    id: space

    Image {
        anchors.fill: parent
        source: Theme.art("back/night.jpg")
        fillMode: Image.PreserveAspectCrop
    }
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 46
        width: 820
        height: width * 330 / 1400
        name: "chooser/name.png"
    }
}
