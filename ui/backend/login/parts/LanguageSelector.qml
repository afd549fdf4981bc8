import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Language buttons for the first launch. The device's language has a wide button, with two other languages
// below it.
//   `node`: the C++ language selector.
Column {
    id: selector

    required property var node

    component Choice: UiButton {
        caption: control.control("label")
        style: control.isChosen ? Theme.primary : Theme.secondary
        size: Theme.title - 6
    }

    width: 820
    spacing: Theme.gap + 4
    visible: node.shown

    UiText {
        width: parent.width
        height: 76
        horizontalAlignment: Text.AlignHCenter
        control: selector.node.control("title")
        size: Theme.heading
        style: Text.Raised
        styleColor: "#c0000000"
    }
    Choice {
        width: parent.width
        height: 180
        control: selector.node.control("En_Button")
        size: Theme.title - 2

        Glint { delay: 1600; duration: 900; pause: 2600; inset: 16 }
    }
    Row {
        spacing: Theme.gap
        // The buttons aren't mirrored. Otherwise, choosing Arabic would move the button away from the finger.
        LayoutMirroring.enabled: false

        Choice { width: (selector.width - Theme.gap) / 2; control: selector.node.control("Ar_Button") }
        Choice { width: (selector.width - Theme.gap) / 2; control: selector.node.control("Hi_Button") }
    }
}
