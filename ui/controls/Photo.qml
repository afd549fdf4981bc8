import QtQuick
import "qrc:/ui"

// An image in a wooden frame, with a dark area for text at its lower edge.
//   `name`: the name of a file in assets/art.
//   `shade`: the opacity of the dark area.
//   `decoded`: the width at which the image is decoded.
//   `upper`: keeps the upper end of an image that is too high. Otherwise, both ends are cropped.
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
