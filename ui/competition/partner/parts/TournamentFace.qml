import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card for a tournament: name, time until it begins or ends, number of players, fee, and a button to join.
// The card is paler if the player can't pay the fee.
//   `offer`: a C++ `TournamentCard`.
Card {
    id: card

    property var offer
    readonly property bool isLive: offer._cardType === "LIVE"

    height: 344
    chosen: isLive

    Picture {
        id: cup
        anchors.left: parent.left
        anchors.leftMargin: 26
        y: 24
        width: 150
        height: width
        opacity: card.offer._cardType === "LOCKED" ? 0.55 : 1
        name: "icons/cup.png"
    }
    UiText {
        id: title
        anchors.left: cup.right
        anchors.leftMargin: 24
        anchors.right: info.visible ? info.left : parent.right
        anchors.rightMargin: 24
        y: 26
        height: 76
        horizontalAlignment: Text.AlignLeft
        control: card.offer.control("title")
        size: Theme.heading + 4
        bold: true
        color: card.isLive ? Theme.gold : Theme.text
    }
    Row {
        anchors.left: title.left
        y: 108
        height: 60
        spacing: 16

        UiText {
            width: Math.min(implicitWidth, 250)
            height: parent.height
            control: card.offer.control("_timeFormat")
            size: Theme.small + 2
            color: Theme.secondaryText
        }
        LiveNote {
            anchors.verticalCenter: parent.verticalCenter
            control: card.offer.control("_timeText")
            live: card.offer.control("_liveText")
            sign: "clock"
        }
    }
    IconButton {
        id: info
        anchors.right: parent.right
        anchors.rightMargin: 24
        y: 24
        width: 104
        sign: "info"
        control: card.offer.control("_infoObj")
    }
    Rectangle {
        x: 30
        y: 192
        width: parent.width - 60
        height: 2
        color: Theme.secondaryText
        opacity: 0.25
    }
    Column {
        anchors.left: parent.left
        anchors.leftMargin: 36
        y: 200
        width: 300

        UiText {
            width: parent.width
            height: 54
            control: card.offer.control("feeText")
            size: Theme.small
            color: Theme.secondaryText
        }
        PartnerAmount {
            anchors.left: parent.left
            control: card.offer.control("_betAmount")
            size: Theme.heading
            maximumWidth: 220
        }
    }
    Row {
        x: card.LayoutMirroring.enabled ? parent.width - 350 - width : 350
        y: 252
        visible: card.offer.control("players").shown
        spacing: 12

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 48
            height: width
            name: "signs/friends.png"
        }
        UiText {
            width: Math.min(implicitWidth, 120)
            height: 64
            control: card.offer.control("players")
            size: Theme.body + 2
        }
    }
    UiButton {
        id: join
        anchors.right: parent.right
        anchors.rightMargin: 28
        y: 202
        width: 330
        height: 122
        style: card.isLive ? Theme.positive : Theme.secondary
        control: card.offer.control("_joinBtn")
        caption: card.offer.control("joinText")

        Spinner {
            anchors.centerIn: parent
            width: 90
            visible: card.offer.control("_joinBtnLoading").shown
        }
    }
}
