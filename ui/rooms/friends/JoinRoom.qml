import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup in which the player enters the eight digits of a friend's room number. It has its own large number
// keys.
DesignSpace {
    id: view

    readonly property var field: screen.control("roomIdField")
    readonly property var keypad: screen.control("keypad")

    focus: true
    // Takes the keyboard focus again when a screen that covered this popup has closed.
    Window.onActiveFocusItemChanged: if (Window.activeFocusItem === Window.contentItem) Qt.callLater(forceActiveFocus)
    Keys.onPressed: event => {
        if (event.key === Qt.Key_Backspace) keypad.control("deleteBtn").press()
        else if (event.key === Qt.Key_Return || event.key === Qt.Key_Enter) screen.control("joinNowBtn").press()
        else if (/^[0-9]$/.test(event.text)) keypad.control(event.text).press()
    }

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"
        panelWidth: 900

        Column {
            width: parent.width
            spacing: 40

            UiInput { // an invisible text field for keyboard input; the digits are drawn over it
                anchors.horizontalCenter: parent.horizontalCenter
                width: keys.width
                height: 150
                control: view.field
                input.color: "transparent"
                input.selectionColor: "transparent"
                input.selectedTextColor: "transparent"
                input.cursorDelegate: Item {}
                input.inputMethodHints: Qt.ImhDigitsOnly

                Row { // digits are read from left to right in all languages
                    id: digits
                    readonly property int nextIndex: view.field.text.length

                    LayoutMirroring.enabled: false
                    anchors.centerIn: parent
                    spacing: 12

                    Repeater {
                        model: 8
                        Item {
                            id: digit
                            required property int index
                            width: index === 4 ? 104 : 68
                            height: 110

                            Rectangle { // line below a digit, golden where the next digit will appear
                                x: parent.width - width - 6
                                y: 96
                                width: 56
                                height: 6
                                color: digit.index === digits.nextIndex ? Theme.gold : Theme.border
                            }
                            UiText {
                                x: parent.width - width
                                width: 68
                                height: 96
                                horizontalAlignment: Text.AlignHCenter
                                text: view.field.text.charAt(digit.index)
                                size: Theme.title + 14
                                bold: true
                            }
                        }
                    }
                }
            }
            Grid {
                id: keys
                LayoutMirroring.enabled: false
                LayoutMirroring.childrenInherit: true
                anchors.horizontalCenter: parent.horizontalCenter
                columns: 3
                spacing: 18

                Repeater {
                    model: ["1", "2", "3", "4", "5", "6", "7", "8", "9", "", "0", "deleteBtn"]
                    Item {
                        id: key
                        required property string modelData
                        width: 250
                        height: 150

                        UiButton {
                            anchors.fill: parent
                            visible: key.modelData !== ""
                            style: Theme.secondary
                            clicksOnTouch: true
                            control: key.modelData === "" ? null : view.keypad.control(key.modelData)
                            text: key.modelData.length === 1 ? key.modelData : ""
                            sign: key.modelData.length > 1 ? "back" : ""
                            size: Theme.title + 4
                        }
                    }
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: keys.width
                height: 170
                size: Theme.title
                sign: "play"
                control: screen.control("joinNowBtn")
                caption: screen.control("joinText")
            }
        }
    }
}
