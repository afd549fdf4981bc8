import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The note that says which tokens to pot. It is let into the rail before its reader.
//   node: its state    unit: pixels to a board unit
Item {
    id: note

    property var node
    property real unit

    // A name may lie on that rail. The note says that it needs the place, waits until the name has gone, and gives
    // the place back only when it has gone itself.
    readonly property bool wanted: node.isShowing && !node.isFading
    readonly property bool takesRail: wanted || visible
    property real presence: -1

    visible: node.isShowing && presence > 0
    opacity: presence
    NumberAnimation {
        running: note.wanted
        target: note
        property: "presence"
        from: -1
        to: 1
        duration: 2 * Theme.swift
    }
    NumberAnimation { running: !note.wanted; target: note; property: "presence"; to: 0; duration: 500 }

    Rectangle {
        anchors.centerIn: parent
        width: row.width + 40
        height: note.unit * 0.29
        radius: height / 2
        color: "#2b100a"
        border.color: Theme.gold
        border.width: 2

        Row {
            id: row
            anchors.centerIn: parent
            spacing: 12
            Picture {
                anchors.verticalCenter: parent.verticalCenter
                visible: note.node.puck !== ""
                width: note.unit * 0.22
                height: width
                name: note.node.puck ? "discs/" + Places.token(note.node.puck) + ".png" : ""

                Rectangle { // a black one would be lost on the plate
                    anchors.fill: parent
                    anchors.margins: -2
                    z: -1
                    radius: width / 2
                    color: "#e8c48a"
                }
            }
            UiText {
                width: Math.min(implicitWidth, 860)
                height: 66
                text: note.node.control("text").text
                size: Theme.small + 2
            }
        }
    }
}
