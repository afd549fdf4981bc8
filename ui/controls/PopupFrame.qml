import QtQuick
import "qrc:/ui"

// The frame of a popup: a panel that drops in from above, with a title and a close button. The screen behind
// the popup is dimmed. Children are placed in the panel, below the title.
//   `title`, `titleControl`: the title, or a C++ `Text`.
//   `closeControl`: a C++ `Button`.
//   `closable`: shows the close button. By default, true if there is a `closeControl`.
//   `emblem`: the name of an icon in assets/art/signs, shown in a medal on the upper edge.
//   `panelHeight`: the fixed height. If it is 0, the panel grows with its content.
//   `leaving`: the popup shrinks and disappears. By default, while the C++ screen closes.
//   `distanceFromBottom`: the distance from the lower edge of the screen, or negative for a centred popup.
//   `closesOutside`: a tap outside the panel also closes the popup.
//   `undimmed`: stops dimming the screen, for example while coins fly to a counter behind the popup.
Item {
    id: popup

    default property alias content: body.data
    property var titleControl: null
    property string title: titleControl ? titleControl.text : ""
    property var closeControl: null
    property bool closable: closeControl !== null
    property string emblem: ""
    property real panelWidth: 940
    property real panelHeight: 0
    property real distanceFromBottom: -1
    property bool leaving: screen.leaving ?? false
    property bool closesOutside: false
    property bool undimmed: false
    // Progress of the opening animation. The panel is above the screen at 0, slightly too low at 1, and at
    // its final position at 2.
    property real openingProgress: 0
    signal closed()

    anchors.fill: parent

    Rectangle {
        id: dimming
        anchors.fill: parent
        color: popup.undimmed ? "#00060b1a" : Theme.screenDimming
        Behavior on color { ColorAnimation { duration: Theme.mediumDuration } }
        Touch {
            shrinks: null
            onClicked: if (popup.closesOutside && popup.openingProgress === 2) popup.closeControl.press()
        }
    }
    Panel {
        id: panel
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(popup.distanceFromBottom < 0 ? (parent.height - height) / 2 : parent.height - height - popup.distanceFromBottom)
        width: Math.min(popup.panelWidth, popup.width - 2 * Theme.margin)
        height: Math.min(popup.height - 2 * Theme.margin, popup.panelHeight > 0 ? popup.panelHeight
                         : body.y + body.childrenRect.height + Theme.margin + 16)
        transform: Translate {
            readonly property real hiddenOffset: panel.y + panel.height + 140
            y: popup.openingProgress < 1 ? 150 - (1 - popup.openingProgress) * (hiddenOffset + 150) : (2 - popup.openingProgress) * 150
        }

        MultiPointTouchArea { anchors.fill: parent }
        Item {
            id: head
            anchors.horizontalCenter: parent.horizontalCenter
            y: popup.emblem === "" ? 36 : 96
            width: parent.width - 2 * (popup.closable ? 140 : Theme.margin)
            height: popup.title === "" ? 0 : 92

            UiText {
                anchors.fill: parent
                visible: popup.title !== ""
                horizontalAlignment: Text.AlignHCenter
                text: popup.title
                size: Theme.title
                bold: true
                color: Theme.gold
            }
        }
        Rectangle {
            visible: popup.title !== ""
            anchors.horizontalCenter: parent.horizontalCenter
            y: head.y + head.height + 12
            width: parent.width - 160
            height: 2
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0; color: "#00e0ac58" }
                GradientStop { position: 0.5; color: "#e0ac58" }
                GradientStop { position: 1; color: "#00e0ac58" }
            }
        }
        Item {
            id: body
            x: Theme.margin + 8
            y: head.y + head.height + (popup.title === "" ? 20 : 52)
            width: parent.width - 2 * x
            height: panel.height - y - Theme.margin
        }
        Picture {
            visible: popup.emblem !== ""
            anchors.horizontalCenter: parent.horizontalCenter
            y: -height / 2
            width: 172
            height: width
            name: "ui/round-gold.png"

            Picture {
                anchors.centerIn: parent
                width: 88
                height: width
                mirror: popup.LayoutMirroring.enabled && Theme.mirroredSigns.includes(popup.emblem)
                name: popup.emblem === "" ? "" : "signs/dark/" + popup.emblem + ".png"
            }
        }
        IconButton {
            visible: popup.closable
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: -34
            width: 124
            face: "red"
            sign: "close"
            control: popup.closeControl
            onClicked: popup.closed()
        }
    }
    NumberAnimation {
        target: dimming; property: "opacity"; from: 0; to: 1; duration: 170
        running: popup.visible && !popup.leaving
    }
    SequentialAnimation on openingProgress {
        running: popup.visible && !popup.leaving
        PropertyAction { value: 0 }
        PauseAnimation { duration: 99 }
        NumberAnimation { to: 1; duration: 85 }
        NumberAnimation { to: 2; duration: 85 }
    }
    ParallelAnimation {
        running: popup.leaving
        NumberAnimation { target: dimming; property: "opacity"; to: 0; duration: 125 }
        NumberAnimation { target: panel; property: "scale"; to: 0; duration: 125; easing.type: Theme.easeOut }
    }
}
