import QtQuick
import "qrc:/ui"

// A picture of play in a frame like the board's, with room for a text along its lower edge.
//   name: a file of assets/art    shade: how dark it is there    decoded: how wide it is read
//   upper: where it is too high, its foot is cut off, not both ends
Item {
    id: photo

    default property alias content: front.data
    property string name
    property real shade: 0.85
    property real decoded: 1240
    property bool upper: false

    Image {
        anchors.fill: parent
        anchors.margins: 11
        source: Theme.art(photo.name)
        sourceSize.width: Theme.sharp(photo.decoded)
        fillMode: Image.PreserveAspectCrop
        verticalAlignment: photo.upper ? Image.AlignTop : Image.AlignVCenter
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
