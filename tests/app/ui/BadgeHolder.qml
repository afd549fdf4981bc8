import QtQuick
import "qrc:/ui/controls"
import "qrc:/ui/backend/internet/parts"

// A test screen with only the connection badge of an online match.
DesignSpace {
    ConnectionBadge {
        anchors.right: parent.right
        anchors.rightMargin: 40
        y: 24
        control: screen.control("connectionCheck")
    }
}
