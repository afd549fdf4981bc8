import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A banner across the board that announces a boss level. Touches pass through to the board.
//   `node`: a C++ object. The banner is visible while this object is shown.
//   `text`: the level's name.
Item {
    id: banner

    property var node
    property alias text: words.text

    width: 1040
    height: 240
    visible: opacity > 0
    opacity: node.shown ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

    Picture {
        anchors.centerIn: crown
        width: 760
        height: width
        name: "ui/rays.png"
        scale: crown.scale
        NumberAnimation on rotation { running: banner.visible; from: 0; to: 50; duration: 2400 }
    }
    Picture {
        id: crown
        anchors.horizontalCenter: parent.horizontalCenter
        y: 34 - height
        width: 250
        height: width
        name: "icons/crown.png"
        SequentialAnimation on scale {
            running: banner.visible
            PropertyAction { value: 0 }
            PauseAnimation { duration: 250 }
            NumberAnimation { to: 1; duration: Theme.longDuration; easing.type: Theme.spring }
        }
    }
    Picture {
        anchors.fill: parent
        name: "ui/ribbon-red.png"
        NumberAnimation on scale { running: banner.visible; from: 2.2; to: 1; duration: 350; easing.type: Theme.spring }

        Lettering {
            id: words
            anchors.horizontalCenter: parent.horizontalCenter
            y: 94 - height / 2
            maximumWidth: 760
            size: Theme.huge
            textColor: "#ffcf4a"
        }
    }
}
