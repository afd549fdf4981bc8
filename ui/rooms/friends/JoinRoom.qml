import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Eight places for the digits of a room, and large keys for them.
DesignSpace {
    id: view

    readonly property var field: screen.control("roomIdField")
    readonly property var keypad: screen.control("keypad")

    focus: true
    // What has covered it took the keys along.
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
        leaving: screen.leaving
        panelWidth: 900

        Column {
            width: parent.width
            spacing: 40

            UiInput { // takes what a keyboard types; the digits stand over it
                anchors.horizontalCenter: parent.horizontalCenter
                width: keys.width
                height: 150
                control: view.field
                input.color: "transparent"
                input.selectionColor: "transparent"
                input.selectedTextColor: "transparent"
                input.cursorDelegate: Item {}
                input.inputMethodHints: Qt.ImhDigitsOnly

                Row { // digits are read from left to right everywhere
                    id: places
                    readonly property int next: view.field.text.length

                    LayoutMirroring.enabled: false
                    anchors.centerIn: parent
                    spacing: 12

                    Repeater {
                        model: 8
                        Item {
                            id: place
                            required property int index
                            width: index === 4 ? 104 : 68
                            height: 110

                            Rectangle { // a digit goes here, and the next one into the gold place
                                x: parent.width - width - 6
                                y: 96
                                width: 56
                                height: 6
                                color: place.index === places.next ? Theme.gold : Theme.edge
                            }
                            UiText {
                                x: parent.width - width
                                width: 68
                                height: 96
                                horizontalAlignment: Text.AlignHCenter
                                text: view.field.text.charAt(place.index)
                                size: Theme.title + 14
                                strong: true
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
                            atOnce: true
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
