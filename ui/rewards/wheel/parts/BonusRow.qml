import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A bonus for the daily spin. It grows with the number of days in a row, or of friends who play. The current
// step is gold.
//   `control`: a C++ `BonusRow`.
Rectangle {
    id: row

    property var control
    property string sign
    // The space that the icon, the title and the login button leave for the cells.
    readonly property real cellsWidth: width - 20 - 56 - title.width - 20 - (login.visible ? login.width + 10 : 0)

    visible: control.shown
    width: parent.width
    height: 112
    radius: 30
    color: "#a00a1226"
    border.color: "#40fff0c0"
    border.width: 2

    Row {
        anchors.fill: parent
        anchors.margins: 10
        spacing: 10

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 56
            height: width
            name: "signs/" + row.sign + ".png"
        }
        UiText {
            id: title
            anchors.verticalCenter: parent.verticalCenter
            width: 160
            height: parent.height
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            lineHeight: 0.85
            control: row.control.control("title")
            size: Theme.small
            bold: true
        }
        Repeater {
            id: cells
            model: row.control.control("cells").rows
            Rectangle {
                id: cell
                required property var node
                width: row.cellsWidth / cells.count - 10
                height: parent.height
                radius: 20
                color: node.isCurrent ? Theme.gold : node.isReached ? "#50f4c566" : "#30ffffff"

                UiText {
                    y: 4
                    width: parent.width
                    height: 36
                    horizontalAlignment: Text.AlignHCenter
                    text: (row.sign === "friends" && cell.node.count < 10 ? "0" : "") + cell.node.count
                    size: Theme.small - 2
                    color: cell.node.isCurrent ? Theme.textOnGold : Theme.secondaryText
                }
                UiText {
                    x: 2
                    y: 38
                    width: parent.width - 4
                    height: 48
                    horizontalAlignment: Text.AlignHCenter
                    text: "+" + cell.node.control("amount").text
                    // The login button makes the steps narrower, so their text must be smaller.
                    size: login.visible ? Theme.small - 2 : Theme.body
                    bold: true
                    color: cell.node.isCurrent ? Theme.textOnGold : Theme.text
                }
            }
        }
        UiButton {
            id: login
            anchors.verticalCenter: parent.verticalCenter
            width: 250
            height: 92
            style: Theme.secondary
            size: Theme.small
            control: row.control.control("FbloginBtn")
            caption: row.control.control("FbloginTxt")
        }
    }
}
