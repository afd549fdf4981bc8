import QtQuick
import ".."

// A picture of assets/art by its name, decoded at the size at which it is seen. Animate its `scale`, never its
// size: each new size is read from the file again.
//   name: "discs/white.png"    control: a Picture's state
Image {
    property var control: null
    property string name: control ? control.source : ""

    visible: control ? control.shown : true
    source: name === "" ? "" : Theme.art(name)
    sourceSize: width > 0 && height > 0 ? Theme.sharp(width, height) : undefined
    fillMode: Image.PreserveAspectFit
}
