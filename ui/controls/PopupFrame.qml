import QtQuick
import "qrc:/ui"

// A popup: the veil over what lies beneath, a panel that drops in from above, its title and the way out. Children
// lie in the panel, under the title, inside its margins.
//   title, or titleControl: a Text's state    closeControl: a Button's state; without it and `closable` no button
//   emblem: a sign of assets/art/signs, in a medal on the upper edge
//   panelWidth    panelHeight: 0 grows with the content    leaving: it shrinks away    signal closed()
//   raised: it lies so far above the lower edge; below 0 in the middle
//   light: a tap beside it closes it, too    lifted: the veil is, while something flies to what lies beneath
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
    property real raised: -1
    property bool leaving: false
    property bool light: false
    property bool lifted: false
    // The way in: above the screen at 0, a little too far down at 1, at rest at 2.
    property real way: 0
    signal closed()

    anchors.fill: parent

    Rectangle {
        id: veil
        anchors.fill: parent
        color: popup.lifted ? "#00060b1a" : Theme.veil
        Behavior on color { ColorAnimation { duration: Theme.swift } }
        Touch {
            moves: null
            onClicked: if (popup.light && popup.way === 2) popup.closeControl.press()
        }
    }
    Panel {
        id: panel
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(popup.raised < 0 ? (parent.height - height) / 2 : parent.height - height - popup.raised)
        width: Math.min(popup.panelWidth, popup.width - 2 * Theme.margin)
        height: Math.min(popup.height - 2 * Theme.margin, popup.panelHeight > 0 ? popup.panelHeight
                         : body.y + body.childrenRect.height + Theme.margin + 16)
        transform: Translate {
            readonly property real above: panel.y + panel.height + 140
            y: popup.way < 1 ? 150 - (1 - popup.way) * (above + 150) : (2 - popup.way) * 150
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
                strong: true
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
                mirror: popup.LayoutMirroring.enabled && Theme.directed.includes(popup.emblem)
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
        target: veil; property: "opacity"; from: 0; to: 1; duration: 170
        running: popup.visible && !popup.leaving
    }
    SequentialAnimation on way {
        running: popup.visible && !popup.leaving
        PropertyAction { value: 0 }
        PauseAnimation { duration: 99 }
        NumberAnimation { to: 1; duration: 85 }
        NumberAnimation { to: 2; duration: 85 }
    }
    ParallelAnimation {
        running: popup.leaving
        NumberAnimation { target: veil; property: "opacity"; to: 0; duration: 125 }
        NumberAnimation { target: panel; property: "scale"; to: 0; duration: 125; easing.type: Theme.easeOut }
    }
}
