import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The slider with which a player moves the striker along the base line. Its handle is the image of the
// striker.
//   `control`: a C++ `Slider`.
//   `look`: the name of the striker's image.
//   `mirrored`: true if the value grows from right to left.
//   `ready`: false hides the slider.
Item {
    id: slider

    property var control
    property string look
    property bool mirrored: false
    property bool ready: true
    readonly property real inset: 60 // distance from an end of the slider to the middle of the handle there
    readonly property real fraction: (control.value - control.min) / (control.max - control.min)
    readonly property real handleX: inset + (width - 2 * inset) * (mirrored ? 1 - fraction : fraction)

    implicitWidth: 860
    implicitHeight: Theme.touchSize
    visible: opacity > 0
    opacity: !control.shown || !ready ? 0 : control.interactable ? 1 : 0.45
    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

    NinePatch {
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width
        height: 60
        name: "well"
        slice: 58
        sourceHeight: 120
    }
    Repeater {
        model: 9
        Rectangle {
            required property int index
            anchors.verticalCenter: parent.verticalCenter
            x: slider.inset + (slider.width - 2 * slider.inset) * index / 8 - width / 2
            width: 4
            height: index % 4 ? 14 : 26
            radius: 2
            color: Theme.border
        }
    }
    StrikerFace {
        x: slider.handleX
        y: slider.height / 2
        look: slider.look
        diameter: 116
        scale: finger.pressed ? 1.12 : 1
        Behavior on scale { NumberAnimation { duration: Theme.shortDuration } }
    }
    MultiPointTouchArea {
        // Distance from the middle of the handle to the finger. It stays constant during a drag, so the
        // handle doesn't jump when the finger touches it.
        property real grip: 0

        function follow() {
            const fraction = Math.max(0, Math.min(1, (finger.x - grip - slider.inset) / (slider.width - 2 * slider.inset)))
            slider.control.slide(slider.control.min + (slider.mirrored ? 1 - fraction : fraction) * (slider.control.max - slider.control.min))
        }

        anchors.fill: parent
        enabled: slider.control.interactable
        maximumTouchPoints: 1
        touchPoints: TouchPoint { id: finger }
        onPressed: {
            grip = finger.x - slider.handleX
            if (Math.abs(grip) > Theme.touchSize / 2) grip = 0
            slider.control.grab()
            follow()
        }
        onUpdated: follow()
        onReleased: slider.control.letGo()
        onCanceled: slider.control.letGo()
    }
}
