import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a deal (special offer): a picture, the rewards, and a button to get them. Only the deal that is
// available now is highlighted.
//   `deal`: a C++ `LockedDealCard`.
//   `brought()`: signal that the player has got the rewards.
Card {
    id: card

    property var deal
    property string picture
    readonly property bool locked: deal.state === "Locked"
    readonly property bool open: deal.state === "Open"
    readonly property bool claimed: deal.state === "Claimed"
    readonly property bool granted: deal.granted
    signal brought()

    onGrantedChanged: if (granted) {
        sparks.start()
        brought()
    }

    height: 272
    chosen: open

    Item {
        anchors.fill: parent
        opacity: card.open ? 1 : card.locked ? 0.75 : 0.5
        Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }

        Photo {
            id: photo
            anchors.left: parent.left
            anchors.leftMargin: 22
            y: 22
            width: 228
            height: parent.height - 44
            name: card.picture
            decodedWidth: 500
            shadeOpacity: 0

            Rectangle {
                anchors.fill: parent
                anchors.margins: 11
                color: Theme.night
                opacity: card.open ? 0 : 0.6
                Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
            }
        }
        Column {
            anchors.left: photo.right
            anchors.leftMargin: 26
            anchors.right: button.left
            anchors.rightMargin: 16
            anchors.verticalCenter: parent.verticalCenter
            spacing: 4

            Repeater {
                model: [["coins", "icons/coin.png"], ["gems", "icons/gem.png"], ["booster", "icons/bolt-blue.png"]]
                Row {
                    id: line
                    required property var modelData
                    readonly property var amount: card.deal.control(modelData[0])
                    visible: amount.shown
                    spacing: 14

                    Picture {
                        width: 64
                        height: width
                        name: line.modelData[1]
                    }
                    UiText {
                        width: line.parent.width - 78
                        height: 64
                        // Left-aligned, so that the number is beside its icon, also in right-to-left
                        // languages.
                        horizontalAlignment: Text.AlignLeft
                        control: line.amount
                        size: Theme.heading
                        bold: true
                    }
                }
            }
        }
        UiButton {
            id: button
            anchors.right: parent.right
            anchors.rightMargin: 30
            anchors.verticalCenter: parent.verticalCenter
            width: 290
            height: 140
            style: Theme.positive
            sign: card.deal.videos > 0 ? "video" : ""
            caption: card.deal.control("price")
            control: card.deal.control("dealBtn")

            Spinner {
                anchors.centerIn: parent
                visible: card.deal.control("loading").shown
            }
        }
    }
    Picture { // a lock, or a check mark if the player already has this deal
        anchors.left: parent.left
        anchors.leftMargin: 22 + (228 - width) / 2
        anchors.verticalCenter: parent.verticalCenter
        visible: !card.open
        width: 124
        height: width
        name: card.claimed ? "ui/round-green.png" : "ui/round-blue.png"

        Picture {
            anchors.centerIn: parent
            width: 66
            height: width
            name: card.claimed ? "signs/check.png" : "signs/lock.png"
        }
    }
    Rectangle { // the discount
        visible: card.deal.control("discount").shown
        anchors.right: parent.right
        anchors.rightMargin: 30
        y: -14
        width: less.implicitWidth + 36
        height: 52
        radius: height / 2
        color: Theme.red

        UiText {
            id: less
            anchors.centerIn: parent
            height: parent.height
            control: card.deal.control("discount")
            size: Theme.small
            bold: true
        }
    }
    Glint {
        visible: card.open
        pause: 2400
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: 420
    }
}
