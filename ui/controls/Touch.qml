import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The touch area of every button. It is at least `Theme.touchSize` wide and high, even if its parent is
// smaller. While it is pressed, the parent shrinks a little. If the finger leaves the area, nothing is
// clicked.
//   `control`: a C++ `Button`, pressed by a click.
//   `minimumSize`: the minimum size, for buttons that are close together.
//   `tapTolerance`: how far the finger may move during a tap.
//   `label`: the button's text. If the text changes, `Taps` treats the button as another one.
//   `chargesFee`: the button charges the fee of a match. `Taps` protects it longer against accidental taps.
//   `clicksOnTouch`: clicks when the finger touches the button, not when it is lifted.
MultiPointTouchArea {
    id: touch

    property var control: null
    // The item that shrinks while pressed. Null: no item shrinks.
    property Item shrinks: parent
    property real minimumSize: Theme.touchSize
    property real tapTolerance: Theme.touchSize
    property string label
    property bool chargesFee: false
    property bool clicksOnTouch: false
    property bool isPressed: false
    property point touchStart
    signal clicked()

    function click() {
        if (control) control.press()
        clicked()
    }
    // Returns the finger's position in this item. `finger.x` can be wrong for a new touch if this item is
    // inside another `MultiPointTouchArea`.
    function fingerPosition() { return mapFromItem(null, finger.sceneX, finger.sceneY) }
    function isStill() {
        const position = fingerPosition()
        const distance = Math.hypot(position.x - touchStart.x, position.y - touchStart.y)
        return contains(position) && distance <= tapTolerance
    }

    anchors.centerIn: parent
    width: Math.max(parent.width, minimumSize)
    height: Math.max(parent.height, minimumSize)
    // Keeps the size of the touch area while the button shrinks. Otherwise a finger at the button's edge
    // would be outside.
    scale: shrinks === parent && parent.scale > 0.5 ? 1 / parent.scale : 1
    enabled: control ? control.interactable : true
    // Only the first finger can press the button. Other fingers do nothing, not even on the items below.
    touchPoints: TouchPoint { id: finger }
    onPressed: points => {
        if (!points.includes(finger)) return
        Qt.inputMethod.commit() // accepts the word that the phone's keyboard is still composing
        touchStart = fingerPosition()
        isPressed = Taps.acceptTap(touch, touchStart.x, touchStart.y)
        if (clicksOnTouch && isPressed) click()
    }
    onUpdated: if (!isStill()) isPressed = false
    onCanceled: isPressed = false
    onReleased: points => {
        if (!points.includes(finger)) return
        // Checks the position here, too, because a very quick swipe can end before `onUpdated` is called.
        const isTap = isPressed && isStill()
        isPressed = false
        if (isTap && !clicksOnTouch) click()
    }

    states: State {
        name: "pressed"
        when: touch.shrinks !== null && touch.isPressed
        PropertyChanges { target: touch.shrinks; scale: 0.94 }
    }
    transitions: [
        Transition {
            to: "pressed"
            NumberAnimation { target: touch.shrinks; property: "scale"; duration: 70; easing.type: Theme.easeIn }
        },
        Transition {
            NumberAnimation { target: touch.shrinks; property: "scale"; duration: Theme.mediumDuration; easing.type: Theme.spring; easing.overshoot: 3 }
        }
    ]
}
