import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// The face of a reward card from a chest.
//   `card`: a C++ `ChestCard`.
//   `countsNewPieces`: true if the progress bar includes the item's pieces from this chest.
//   `isSmall`: hides details that would be unreadable on a small card.
Item {
    id: face

    property var card
    property bool countsNewPieces: true
    property bool isSmall: false
    readonly property bool isAsset: card.icon === ""

    width: 600
    height: 838

    Picture {
        width: parent.width
        height: parent.height
        name: "store/" + (face.isAsset ? ({ STANDARD: "standard", RARE: "rare" })[face.card.category] || "epic" : "standard") + ".png"
    }
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 40
        width: 520
        height: width
        name: "ui/glow-gold.png"
    }
    Loader {
        anchors.horizontalCenter: parent.horizontalCenter
        y: !face.isSmall && face.card.control("rarity").shown ? 56 : 80
        active: face.isAsset
        sourceComponent: AssetLook { width: 400; offer: face.card }
    }
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 130
        width: 330
        height: width
        name: face.card.icon
    }
    UiText {
        x: 50
        y: 452
        width: parent.width - 100
        height: 46
        horizontalAlignment: Text.AlignHCenter
        visible: !face.isSmall && face.card.control("rarity").shown
        text: face.card.control("rarity").text
        size: Theme.body
        bold: true
        color: Theme.gold
    }
    UiText {
        x: 44
        y: 520
        width: parent.width - 88
        height: 64
        horizontalAlignment: Text.AlignHCenter
        control: face.card.control("Name")
        size: Theme.heading
        bold: true
    }
    Lettering {
        anchors.horizontalCenter: parent.horizontalCenter
        y: face.isAsset && !face.isSmall ? 580 : 600
        text: face.card.control("assetPieces").text
        size: face.isAsset && !face.isSmall ? 84 : 120
        maximumWidth: 500
    }
    Item {
        x: 60
        y: 706
        width: parent.width - 120
        height: 84
        visible: !face.isSmall && !face.card.complete && face.card.control("standing").shown

        FillBar {
            width: parent.width
            height: 30
            value: face.countsNewPieces ? face.card.now : face.card.before
            Behavior on value { NumberAnimation { duration: Theme.longDuration; easing.type: Easing.OutQuad } }
        }
        UiText {
            y: 34
            width: parent.width
            height: 48
            horizontalAlignment: Text.AlignHCenter
            text: face.card.control("standing").text
            size: Theme.small + 4
        }
    }
    Loader { // a ribbon for an asset whose last piece was in this chest
        x: (parent.width - width) / 2
        y: 704
        active: face.card.complete && !face.isSmall
        scale: 0.6
        transformOrigin: Item.Top
        sourceComponent: Ribbon {
            tint: "gold"
            caption: face.card.control("standing")
        }
    }
    Picture {
        x: parent.width - width * 0.7
        y: -height * 0.25
        visible: face.card.complete && face.isSmall
        width: 190
        height: width
        name: "icons/star-gold.png"
    }
}
