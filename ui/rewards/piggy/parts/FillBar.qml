import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A progress bar with a text.
//   `value`: 0 to 1.
//   `goal`: a C++ `Text` that says how to fill the bar.
NinePatch {
    id: bar

    property real value: 0
    property var goal

    height: 64
    name: "track"
    slice: 21
    tall: 44

    NinePatch {
        anchors.left: parent.left
        visible: bar.value > 0
        width: parent.height + (parent.width - parent.height) * bar.value
        height: parent.height
        name: "fill-gold"
        slice: 22
        tall: 44
        Behavior on width { NumberAnimation { duration: 900; easing.type: Easing.OutCubic } }
    }
    UiText {
        anchors.fill: parent
        anchors.rightMargin: 24
        horizontalAlignment: Text.AlignRight
        control: bar.goal
        size: Theme.small + 4
        strong: true
        style: Text.Outline // readable on the filled and on the empty part
        styleColor: "#c0000000"
    }
}
