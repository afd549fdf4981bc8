import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Shows the quality of the internet connection as three bars. If the connection is bad, the badge also shows
// a text and becomes wider, up to 340 design pixels.
//   `control`: a C++ `Check_Internet_Connection`.
Rectangle {
    id: badge

    required property var control
    readonly property string quality: control.quality
    readonly property int litBars: ({ Bad: 1, Ok: 2, Wow: 3 })[quality] || 0
    readonly property color qualityColor: ({ None: Theme.red, Bad: "#ff8a4c", Ok: Theme.gold, Wow: Theme.green })[quality] || Theme.secondaryText

    visible: control.shown && control.control("ConnectionBg").shown
    width: 92 + (words.visible ? words.width + 16 : 0)
    height: 84
    radius: Theme.radius
    color: Theme.night
    border.width: 2
    border.color: words.visible ? qualityColor : Theme.border

    Item {
        id: bars
        anchors.left: parent.left
        anchors.leftMargin: 22
        anchors.verticalCenter: parent.verticalCenter
        width: 48
        height: 44

        Repeater {
            model: 3
            Rectangle {
                required property int index
                x: index * 18
                y: bars.height - height
                width: 12
                height: 18 + index * 13
                radius: 4
                color: index < badge.litBars ? badge.qualityColor : Theme.border
                Behavior on color { ColorAnimation { duration: Theme.longDuration } }
            }
        }
        Repeater { // a cross over the bars if there is no connection
            model: badge.quality === "None" ? [45, -45] : []
            Rectangle {
                required property int modelData
                x: -4
                y: 5
                width: 28
                height: 7
                radius: 3
                rotation: modelData
                antialiasing: true
                color: badge.qualityColor
            }
        }
    }
    component Words: UiText {
        wrapMode: Text.WordWrap
        lineHeight: 0.8
        size: Theme.small
        height: 96 // high enough for scripts with tall lines
    }
    Words {
        id: words
        anchors.left: bars.right
        anchors.leftMargin: 16
        anchors.verticalCenter: parent.verticalCenter
        width: Math.ceil(measure.contentWidth) + 2
        horizontalAlignment: Text.AlignLeft
        control: badge.control.control("ConnectionBg").control("StatusText")
        color: Qt.lighter(badge.qualityColor, 1.25)
    }
    Words { // measures the width of the text after wrapping
        id: measure
        visible: false
        width: 230
        text: words.text
    }
}
