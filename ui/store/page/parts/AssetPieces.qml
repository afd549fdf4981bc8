import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What can't be bought: where it is found, and how much of it the player has.
//   offer: an AssetOffer's state    size: of its text
Item {
    id: pieces

    property var offer
    property int size: Theme.small - 2
    readonly property var count: offer.control("pieces")

    UiText {
        x: -10 // to the frame: some languages need it
        width: parent.width + 20
        height: pieces.count.shown ? parent.height - 34 : parent.height
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        lineHeight: 0.85
        control: pieces.offer.control("txtLocked")
        size: pieces.size
        color: Theme.quiet
    }
    PieceBar {
        anchors.bottom: parent.bottom
        width: parent.width
        offer: pieces.offer
    }
}
