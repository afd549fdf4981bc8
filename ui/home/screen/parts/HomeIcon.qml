import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A small entry beside the board: a picture on a medal, and under it its name or its countdown.
//   control: a HomeEntry's state
Item {
    id: icon

    property var control
    readonly property var note: control.control("note")

    visible: control.shown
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
        y: 122
        width: parent.width
        height: 46
        horizontalAlignment: Text.AlignHCenter
        control: icon.note.shown ? icon.note : icon.control.control("caption")
        size: Theme.small - 2
        color: icon.note.shown ? Theme.gold : Theme.text
        style: Text.Outline
        styleColor: Theme.night
    }
    Rectangle { // a word on the picture
        readonly property var control: icon.control.control("tag")
        anchors.horizontalCenter: parent.horizontalCenter
        y: 84
        visible: control.shown
        width: Math.min(word.implicitWidth + 28, parent.width)
        height: 40
        radius: height / 2
        color: Theme.deep
        border { color: Theme.edge; width: 2 }

        UiText {
            id: word
            anchors.fill: parent
            anchors.leftMargin: 12
            anchors.rightMargin: 12
            horizontalAlignment: Text.AlignHCenter
            text: parent.control.text
            size: Theme.small - 4
            strong: true
        }
    }
    LiveTag {
        x: (parent.width - width) / 2
        y: 84
        control: icon.control.control("live")
    }
    Rectangle { // it costs a video
        anchors.left: medal.left
        anchors.leftMargin: -12
        visible: icon.control.sign === "video"
        width: 58
        height: 46
        radius: height / 2
        color: Theme.deep
        border { color: Theme.blue; width: 3 }

        Picture { anchors.centerIn: parent; width: 28; height: width; name: "signs/video.png" }
    }
    Badge {
        anchors.right: medal.right
        anchors.rightMargin: -8
        count: icon.control.count
    }
    Touch {
        moves: medal
        control: icon.control
    }
}
