import QtQuick
import "qrc:/ui"

// An image in a wooden frame, with a dark area for text at its lower edge.
//   `name`: the name of a file in assets/art.
//   `shadeOpacity`: the opacity of the dark area.
//   `decodedWidth`: the width at which the image is decoded.
//   `keepsTop`: keeps the upper end of an image that is too high. Otherwise, both ends are cropped.
Item {
    id: photo

    default property alias content: front.data
    property string name
    property real shadeOpacity: 0.85
    property real decodedWidth: 1240
    property bool keepsTop: false

    Image {
        anchors.fill: parent
        anchors.margins: 11
        source: Theme.imageUrl(photo.name)
        sourceSize.width: Theme.devicePixels(photo.decodedWidth)
        fillMode: Image.PreserveAspectCrop
        verticalAlignment: photo.keepsTop ? Image.AlignTop : Image.AlignVCenter
    }
    Rectangle {
        visible: photo.shadeOpacity > 0
        opacity: photo.shadeOpacity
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
