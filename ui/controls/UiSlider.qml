import QtQuick
import "qrc:/ui"

// A slider. It is mirrored in right-to-left languages. Switch mirroring off if the slider chooses a position
// on the screen.
//   `filled`: fills the track up to the handle.
//   `control`: a C++ `Slider`.
//   `held`: true while a finger is on the handle.
//   `moved(value)`: this signal reports a drag. The handle moves only when `value` is set.
Item {
    id: slider

    property var control: null
    property real from: control ? control.min : 0
    property real to: control ? control.max : 1
    property real value: control ? control.value : 0
    property bool filled: true
    readonly property alias held: finger.pressed
    // The distance from an end of the slider to the middle of the handle there.
    readonly property real inset: 44
    // The position of the value between `from` and `to`, from 0 to 1.
    readonly property real fraction: to > from ? Math.max(0, Math.min(1, (value - from) / (to - from))) : 0
    readonly property bool mirrored: LayoutMirroring.enabled
    signal grabbed()
    signal moved(real value)
    signal released()

    visible: control ? control.shown : true
    enabled: control ? control.interactable : true
    opacity: enabled ? 1 : 0.5
    implicitWidth: 640
    implicitHeight: Theme.touchSize

    NinePatch {
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width
        height: 44
        name: "track"
        slice: 21
        sourceHeight: 44
    }
    NinePatch {
        anchors.verticalCenter: parent.verticalCenter
        visible: slider.filled && slider.fraction > 0
        x: slider.mirrored ? knob.x + knob.width / 2 : 6
        width: Math.max(32, slider.mirrored ? slider.width - 6 - x : knob.x + knob.width / 2 - 6)
        height: 32
        name: "fill-gold"
        slice: 22
        sourceHeight: 44
    }
    Picture {
        id: knob
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 3
        width: 120
        height: width
        x: (slider.mirrored ? 1 - slider.fraction : slider.fraction) * (slider.width - 2 * slider.inset) + (slider.inset - width / 2)
        scale: finger.pressed ? 1.12 : 1
        name: "ui/knob.png"
        Behavior on scale { NumberAnimation { duration: Theme.shortDuration } }
    }
    MultiPointTouchArea {
        function follow() {
            let fraction = Math.max(0, Math.min(1, (finger.x - slider.inset) / (slider.width - 2 * slider.inset)))
            if (slider.mirrored) fraction = 1 - fraction
            const newValue = slider.from + fraction * (slider.to - slider.from)
            if (slider.control) slider.control.slide(newValue)
            slider.moved(newValue)
        }

        anchors.fill: parent
        maximumTouchPoints: 1
        touchPoints: TouchPoint { id: finger }
        onPressed: {
            if (slider.control) slider.control.grab()
            slider.grabbed()
            follow()
        }
        onUpdated: follow()
        onReleased: {
            if (slider.control) slider.control.letGo()
            slider.released()
        }
        onCanceled: {
            if (slider.control) slider.control.letGo()
            slider.released()
        }
    }
}
