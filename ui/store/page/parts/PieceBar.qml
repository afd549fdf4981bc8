import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A progress bar for the pieces of a store item. It shows how many pieces the player has, and how many are
// needed.
//   `offer`: a C++ `AssetOffer`.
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
        bold: true
    }
}
