import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup that compares two accounts of the player side by side. The player chooses the account to continue
// with.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        emblem: "person"
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: Theme.gap

            UiText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                control: screen.control("message")
                bottomPadding: 12
            }
            Row {
                spacing: Theme.gap

                Repeater {
                    model: ["ownAccount", "otherAccount"]
                    AccountCard {
                        required property string modelData
                        width: 440
                        account: screen.control(modelData)
                        popup: screen
                    }
                }
            }
            Item { // keeps its height when the warning is hidden, so that the button below doesn't move
                width: parent.width
                height: 100

                UiText {
                    anchors.fill: parent
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WordWrap
                    control: screen.control("warningText")
                    size: Theme.small + 4
                    bold: true
                    color: Qt.lighter(Theme.red, 1.3)
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                control: screen.control("ContinueBtn")
                caption: screen.control("ContinueText")
            }
        }
    }
}
