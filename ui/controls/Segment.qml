import QtQuick
import "qrc:/ui"

// One of several choices in a `Segments` bar. The chosen segment is gold.
//   `control`: a C++ `Toggle` or `Button`.
//   `caption`: a C++ `Text`.
//   `signs`: names of icons in assets/art/signs, shown before the text. "|" stands for a vertical line, for
//     example between the icons of two teams.
Item {
    id: segment

    default property alias pictures: row.data
    property var control: null
    property var caption: null
    property bool chosen: control ? control.isOn : false
    property var signs: []
    property real size: 64

    visible: control ? control.shown : true

    NinePatch {
        anchors.fill: parent
        anchors.margins: 7
        name: "button-gold"
        slice: 60
        sourceHeight: 150
        opacity: segment.chosen ? 1 : 0
        scale: segment.chosen ? 1 : 0.9
        Behavior on opacity { NumberAnimation { duration: Theme.shortDuration } }
        Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }
    }
    Row {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -3
        spacing: 18
        opacity: segment.chosen ? 1 : 0.75

        Row {
            id: row
            anchors.verticalCenter: parent.verticalCenter
            spacing: 4

            Repeater {
                model: segment.signs
                Item {
                    id: sign
                    required property string modelData
                    width: modelData === "|" ? segment.size * 0.5 : segment.size
                    height: segment.size

                    Rectangle {
                        anchors.centerIn: parent
                        visible: sign.modelData === "|"
                        width: 4
                        height: parent.height * 0.8
                        radius: 2
                        color: segment.chosen ? Theme.textOnGold : Theme.secondaryText
                        opacity: 0.5
                    }
                    Picture {
                        anchors.fill: parent
                        name: sign.modelData === "|" ? "" : "signs/" + (segment.chosen ? "dark/" : "") + sign.modelData + ".png"
                    }
                }
            }
        }
        UiText {
            anchors.verticalCenter: parent.verticalCenter
            visible: text !== ""
            width: Math.min(implicitWidth, segment.width - row.width - (row.width > 0 ? 68 : 40))
            height: 72
            control: segment.caption
            size: Theme.body + 4
            bold: true
            color: segment.chosen ? Theme.textOnGold : Theme.text
        }
    }
    Touch {
        control: segment.control
        shrinks: null
    }
}
