import QtQuick
import "qrc:/ui"

// A picture of assets/art by its name. Give it a width and a height: it is decoded as wide as it is seen. Animate
// its `scale`, never its size, since each new width is read from the file again.
//   name: "discs/white.png"    control: a Picture's state
Image {
    property var control: null
    property string name: control ? control.source : ""

    readonly property int wide: name !== "" && width > 0 ? Theme.sharp(width) : 0
    property bool measured: false

    // In this order, or each file would be read twice.
    onWideChanged: {
        if (wide > 0) sourceSize = Qt.size(wide, 0)
        measured = wide > 0
    }
    source: measured ? Theme.art(name) : ""
    visible: control ? control.shown : true
    fillMode: Image.PreserveAspectFit
}
