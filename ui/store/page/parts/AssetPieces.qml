import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A text on the card of a locked store item: where to find pieces of the item, and how many pieces the player
// has.
//   `offer`: a C++ `AssetOffer`.
//   `size`: the font size.
Item {
    id: pieces

    property var offer
    property int size: Theme.small - 2
    readonly property var count: offer.control("pieces")

    UiText {
        x: -10 // extends to the card's frame, because some languages need the space
        width: parent.width + 20
        height: pieces.count.shown ? parent.height - 34 : parent.height
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        lineHeight: 0.85
        control: pieces.offer.control("txtLocked")
        size: pieces.size
        color: Theme.secondaryText
    }
    PieceBar {
        anchors.bottom: parent.bottom
        width: parent.width
        offer: pieces.offer
    }
}
