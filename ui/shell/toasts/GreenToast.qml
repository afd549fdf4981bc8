import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A green message for good news. It slides in from the top, and a light moves across it.
DesignSpace {
    Toast {
        id: toast
        anchors.horizontalCenter: parent.horizontalCenter
        y: screen.leaving ? -height - 40 : 32
        text: screen.control("text").text
        borderColor: Theme.green
        sign: "check"
        Behavior on y { NumberAnimation { duration: 500; easing.type: Easing.InBack } }
        transform: Translate {
            NumberAnimation on y { from: -260; to: 0; duration: 500; easing.type: Theme.spring }
        }
        Glint { delay: 500; duration: 500 }
    }
}
