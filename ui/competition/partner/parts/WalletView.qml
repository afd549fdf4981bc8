import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's wallet at the tournament partner, with a history of the coins that the player has won.
//   `node`: a C++ `KestroWalletUI`.
Item {
    id: view

    property var node

    visible: node.shown

    Card {
        id: transferCard
        width: parent.width
        height: 170

        IconButton {
            id: info
            anchors.left: parent.left
            anchors.leftMargin: 28
            anchors.verticalCenter: parent.verticalCenter
            width: 108
            sign: "info"
            control: view.node.control("infoBtn")
        }
        UiText {
            anchors.left: info.right
            anchors.leftMargin: 20
            anchors.right: parent.right
            anchors.rightMargin: 428
            height: parent.height
            wrapMode: Text.WordWrap
            control: view.node.control("_thresholdText")
            size: Theme.body + 2
        }
        Repeater {
            model: [{ button: "_transferBtn", text: "transferText", style: Theme.positive },
                    { button: "_addBtn", text: "addText", style: Theme.primary }]
            UiButton {
                required property var modelData
                anchors.right: parent.right
                anchors.rightMargin: 28
                anchors.verticalCenter: parent.verticalCenter
                width: 380
                height: 122
                size: Theme.body + 4
                style: modelData.style
                control: view.node.control(modelData.button)
                caption: view.node.control(modelData.text)
            }
        }
    }
    Item {
        anchors.top: transferCard.bottom
        anchors.topMargin: 24
        anchors.bottom: parent.bottom
        width: parent.width

        Scroller {
            anchors.fill: parent

            Column {
                width: parent.width
                spacing: 14

                Repeater {
                    model: view.node.control("history").rows
                    Card {
                        id: row
                        required property var node
                        width: parent.width
                        height: 136

                        UiText {
                            id: title
                            anchors.left: parent.left
                            anchors.leftMargin: 36
                            anchors.right: amountWon.left
                            anchors.rightMargin: 20
                            y: 16
                            height: 56
                            horizontalAlignment: Text.AlignLeft
                            control: row.node.control("_headingText")
                            size: Theme.body + 2
                            bold: true
                        }
                        UiText {
                            anchors.left: title.left
                            y: 72
                            width: title.width * 0.44
                            height: 52
                            horizontalAlignment: Text.AlignLeft
                            control: row.node.control("_resultText")
                            size: Theme.small
                            color: Theme.secondaryText
                        }
                        UiText {
                            anchors.right: title.right
                            y: 72
                            width: title.width * 0.54
                            height: 52
                            horizontalAlignment: Text.AlignRight
                            control: row.node.control("_occuredAtText")
                            size: Theme.small
                            color: Theme.secondaryText
                        }
                        PartnerAmount {
                            id: amountWon
                            anchors.right: parent.right
                            anchors.rightMargin: 32
                            anchors.verticalCenter: parent.verticalCenter
                            control: row.node.control("_amountWonText")
                            size: Theme.heading
                            maximumWidth: 240
                        }
                    }
                }
            }
        }
        NoteView {
            anchors.fill: parent
            node: view.node.control("note")
        }
    }
}
