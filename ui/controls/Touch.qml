import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The touch area of every button. It is at least `Theme.touch` wide and high, even if its parent is smaller.
// While it is pressed, the parent shrinks a little. If the finger leaves the area, nothing is clicked.
//   `control`: a C++ `Button`, pressed by a click.
//   `reach`: the minimum size, for buttons that are close together.
//   `slack`: how far the finger may move during a tap.
//   `words`: the button's text. If the text changes, `Taps` treats the button as another one.
//   `costs`: the button charges the fee of a match. `Taps` protects it longer against accidental taps.
//   `atOnce`: clicks when the finger touches the button, not when it is lifted.
MultiPointTouchArea {
    id: touch

    property var control: null
    // The item that shrinks while pressed. Null: no item shrinks.
    property Item moves: parent
    property real reach: Theme.touch
    property real slack: Theme.touch
    property string words
    property bool costs: false
    property bool atOnce: false
    property bool isPressed: false
    property point began
    signal clicked()

    function click() {
        if (control) control.press()
        clicked()
    }
    // Returns the finger's position in this item. `finger.x` can be wrong for a new touch if this item is
    // inside another `MultiPointTouchArea`.
    function fingerPlace() { return mapFromItem(null, finger.sceneX, finger.sceneY) }
    function isStill() {
        const at = fingerPlace()
        return contains(at) && Math.hypot(at.x - began.x, at.y - began.y) <= slack
    }

    anchors.centerIn: parent
    width: Math.max(parent.width, reach)
    height: Math.max(parent.height, reach)
    // Keeps the size of the touch area while the button shrinks. Otherwise a finger at the button's edge
    // would be outside.
    scale: moves === parent && parent.scale > 0.5 ? 1 / parent.scale : 1
    enabled: control ? control.interactable : true
    // Only the first finger can press the button. Other fingers do nothing, not even on the items below.
    touchPoints: TouchPoint { id: finger }
    onPressed: points => {
        if (!points.includes(finger)) return
        Qt.inputMethod.commit() // accepts the word that the phone's keyboard is still composing
        began = fingerPlace()
        isPressed = Taps.isMeant(touch, began.x, began.y)
        if (atOnce && isPressed) click()
    }
    onUpdated: if (!isStill()) isPressed = false
    onCanceled: isPressed = false
    onReleased: points => {
        if (!points.includes(finger)) return
        // Checks the position here, too, because a very quick swipe can end before `onUpdated` is called.
        const isTap = isPressed && isStill()
        isPressed = false
        if (isTap && !atOnce) click()
    }

    states: State {
        name: "pressed"
        when: touch.moves !== null && touch.isPressed
        PropertyChanges { target: touch.moves; scale: 0.94 }
    }
    transitions: [
        Transition {
            to: "pressed"
            NumberAnimation { target: touch.moves; property: "scale"; duration: 70; easing.type: Theme.easeIn }
        },
        Transition {
            NumberAnimation { target: touch.moves; property: "scale"; duration: Theme.swift; easing.type: Theme.spring; easing.overshoot: 3 }
        }
    ]
}
