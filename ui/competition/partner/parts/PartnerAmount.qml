import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// An amount of coins in the player's wallet at the tournament partner. These coins have their own icon,
// because they aren't the coins of this game.
//   `control`: a C++ `Text`.
//   `maximumWidth`: the maximum width of the number.
Row {
    id: amount

    property var control
    property int size: Theme.body
    property real maximumWidth: 260

    spacing: size * 0.3

    Picture {
        anchors.verticalCenter: parent.verticalCenter
        width: Math.round(amount.size * 1.4)
        height: width
        name: "icons/coin-silver.png"
    }
    UiText {
        width: Math.min(implicitWidth, amount.maximumWidth)
        height: Math.round(amount.size * 1.6)
        control: amount.control
        size: amount.size
        bold: true
    }
}
