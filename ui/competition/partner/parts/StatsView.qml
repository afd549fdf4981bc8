import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The statistics that the tournament partner keeps about the player's matches.
//   `node`: a C++ `KestroProfileUI`.
Item {
    id: view

    property var node

    visible: node.shown

    Scroller {
        anchors.fill: parent

        Column {
            width: parent.width
            spacing: 16

            Repeater {
                model: view.node.control("stats").rows
                Card {
                    id: row
                    required property var node
                    width: parent.width
                    height: 124

                    UiText {
                        anchors.left: parent.left
                        anchors.leftMargin: 36
                        anchors.right: value.left
                        anchors.rightMargin: 20
                        height: parent.height
                        horizontalAlignment: Text.AlignLeft
                        control: row.node.control("_heading")
                        size: Theme.body + 4
                    }
                    UiText {
                        id: value
                        anchors.right: parent.right
                        anchors.rightMargin: 36
                        width: Math.min(implicitWidth, 360)
                        height: parent.height
                        control: row.node.control("_value")
                        size: Theme.heading + 6
                        bold: true
                        color: Theme.gold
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
