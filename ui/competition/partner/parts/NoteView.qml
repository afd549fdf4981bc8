import QtQuick
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"

// In the place of what the partner is asked for.
//   node: a PartnerNote's state
Item {
    id: view

    property var node

    visible: node.shown

    NoList {
        anchors.centerIn: parent
        message: view.node.control("message")
        caption: view.node.control("retryText")
        action: view.node.control("retry")
    }
    Spinner {
        anchors.centerIn: parent
        visible: view.node.control("loading").shown
    }
}
