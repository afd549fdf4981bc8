import QtQuick
import "qrc:/ui"

// An image from assets/art. Set its width and height: it is decoded at the size at which it is drawn. To
// animate the size, change `scale`, not `width`. Each new width would load the file again.
//   `name`: the file name, such as "discs/white.png".
//   `control`: a C++ `Picture`.
Image {
    property var control: null
    property string name: control ? control.source : ""

    readonly property int pixelWidth: name !== "" && width > 0 ? Theme.devicePixels(width) : 0
    property bool hasSize: false

    // Sets `sourceSize` before `source`. Otherwise each file would be loaded twice.
    onPixelWidthChanged: {
        if (pixelWidth > 0) sourceSize = Qt.size(pixelWidth, 0)
        hasSize = pixelWidth > 0
    }
    source: hasSize ? Theme.imageUrl(name) : ""
    visible: control ? control.shown : true
    fillMode: Image.PreserveAspectFit
}
