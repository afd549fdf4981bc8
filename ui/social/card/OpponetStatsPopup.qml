import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup with the card of another player: name, balance and statistics. It has buttons to send a friend
// request and to block the player.
DesignSpace {
    id: popup

    readonly property var card: screen.control("card")

    PopupFrame {
        closeControl: screen.control("closeBtn")
        closesOutside: true
        panelWidth: 980

        Column {
            x: -18
            y: -30
            width: parent.width + 36
            height: implicitHeight + y // makes the panel's lower margin as small as the upper one
            spacing: 22

            PlayerHead {
                width: parent.width
                card: popup.card
            }
            PlayerPurse {
                x: 14
                width: parent.width - 2 * x
                card: popup.card
            }
            Item {
                width: parent.width
                height: records.height

                PlayerRecords {
                    id: records
                    width: parent.width
                    node: popup.card.control("records")
                    opacity: screen.control("loading").shown ? 0.35 : screen.control("missing").shown ? 0.12 : 1
                    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
                }
                Spinner {
                    anchors.centerIn: parent
                    visible: screen.control("loading").shown
                }
                UiText {
                    anchors.centerIn: parent
                    width: parent.width - 120
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WordWrap
                    control: screen.control("missing")
                    size: Theme.heading
                    bold: true
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: screen.control("ChatInfo").shown
                spacing: 14

                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 46
                    height: width
                    opacity: screen.chats ? 1 : 0.45
                    name: "signs/chat.png"
                }
                UiText {
                    height: 56
                    control: screen.control("ChatInfo")
                    color: screen.chats ? Theme.text : Theme.secondaryText
                }
            }
            Item {
                id: actions

                readonly property var addButton: screen.control("Add_Buddy_Btn")
                readonly property var blockButton: screen.control("Block_Btn")
                readonly property var relation: screen.control("relation")
                readonly property bool hasTwoParts: blockButton.shown && (addButton.shown || relation.shown)

                width: parent.width
                height: 132
                visible: addButton.shown || blockButton.shown || relation.shown

                UiText {
                    anchors.left: parent.left
                    anchors.right: actions.hasTwoParts ? blockItem.left : parent.right
                    anchors.margins: 20
                    height: parent.height
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WordWrap
                    control: actions.relation
                    visible: control.shown && !actions.addButton.shown
                    color: Theme.secondaryText
                }
                UiButton {
                    anchors.left: parent.left
                    anchors.right: actions.hasTwoParts ? blockItem.left : parent.right
                    anchors.rightMargin: actions.hasTwoParts ? 20 : 0
                    height: parent.height
                    control: actions.addButton
                    caption: screen.control("addText")
                    sign: control.interactable ? "add-friend" : "check"
                }
                UiButton {
                    id: blockItem
                    // At the end of the row, or in the middle if there is nothing else in it.
                    readonly property real endX: LayoutMirroring.enabled ? 0 : parent.width - width
                    x: actions.hasTwoParts ? endX : (parent.width - width) / 2
                    width: 300
                    height: parent.height
                    control: actions.blockButton
                    caption: screen.control("BlockedCalloutText")
                    style: Theme.secondary
                    size: Theme.body + 2
                }
            }
            PlayerNumber {
                anchors.horizontalCenter: parent.horizontalCenter
                card: popup.card
            }
        }
    }
}
