import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// How many pieces of an asset the player has, of those that it takes.
//   offer: an AssetOffer's state
FillBar {
    id: bar

    property var offer
    readonly property var count: offer.control("pieces")

    visible: count.shown
    height: 34
    value: offer.collected

    UiText {
        anchors.fill: parent
        horizontalAlignment: Text.AlignHCenter
        control: bar.count
        size: 24
        strong: true
    }
}
