import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A round icon beside the board on the home page. Below it is its name or a countdown.
//   `control`: a C++ `HomeEntry`.
Item {
    id: icon

    property var control
    readonly property var note: control.control("note")

    // Progress of hiding the icon, from 0 to 1. A new icon appears only after the old one has disappeared.
    property real hideProgress: control.shown ? 0 : 1
    Behavior on hideProgress {
        SequentialAnimation {
            PauseAnimation { duration: icon.control.shown ? 250 : 0 }
            NumberAnimation { duration: 250; easing.type: icon.control.shown ? Easing.OutBack : Easing.InBack }
        }
    }
    transform: Translate { y: -icon.height * icon.hideProgress }
    opacity: 1 - icon.hideProgress

    visible: hideProgress < 1
    height: 168

    Picture {
        id: medal
        anchors.horizontalCenter: parent.horizontalCenter
        width: 128
        height: width
        name: "ui/round-blue.png"

        Picture {
            anchors.centerIn: parent
            width: 92
            height: width
            name: icon.control.picture
        }
        Glint {
            visible: icon.control.glint
            pause: 2400
            inset: 20
            corner: 0
        }
        Spinner {
            anchors.fill: parent
            visible: icon.control.control("loading").shown
        }
    }
    UiText {
        x: -8
        y: 122
        width: parent.width + 16
        height: 46
        horizontalAlignment: Text.AlignHCenter
        control: icon.note.shown ? icon.note : icon.control.control("caption")
        size: Theme.small - 2
        color: icon.note.shown ? Theme.gold : Theme.text
        style: Text.Outline
        styleColor: Theme.night
    }
    Rectangle { // a short text over the icon
        readonly property var control: icon.control.control("tag")
        anchors.horizontalCenter: parent.horizontalCenter
        y: 84
        visible: control.shown
        width: Math.min(word.implicitWidth + 28, parent.width)
        height: 40
        radius: height / 2
        color: Theme.deep
        border { color: Theme.border; width: 2 }

        UiText {
            id: word
            anchors.fill: parent
            anchors.leftMargin: 12
            anchors.rightMargin: 12
            horizontalAlignment: Text.AlignHCenter
            text: parent.control.text
            size: Theme.small - 4
            bold: true
        }
    }
    LiveTag {
        x: (parent.width - width) / 2
        y: 84
        control: icon.control.control("live")
    }
    Badge {
        anchors.right: medal.right
        anchors.rightMargin: -8
        count: icon.control.count
    }
    Touch {
        shrinks: medal
        control: icon.control
    }
}
