import QtQuick
import "parts"

// The result of an offline match, with the player's record against the computer.
ResultPage {
    id: view

    withFooter: record.node.shown

    ResultRecord {
        id: record
        parent: view.footer
        anchors.fill: parent
        node: screen.control("record")
        counted: view.crowned
    }
}
