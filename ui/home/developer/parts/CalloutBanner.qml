import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A banner for large announcements. Two halves slide in from the sides, and then the text jumps up between
// them.
//   `node`: a C++ `GameToast`.
Item {
    id: banner

    property var node
    readonly property var palettes: ({ red: ["#c62f3b", "#6d1420"], purple: ["#7b45c9", "#3a1a70"],
                                       magenta: ["#d2379a", "#6f1350"], gold: ["#dca02f", "#7d4a0c"] })
    readonly property var colors: palettes[node.look] || palettes.red
    property real progress: 0

    visible: node.shown
    height: 190
    clip: true

    ParallelAnimation {
        running: banner.visible
        NumberAnimation { target: banner; property: "progress"; from: 0; to: 1; duration: 500; easing.type: Easing.InOutBack }
        SequentialAnimation {
            PropertyAction { target: words; property: "scale"; value: 0 }
            PauseAnimation { duration: 200 }
            NumberAnimation { target: words; property: "scale"; to: 1.5; duration: 100 }
            NumberAnimation { target: words; property: "scale"; to: 1; duration: 100 }
        }
        SequentialAnimation {
            PropertyAction { target: banner; property: "opacity"; value: 1 }
            PauseAnimation { duration: 1500 }
            NumberAnimation { target: banner; property: "opacity"; to: 0; duration: 200 }
        }
    }
    Repeater {
        model: 2
        Rectangle {
            required property int index
            x: (index ? 1 : -1) * width * (index ? 2 - banner.progress : 1 - banner.progress)
            width: banner.width / 2 + 1
            height: banner.height
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: index; color: banner.colors[1] }
                GradientStop { position: 1 - index; color: banner.colors[0] }
            }
        }
    }
    Picture {
        anchors.centerIn: parent
        visible: banner.node.fantasticParticle
        width: 500
        height: width
        name: "ui/glow-gold.png"
    }
    Column {
        id: words
        anchors.centerIn: parent

        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            control: banner.node.control("_oopsText")
            size: Theme.small
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 30
            Repeater {
                model: ["text", "text2"]
                UiText {
                    required property string modelData
                    control: banner.node.control(modelData)
                    size: Theme.huge
                    color: banner.node.fantasticParticle ? "#fff78f" : "white"
                }
            }
        }
    }
}
