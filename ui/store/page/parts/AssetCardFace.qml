import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of an item in the store. The card's material shows how rare the item is.
//   `card`: a C++ `AssetCard`.
Item {
    id: face

    property var card
    readonly property var offer: card.control("offer")

    width: 332
    height: 464
    visible: card.shown

    Picture {
        id: plate
        width: parent.width
        height: parent.height
        asynchronous: true
        name: "store/" + (face.offer.inUse ? "worn" : ({ STANDARD: "standard", RARE: "rare" })[face.offer.category] || "epic") + ".png"
    }
    Item {
        id: press
        readonly property var control: face.card.control("card")
        x: 22
        y: 30
        width: parent.width - 44
        height: 300

        AssetLook {
            id: look
            anchors.horizontalCenter: parent.horizontalCenter
            y: 10
            width: 240
            offer: face.offer
        }
        Picture {
            anchors { right: look.right; bottom: look.bottom }
            visible: face.offer.locked
            width: 76
            height: width
            name: "signs/lock.png"
        }
        Touch {
            shrinks: look
            control: press.control
        }
    }
    UiText {
        x: 24
        y: 290
        width: parent.width - 48
        height: 48
        horizontalAlignment: Text.AlignHCenter
        control: face.offer.control("txtName")
        size: Theme.small + 4
        bold: true
    }
    AssetButton {
        x: 24; y: 346; width: 284; height: 92
        control: face.offer.control("purchase")
        caption: face.offer.control("price")
        icon: face.offer.inGems ? "icons/gem.png" : "icons/coin.png"
    }
    AssetButton {
        x: 24; y: 346; width: 284; height: 92
        control: face.offer.control("adsWatchBtn")
        caption: face.offer.control("totalAds")
        face: "blue"
        icon: "signs/video.png"
    }
    AssetButton {
        x: 24; y: 346; width: 284; height: 92
        control: face.offer.control("iapBtn")
        caption: face.offer.control("iapAmountTxt")
    }
    AssetButton {
        x: 24; y: 346; width: 284; height: 92
        control: face.offer.control("use")
        caption: face.offer.control("useText")
        face: "green"
    }
    Loader {
        x: 24
        y: 332
        width: 284
        height: 114
        active: face.offer.control("txtLocked").shown
        sourceComponent: AssetPieces { offer: face.offer }
    }
    Picture { // a check mark if the player uses this asset
        anchors.horizontalCenter: parent.horizontalCenter
        y: 350
        visible: face.offer.inUse
        width: 76
        height: width
        name: "signs/check.png"
    }
    Loader {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 100
        active: face.offer.control("adLoading").shown
        sourceComponent: Spinner {}
    }
    Loader {
        anchors.fill: parent
        active: face.card.isNew || face.offer.fresh
        sourceComponent: AssetHighlight { hasSparks: face.offer.fresh }
    }
}
