import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A variant of the game, shown as a large picture. A tap chooses the variant.
//   `control`: a C++ `Button`.
//   `caption`: a C++ `Text` with the variant's name.
//   `hours`: a C++ `VariantHours` that shows when the variant can be played online.
//   `photo`: the name of the variant's picture.
//   `delay`: the delay before the picture moves in, in milliseconds.
Item {
    id: card

    property var control
    property var caption
    property var hours
    property string photo
    property int delay: 0

    Photo {
        id: body
        width: parent.width
        height: parent.height
        name: "chooser/" + card.photo + ".jpg"

        UiText {
            anchors.left: parent.left
            anchors.right: arrow.left
            anchors.bottom: parent.bottom
            anchors.leftMargin: 44
            anchors.bottomMargin: 28
            height: 84
            horizontalAlignment: Text.AlignLeft
            control: card.caption
            size: Theme.title + 4
            bold: true
            style: Text.Raised
            styleColor: "#c0000000"
        }
        LiveNote {
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: 30
            control: card.hours
            live: card.hours ? card.hours.control("LiveTag") : null
        }
        Picture {
            id: arrow
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            anchors.rightMargin: 34
            anchors.bottomMargin: 22
            width: 100
            height: width
            name: "ui/round-gold.png"

            Picture {
                anchors.centerIn: parent
                width: 48
                height: width
                mirror: card.LayoutMirroring.enabled
                name: "signs/dark/forward.png"
            }
        }
        Glint { // attracts a hesitating player's attention to the button
            visible: card.delay === 0
            delay: 2500
            duration: 1100
            pause: 4200
        }
        Touch { control: card.control }
    }
    SequentialAnimation {
        running: card.visible
        PropertyAction { target: body; property: "y"; value: 120 }
        PauseAnimation { duration: card.delay }
        NumberAnimation { target: body; property: "y"; to: 0; duration: Theme.longDuration; easing.type: Theme.spring; easing.overshoot: 0.8 }
    }
}
