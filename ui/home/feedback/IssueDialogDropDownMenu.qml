import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup to write feedback. The list of subjects opens in the area of the text field, so no other item moves.
DesignSpace {
    PopupFrame {
        id: form

        readonly property var dropDown: screen.control("dropDown")
        readonly property var issues: dropDown.control("issueList")
        readonly property var feedback: screen.control("feedback")

        titleControl: screen.control("title")
        closeControl: screen.control("close")
        emblem: "mail"

        Card {
            id: subject
            width: parent.width
            height: Theme.touchSize

            UiText {
                anchors.left: parent.left
                anchors.right: arrow.left
                anchors.leftMargin: 40
                anchors.rightMargin: Theme.gap
                height: parent.height
                horizontalAlignment: Text.AlignLeft
                control: form.dropDown.control("label")
                size: Theme.body + 4
                bold: true
            }
            Picture {
                id: arrow
                anchors.right: parent.right
                anchors.rightMargin: 32
                anchors.verticalCenter: parent.verticalCenter
                width: 88
                height: width
                name: "ui/round-gold.png"

                Picture {
                    anchors.centerIn: parent
                    width: 42
                    height: width
                    name: "signs/dark/down.png"
                    rotation: form.issues.shown ? 180 : 0
                    Behavior on rotation { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.easeIn } }
                }
            }
            Touch { control: form.dropDown.control("openBtn") }
        }
        Item {
            y: subject.height + Theme.gap
            width: parent.width
            height: 6 * Theme.touchSize

            // The list scrolls if it has more than twelve subjects. Only a list from the remote configuration
            // can be that long.
            Scroller {
                anchors.fill: parent
                visible: form.issues.shown
                opacity: visible ? 1 : 0
                Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }

                Grid {
                    id: grid
                    width: parent.width
                    columns: 2
                    columnSpacing: 16

                    Repeater {
                        id: options
                        model: form.issues.rows

                        Item {
                            id: option

                            required property var node
                            required property int index
                            readonly property bool chosen: index === form.dropDown.index

                            width: (grid.width - grid.columnSpacing) / 2
                            height: options.count > 10 ? Theme.touchSize : 1.2 * Theme.touchSize

                            Card {
                                anchors.fill: parent
                                anchors.topMargin: 7
                                anchors.bottomMargin: 7
                                chosen: option.chosen
                            }
                            UiText {
                                anchors.fill: parent
                                anchors.margins: 18
                                control: option.node.control("label")
                                horizontalAlignment: Text.AlignHCenter
                                wrapMode: Text.WordWrap
                                lineHeight: 0.9
                                size: Theme.body - 2
                                color: option.chosen ? Theme.gold : Theme.text
                            }
                            Touch { control: option.node.control("pickBtn") }
                        }
                    }
                }
            }
            Item {
                anchors.fill: parent
                visible: form.feedback.shown
                enabled: visible // closes the phone's keyboard when the text field is hidden

                UiTextArea {
                    anchors.top: parent.top
                    anchors.bottom: note.top
                    anchors.bottomMargin: 12
                    width: parent.width
                    control: form.feedback.control("inputField")
                    hint: form.feedback.control("hint").text
                    readOnly: !form.feedback.canWrite
                }
                UiText {
                    id: note
                    anchors.bottom: send.top
                    anchors.bottomMargin: 16
                    width: parent.width
                    height: 140
                    control: form.feedback.control("note")
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WordWrap
                    size: form.feedback.failed ? Theme.body - 2 : Theme.small + 2
                    color: form.feedback.failed ? Theme.gold : Theme.secondaryText
                }
                UiButton {
                    id: send
                    anchors.bottom: parent.bottom
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: 520
                    sign: "mail"
                    control: form.feedback.control("sendBtn")
                    caption: form.feedback.control("sendText")
                }
            }
        }
    }
}
