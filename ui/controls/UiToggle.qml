import QtQuick
import "qrc:/ui"

// A switch that is on or off.
//   `control`: a C++ `Toggle`.
//   `toggled()`: this signal reports a tap. It doesn't change `on`.
Item {
    id: toggle

    property var control: null
    property bool on: control ? control.isOn : false
    signal toggled()

    visible: control ? control.shown : true
    enabled: control ? control.interactable : true
    opacity: enabled ? 1 : 0.5
    implicitWidth: 168
    implicitHeight: 88

    NinePatch {
        anchors.fill: parent
        name: "well"
        slice: 58
        sourceHeight: 120
    }
    NinePatch {
        anchors.fill: parent
        anchors.margins: 9
        name: "fill-green"
        slice: 22
        sourceHeight: 44
        opacity: toggle.on ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
    }
    Picture {
        // True if the knob is at the right end.
        readonly property bool atRight: toggle.on !== toggle.LayoutMirroring.enabled
        width: 106
        height: width
        y: (parent.height - height) / 2 + 2
        // The image extends 8 pixels beyond the switch, because the image includes the knob's shadow.
        x: atRight ? toggle.width - width + 8 : -8
        name: "ui/knob.png"
        Behavior on x { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.easeIn } }
    }
    Touch {
        shrinks: null
        onClicked: {
            if (toggle.control) toggle.control.press()
            toggle.toggled()
        }
    }
}
