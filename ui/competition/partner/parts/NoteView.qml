import QtQuick
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"

// A spinner while data from the tournament partner's server is loading, or a message if there is no data.
//   `node`: a C++ `PartnerNote`.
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
