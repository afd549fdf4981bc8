import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A picture of play in a frame like the board's, with room for a text along its lower edge.
//   name: a file of assets/art/chooser    shade: how dark it is there
Item {
    id: photo

    default property alias content: front.data
    property string name
    property real shade: 0.85

    Image {
        anchors.fill: parent
        anchors.margins: 11
        source: Theme.art("chooser/" + photo.name + ".jpg")
        sourceSize.width: Theme.sharp(1240)
        fillMode: Image.PreserveAspectCrop
    }
    Rectangle {
        visible: photo.shade > 0
        opacity: photo.shade
        anchors.fill: parent
        anchors.margins: 11
        gradient: Gradient {
            GradientStop { position: 0.45; color: "#00060b1a" }
            GradientStop { position: 1; color: "#060b1a" }
        }
    }
    Item {
        id: front
        anchors.fill: parent
    }
    NinePatch {
        anchors.fill: parent
        name: "picture"
        slice: 70
        margin: 20
    }
}
