import QtQuick
import "qrc:/ui"

// The finger's part of every button: at least `Theme.touch` wide and high, also when its parent is smaller. Its
// parent shrinks a little while it is pressed. A finger that slides off it has changed its mind.
//   reach: less than that where others lie close by
//   control: a Button's state, pressed when it is clicked    signal clicked()
MouseArea {
    id: touch

    property var control: null
    property Item moves: parent // null: nothing does
    property real reach: Theme.touch
    property bool lost: false

    anchors.centerIn: parent
    width: Math.max(parent.width, reach)
    height: Math.max(parent.height, reach)
    // Keeps its size while the button shrinks: a finger on the very edge must not lose it.
    scale: moves === parent && parent.scale > 0.5 ? 1 / parent.scale : 1
    enabled: control ? control.interactable : true
    onClicked: if (control) control.press()
    onExited: lost = pressed
    onPressedChanged: if (!pressed) lost = false
    containmentMask: lost ? nowhere : null

    Item { id: nowhere }

    states: State {
        name: "pressed"
        when: touch.moves !== null && touch.pressed && touch.containsMouse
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
