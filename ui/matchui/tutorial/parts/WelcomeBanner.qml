import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A banner over the board that greets a new player. First, three tokens appear. Then they rise, and a plaque
// with the text opens below them.
//   `control`: a C++ `WelcomeTutorialBox`.
//   `showsText`: true while the text is visible.
Item {
    id: banner

    property var control
    property bool showsText: true
    // True once the plaque has opened. The plaque doesn't close when the text fades out.
    property bool isOpen: false
    onShowsTextChanged: if (showsText) isOpen = true
    Component.onCompleted: isOpen = showsText

    implicitWidth: 960
    implicitHeight: 300
    visible: opacity > 0
    opacity: control.shown ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: 300 } }

    Picture {
        anchors.centerIn: parent
        width: 1300
        height: width
        opacity: banner.showsText ? 0.9 : 0
        name: "ui/rays.png"
        Behavior on opacity { NumberAnimation { duration: 500 } }
        RotationAnimator on rotation { running: banner.visible; from: 0; to: 360; duration: 40000; loops: Animation.Infinite }
    }
    Panel {
        id: plaque
        anchors.fill: parent
        opacity: banner.isOpen ? 1 : 0
        scale: banner.isOpen ? 1 : 0.4
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
        Behavior on scale { NumberAnimation { duration: 500; easing.type: Theme.spring } }

        UiText {
            anchors.fill: parent
            anchors.margins: 44
            anchors.topMargin: 84
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: banner.control.control("text")
            size: Theme.huge
            bold: true
            color: Theme.gold
            style: Text.Raised
            styleColor: "#a0000000"
            opacity: banner.showsText ? 1 : 0
            scale: banner.showsText ? 1 : 0.8
            Behavior on opacity { NumberAnimation { duration: 300 } }
            Behavior on scale { NumberAnimation { duration: 800; easing.type: Easing.OutCubic } }
        }
        Glint {
            visible: banner.showsText
            delay: 700
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: banner.isOpen ? -82 : (parent.height - height) / 2
        spacing: 10
        Behavior on y { NumberAnimation { duration: 500; easing.type: Theme.spring } }
        Repeater {
            model: ["white", "queen", "black"]
            TokenFace {
                id: disc
                required property int index
                required property string modelData
                width: 150
                height: width
                kind: modelData
                diameter: index === 1 ? 164 : 136
                SequentialAnimation on scale {
                    running: banner.control.shown
                    PropertyAction { value: 0 }
                    PauseAnimation { duration: 150 + disc.index * 150 }
                    NumberAnimation { to: 1; duration: 420; easing.type: Theme.spring; easing.overshoot: 2.5 }
                }
            }
        }
    }
}
