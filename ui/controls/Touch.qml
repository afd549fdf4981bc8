import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The finger's part of every button: at least `Theme.touch` wide and high, also when its parent is smaller. Its
// parent shrinks a little while it is pressed. A finger that slides off it, or farther than a tap, has changed its mind.
// One that rests elsewhere on the glass keeps no other from it.
//   reach: less than that where others lie close by    slack: how far a finger may go on it
//   words: what the button says; with others it is another one
//   control: a Button's state, pressed when it is clicked    signal clicked()
MultiPointTouchArea {
    id: touch

    property var control: null
    property Item moves: parent // null: nothing does
    property real reach: Theme.touch
    property real slack: Theme.touch
    property string words
    property bool isPressed: false
    property point began
    signal clicked()

    function isStill() {
        return contains(Qt.point(finger.x, finger.y)) && Math.hypot(finger.x - began.x, finger.y - began.y) <= slack
    }

    anchors.centerIn: parent
    width: Math.max(parent.width, reach)
    height: Math.max(parent.height, reach)
    // Keeps its size while the button shrinks: a finger on the very edge must not lose it.
    scale: moves === parent && parent.scale > 0.5 ? 1 / parent.scale : 1
    enabled: control ? control.interactable : true
    touchPoints: TouchPoint { id: finger } // any others are only kept from what lies below
    onPressed: points => {
        if (!points.includes(finger)) return
        Qt.inputMethod.commit() // the word that a phone's keyboard isn't sure of yet counts, too
        began = Qt.point(finger.x, finger.y)
        isPressed = Taps.isMeant(touch, finger.x, finger.y)
    }
    onUpdated: if (!isStill()) isPressed = false
    onCanceled: isPressed = false
    onReleased: points => {
        if (!points.includes(finger)) return
        const isTap = isPressed && isStill() // a quick swipe in a slow picture comes all at once
        isPressed = false
        if (!isTap) return
        if (control) control.press()
        clicked()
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
