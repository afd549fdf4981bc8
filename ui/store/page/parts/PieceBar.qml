import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How many pieces of an asset the player has, of those that it takes.
//   offer: an AssetOffer's state
Rectangle {
    id: bar

    property var offer
    readonly property var count: offer.control("pieces")

    visible: count.shown
    height: 34
    radius: 17
    color: "#a0040a1c"

    Rectangle {
        visible: bar.offer.collected > 0
        x: 3
        y: 3
        width: Math.max(height, (parent.width - 6) * bar.offer.collected)
        height: parent.height - 6
        radius: height / 2
        color: Theme.green
    }
    UiText {
        anchors.fill: parent
        horizontalAlignment: Text.AlignHCenter
        control: bar.count
        size: 24
        strong: true
    }
}
