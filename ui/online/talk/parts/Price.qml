import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A small label with the price of an item.
//   `control`: a C++ `Text`.
//   `inGems`: true for a price in gems, false for coins.
Rectangle {
    id: price

    property var control
    property bool inGems: false

    width: content.width + 28
    height: 46
    radius: height / 2
    color: Theme.deep
    border.color: Theme.border
    border.width: 2

    Row {
        id: content
        anchors.centerIn: parent
        spacing: 6

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 34
            height: width
            name: price.inGems ? "icons/gem.png" : "icons/coin.png"
        }
        UiText {
            anchors.verticalCenter: parent.verticalCenter
            control: price.control
            size: Theme.small
            bold: true
        }
    }
}
