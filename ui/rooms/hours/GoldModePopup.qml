import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup for the gold room, which has matches with high bets at certain hours. It shows the prize, the time
// that the room is still open, and the button to play. If the player can't pay the entry fee yet, a bar shows
// how much they have.
DesignSpace {
    id: popup

    readonly property var lock: screen.control("lockText")

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"

        Column {
            width: parent.width
            spacing: 30

            Photo {
                width: parent.width
                height: 520
                name: "home/gold.jpg"

                LiveNote {
                    anchors.right: parent.right
                    anchors.top: parent.top
                    anchors.margins: 30
                    control: screen.control("timerText")
                    live: screen.control("LiveImage")
                    blinksDark: true
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                    anchors.bottomMargin: 84
                    spacing: 16
                    Picture {
                        width: 130
                        height: width
                        name: "icons/cup.png"
                    }
                    UiText {
                        height: 130
                        control: screen.control("goldWinText")
                        size: 130
                        bold: true
                        color: Theme.gold
                        style: Text.Raised
                        styleColor: "#e0000000"
                    }
                }
                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                    anchors.bottomMargin: 30
                    width: parent.width - 80
                    height: 56
                    horizontalAlignment: Text.AlignHCenter
                    control: screen.control("goldBetText")
                }
                Glint { pause: 3000 }
            }
            UiText {
                width: parent.width
                control: screen.control("message")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
            }
            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 640
                height: 64
                visible: popup.lock.shown

                NinePatch {
                    anchors.fill: parent
                    name: "track"
                    slice: 21
                    sourceHeight: 44
                }
                NinePatch {
                    anchors.left: parent.left
                    visible: screen.saved > 0
                    width: height + (parent.width - height) * screen.saved
                    height: parent.height
                    name: "fill-green"
                    slice: 22
                    sourceHeight: 44
                }
                UiText {
                    anchors.fill: parent
                    horizontalAlignment: Text.AlignHCenter
                    text: popup.lock.text
                    bold: true
                    style: Text.Raised
                    styleColor: "#a0000000"
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 520
                control: screen.control("PlayBtn")
                chargesFee: true
                caption: screen.control("PlayText")
            }
        }
    }
}
