import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/online/talk/parts"

// A row of emojis that the player can send on the result screen. They appear one by one.
//   `node`: the C++ list of emojis.
//   `isOpen`: true to let the emojis appear.
Card {
    id: row

    property var node
    property bool isOpen

    visible: opacity > 0
    opacity: isOpen && node.shown ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }

    Row {
        anchors.centerIn: parent

        Repeater {
            model: row.node.rows

            Item {
                id: cell
                required property var node
                required property int index
                readonly property var price: node.control("price")
                // True once the emoji has appeared. Earlier taps are ignored, because sending an emoji can
                // cost coins or gems.
                property bool hasAppeared: false

                width: (row.width - 40) / 6
                height: row.height

                Item {
                    id: face
                    anchors.fill: parent
                    scale: 0

                    Picture {
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: (parent.height - height - (tag.visible ? 34 : 0)) / 2
                        width: 104
                        height: width
                        control: cell.node.control("picture")
                    }
                    Price {
                        id: tag
                        anchors.horizontalCenter: parent.horizontalCenter
                        anchors.bottom: parent.bottom
                        anchors.bottomMargin: 8
                        visible: cell.price.shown
                        control: cell.price
                        inGems: cell.node.inGems
                    }
                }
                SequentialAnimation {
                    running: row.isOpen
                    PauseAnimation { duration: cell.index * 100 }
                    NumberAnimation { target: face; property: "scale"; to: 1.2; duration: 400; easing.type: Easing.OutQuad }
                    PropertyAction { target: cell; property: "hasAppeared"; value: true }
                    NumberAnimation { target: face; property: "scale"; to: 0.9; duration: 200 }
                    NumberAnimation { target: face; property: "scale"; to: 1; duration: 200 }
                }
                Touch {
                    control: cell.node.control("button")
                    enabled: cell.hasAppeared && control.interactable
                    shrinks: null
                }
            }
        }
    }
}
