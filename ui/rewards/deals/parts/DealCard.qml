import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a deal (special offer): a picture, the rewards, and a button to get them. Only the deal that is
// available now is highlighted.
//   `deal`: a C++ `LockedDealCard`.
//   `rewarded()`: signal that the player has got the rewards.
Card {
    id: card

    property var deal
    property string picture
    readonly property bool isLocked: deal.state === "Locked"
    readonly property bool isOpen: deal.state === "Open"
    readonly property bool isClaimed: deal.state === "Claimed"
    readonly property bool granted: deal.granted
    signal rewarded()

    onGrantedChanged: if (granted) {
        sparks.start()
        rewarded()
    }

    height: 272
    chosen: isOpen

    Item {
        anchors.fill: parent
        opacity: card.isOpen ? 1 : card.isLocked ? 0.75 : 0.5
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
                opacity: card.isOpen ? 0 : 0.6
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
        visible: !card.isOpen
        width: 124
        height: width
        name: card.isClaimed ? "ui/round-green.png" : "ui/round-blue.png"

        Picture {
            anchors.centerIn: parent
            width: 66
            height: width
            name: card.isClaimed ? "signs/check.png" : "signs/lock.png"
        }
    }
    Rectangle { // the discount
        visible: card.deal.control("discount").shown
        anchors.right: parent.right
        anchors.rightMargin: 30
        y: -14
        width: discount.implicitWidth + 36
        height: 52
        radius: height / 2
        color: Theme.red

        UiText {
            id: discount
            anchors.centerIn: parent
            height: parent.height
            control: card.deal.control("discount")
            size: Theme.small
            bold: true
        }
    }
    Glint {
        visible: card.isOpen
        pause: 2400
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: 420
    }
}
