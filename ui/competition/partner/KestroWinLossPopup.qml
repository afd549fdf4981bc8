import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"
import "parts"

// Popup with the player's result in a finished tournament.
DesignSpace {
    id: view

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        panelWidth: 1020
        panelHeight: 1340

        Item {
            anchors.fill: parent

            UiText {
                id: rank
                width: parent.width
                height: 120
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("_rankText")
                size: screen.isRanked ? Theme.title + 12 : Theme.heading
                bold: true
                color: screen.isRanked ? Theme.gold : Theme.text
            }
            UiText {
                id: pool
                anchors.top: rank.bottom
                width: parent.width
                height: 60
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("_pricePoolingText")
                size: Theme.body + 2
                color: Theme.secondaryText
            }
            PartnerAmount {
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.top: pool.bottom
                anchors.topMargin: 8
                visible: control.shown
                control: screen.control("reward")
                size: Theme.title
                maximumWidth: 500
            }
            RankView {
                id: podium
                anchors.top: pool.bottom
                anchors.topMargin: 60
                width: parent.width
                height: 640
                visible: screen.control("leaders").shown
                node: screen.control("leaders")
                icons: ["icons/star-gold.png", "icons/coin-silver.png"]
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.top: podium.bottom
                anchors.topMargin: 36
                width: 560
                control: screen.control("viewBtn")
                caption: screen.control("viewText")
            }
            NoteView {
                anchors.fill: parent
                node: screen.control("note")
            }
        }
    }
}
