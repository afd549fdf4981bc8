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
    sourceHeight: 44

    NinePatch {
        id: fill
        anchors.left: parent.left
        visible: bar.value > 0
        width: parent.height + (parent.width - parent.height) * bar.value
        height: parent.height
        name: "fill-gold"
        slice: 22
        sourceHeight: 44
        Behavior on width { NumberAnimation { duration: 900; easing.type: Easing.OutCubic } }
    }
    UiText {
        // True if the whole text is on the golden part. If only a part of it is, an outline keeps it readable.
        readonly property bool isOnGold: fill.width > width

        anchors.fill: parent
        anchors.rightMargin: 24
        horizontalAlignment: Text.AlignRight
        control: bar.goal
        size: Theme.small + 4
        bold: true
        color: isOnGold ? Theme.textOnGold : Theme.text
        style: isOnGold ? Text.Raised : Text.Outline
        styleColor: isOnGold ? "#60fff4d0" : "#c0000000"
    }
}
