import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The amount of a reward, with a coin or gem icon.
//   `step`: the C++ object of the reward's step.
//   `rowHeight`: the height of the row.
//   `size`, `color`: font size and colour.
Row {
    id: sum

    property var step
    property real rowHeight
    property alias size: amount.size
    property alias color: amount.color

    height: rowHeight
    spacing: rowHeight * 0.14

    Picture {
        anchors.verticalCenter: parent.verticalCenter
        width: sum.rowHeight * 0.8
        height: width
        name: sum.step.isGems ? "icons/gem.png" : "icons/coin.png"
    }
    UiText {
        id: amount
        height: sum.rowHeight
        control: sum.step.control("amount")
        bold: true
    }
}
