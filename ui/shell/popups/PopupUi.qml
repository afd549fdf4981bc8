import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup for a message, or for a question with two answers. Other popups with the same controls use this file,
// too.
DesignSpace {
    id: popup

    property var yesStyle: Theme.primary
    property var noStyle: Theme.secondary
    property string emblem: noButton.shown ? "help" : "info"
    property real distanceFromBottom: -1

    readonly property var noButton: screen.control("NoBtn")
    readonly property var secondMessage: screen.control("message2")

    PopupFrame {
        titleControl: screen.control("TitleText")
        closeControl: screen.control("closeBtn")
        closable: closeControl.shown
        emblem: popup.emblem
        distanceFromBottom: popup.distanceFromBottom

        Column {
            width: parent.width
            spacing: 36

            Column {
                width: parent.width
                spacing: 28
                Repeater {
                    model: [screen.control("message"), secondMessage]
                    UiText {
                        width: parent.width
                        control: modelData
                        // A message with two paragraphs is left-aligned. A single paragraph is centred.
                        horizontalAlignment: secondMessage.shown ? Text.AlignLeft : Text.AlignHCenter
                        wrapMode: Text.WordWrap
                        fontSizeMode: Text.FixedSize
                        size: Theme.body + 4
                        lineHeight: 1.1
                    }
                }
            }
            Column {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 16
                visible: children.length > 1
                Repeater {
                    model: screen.control("slots").rows
                    Card {
                        width: 640
                        height: 96
                        UiText {
                            anchors.fill: parent
                            anchors.margins: 12
                            horizontalAlignment: Text.AlignHCenter
                            control: node.control("time")
                            bold: true
                            color: Theme.gold
                        }
                    }
                }
            }
            Item { width: 1; height: 4 }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap + 8
                UiButton {
                    width: 380
                    control: noButton
                    caption: screen.control("NoText")
                    style: noStyle
                }
                UiButton {
                    width: noButton.shown ? 380 : 440
                    control: screen.control("YesBtn")
                    caption: screen.control("YesText")
                    style: yesStyle
                }
            }
        }
    }
}
