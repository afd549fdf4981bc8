import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The touch area of every button. It is at least `Theme.touch` wide and high, even if its parent is smaller. The parent
// shrinks a little while it is pressed. A finger that leaves the area, or moves farther than `slack`, clicks nothing.
// Fingers that rest elsewhere on the screen don't disturb it.
//   reach: its least size, for buttons that lie close together    slack: how far a tap may move
//   words: the button's text; with another text it counts as another button (see Taps)
//   costs: the button takes a match's fee. Taps then ignores a series of quick taps that began on another one
//   atOnce: clicks when the finger comes down, not when it lifts
//   control: a Button's state, pressed by a click    signal clicked()
MultiPointTouchArea {
    id: touch

    property var control: null
    property Item moves: parent // null: nothing does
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
    // Inside another MultiPointTouchArea, `finger.x` of a new touch is in that area's coordinates.
    function fingerPlace() { return mapFromItem(null, finger.sceneX, finger.sceneY) }
    function isStill() {
        const at = fingerPlace()
        return contains(at) && Math.hypot(at.x - began.x, at.y - began.y) <= slack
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
        began = fingerPlace()
        isPressed = Taps.isMeant(touch, began.x, began.y)
        if (atOnce && isPressed) click()
    }
    onUpdated: if (!isStill()) isPressed = false
    onCanceled: isPressed = false
    onReleased: points => {
        if (!points.includes(finger)) return
        const isTap = isPressed && isStill() // a quick swipe in a slow picture comes all at once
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
