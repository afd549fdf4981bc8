import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The back of a city's card, with a description of the city, the entry fee and the prizes.
//   `node`: a C++ `BetRoomItemUI`.
Item {
    id: back

    property var node

    Rectangle {
        anchors.fill: parent
        anchors.margins: 11
        gradient: Gradient {
            GradientStop { position: 0; color: back.node.topColour }
            GradientStop { position: 1; color: back.node.footColour }
        }
    }
    PictureFrame { anchors.fill: parent }
    Photo {
        id: photo
        x: 44
        y: 88
        width: parent.width - 88
        height: parent.height * 0.36
        name: "cities/" + back.node.city + ".jpg"
        keepsTop: true
        shadeOpacity: 0
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: photo.bottom
        anchors.bottom: table.top
        anchors.margins: 20
        width: parent.width - 130
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        control: back.node.control("about")
        size: Theme.heading - 2
    }
    NinePatch {
        id: table
        x: 44
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 48
        width: parent.width - 88
        height: rows.height + 40
        name: "tray"
        slice: 44

        Column {
            id: rows
            x: 44
            y: 20
            width: parent.width - 88

            Repeater {
                model: [["tokensText", "tokens", ""], ["entryText", "betAmount", "coin"], ["prizeText", "winAmount", "cup"],
                        ["chests", "mostChests", "chest"]]
                Item {
                    id: row
                    required property var modelData
                    required property int index
                    width: rows.width
                    height: 118
                    visible: back.node.control(modelData[0]).shown

                    Rectangle {
                        visible: row.index > 0
                        width: parent.width
                        height: 2
                        color: Theme.secondaryTextOnWood
                        opacity: 0.35
                    }
                    Picture {
                        id: icon
                        anchors.verticalCenter: parent.verticalCenter
                        anchors.left: parent.left
                        width: 84
                        height: width
                        name: row.modelData[2] && "icons/" + row.modelData[2] + ".png"
                        visible: name !== ""
                    }
                    Item {
                        anchors.fill: icon
                        visible: !icon.visible
                        TokenFace { x: 28; y: 42; diameter: 54; kind: "white" }
                        TokenFace { x: 56; y: 42; diameter: 54; kind: "black" }
                    }
                    UiText {
                        anchors { left: icon.right; leftMargin: 22; right: amount.left; rightMargin: 16 }
                        height: parent.height
                        horizontalAlignment: Text.AlignLeft
                        wrapMode: Text.WordWrap
                        control: back.node.control(row.modelData[0])
                        size: Theme.body + 2
                        color: Theme.textOnGold
                    }
                    UiText {
                        id: amount
                        anchors.right: parent.right
                        height: parent.height
                        control: back.node.control(row.modelData[1])
                        size: Theme.title
                        bold: true
                        color: Theme.textOnGold
                        style: Text.Raised
                        styleColor: "#90fff4d0"
                    }
                }
            }
        }
    }
}
