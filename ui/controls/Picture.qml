import QtQuick
import ".."

// A picture of assets/art by its name. Give it a width and a height: it is decoded as wide as it is seen. Animate
// its `scale`, never its size, since each new width is read from the file again.
//   name: "discs/white.png"    control: a Picture's state
Image {
    property var control: null
    property string name: control ? control.source : ""

    visible: control ? control.shown : true
    source: name === "" || width <= 0 ? "" : Theme.art(name)
    sourceSize.width: Theme.sharp(width)
    fillMode: Image.PreserveAspectFit
}
