import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A niche for a chest, with what can be done about it now.
//   slot: a HomeSlot's state    leaving: its chest is taken out    away: from here to the middle of the screen
Item {
    id: niche

    property var slot
    property bool leaving: false
    property real away: 0
    readonly property int status: slot.slotStatus
    readonly property bool empty: status < 0
    readonly property bool ready: status === 2

    width: 348
    height: 660
    z: leaving ? 1 : 0

    Picture {
        width: 348
        height: 640
        name: "chests/niche.png"
    }
    Picture { // the light of a chest that is ready, or new
        anchors.horizontalCenter: parent.horizontalCenter
        y: 90
        visible: niche.ready || niche.slot.Shine
        width: 400
        height: width
        name: "ui/glow-gold.png"

        SequentialAnimation on opacity {
            running: niche.ready || niche.slot.Shine
            loops: Animation.Infinite
            NumberAnimation { from: 0.55; to: 1; duration: 900; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1; to: 0.55; duration: 900; easing.type: Easing.InOutSine }
        }
    }
    Item {
        id: content
        width: parent.width
        height: parent.height

        ChestLook {
            id: chest
            anchors.horizontalCenter: parent.horizontalCenter
            y: 176
            visible: !niche.empty
            width: 236
            height: width
            kind: niche.slot.chestType
            restless: niche.ready && !niche.leaving
        }
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 170
            visible: niche.empty
            width: 120
            height: width
            name: "signs/chest.png"
            opacity: 0.28
        }
        UiText {
            x: 44
            y: 292
            width: parent.width - 88
            height: 112
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: niche.slot.control("emptyText")
            size: Theme.small
            lineHeight: 0.9
        }
    }
    Touch {
        control: niche.slot.control("slot")
        moves: content
    }
    UiText {
        x: 60
        y: 56
        width: parent.width - 120
        height: 56
        horizontalAlignment: Text.AlignHCenter
        control: niche.slot.control("city")
        size: Theme.small
        color: Theme.gold
    }
    Rectangle { // how long it takes
        id: time
        readonly property var control: niche.slot.control("timer")
        anchors.horizontalCenter: parent.horizontalCenter
        y: 396
        visible: control.shown
        width: 236
        height: 58
        radius: 29
        color: "#e60a1226"
        border { color: niche.status === 1 ? Theme.gold : Theme.edge; width: 3 }

        Picture {
            x: 16
            anchors.verticalCenter: parent.verticalCenter
            width: 34
            height: width
            name: niche.status === 1 ? "signs/clock.png" : "signs/lock.png"
        }
        UiText {
            x: 54
            width: parent.width - 68
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            control: time.control
            size: Theme.body - 2
            strong: true
        }
        SequentialAnimation { // a video has shortened it
            id: shake
            loops: 2
            NumberAnimation { target: time; property: "rotation"; to: -12; duration: 110 }
            NumberAnimation { target: time; property: "rotation"; to: 12; duration: 220 }
            NumberAnimation { target: time; property: "rotation"; to: 0; duration: 110 }
        }
        Connections {
            target: niche.slot
            function onCutsChanged() { shake.restart() }
        }
    }
    UiText {
        x: 40
        y: 452
        width: parent.width - 80
        height: 60
        horizontalAlignment: Text.AlignHCenter
        control: niche.slot.control("chestName")
        size: Theme.body
        strong: true
    }
    UiButton {
        readonly property var looks: [Theme.positive, Theme.secondary, Theme.primary]
        anchors.horizontalCenter: parent.horizontalCenter
        y: 506
        width: 300
        height: 124
        size: Theme.body
        control: niche.slot.control("chestButton")
        caption: niche.slot.control("buttonText")
        style: niche.empty ? Theme.secondary : looks[niche.status]
        sign: niche.status === 1 ? "video" : ""
    }
    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 230
        visible: niche.slot.control("adLoadingObj").shown
    }
}
