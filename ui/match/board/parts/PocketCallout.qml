import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A small banner that pops up beside a pocket and comments on a shot, such as "FOUL".
//   `node`: the C++ object of the banner, see `Callouts`.
//   `maximumWidth`: the maximum width.
Lettering {
    id: callout

    property var node
    readonly property int number: node.number

    visible: node.shown
    text: node.control("text").text
    size: Theme.title + 6
    textColor: node.look === "foul" ? "#ff5a48" : "#ffcf4a"

    onNumberChanged: pop.restart()
    Component.onCompleted: if (visible) pop.start()
    SequentialAnimation {
        id: pop
        NumberAnimation { target: callout; property: "scale"; from: 0.75; to: 1.15; duration: 200; easing.type: Easing.OutCubic }
        NumberAnimation { target: callout; property: "scale"; to: 1; duration: 200; easing.type: Easing.InOutSine }
    }
}
