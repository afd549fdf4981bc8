import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The second page for choosing a match: the chosen variant, the computer's strength, the look of the board,
// and the start button.
//   `node`: a C++ `ChooserDificultyPanel`.
//   `caption`, `sizeCaption`: C++ `Text` objects with the chosen variant and number of players.
//   `photo`: the name of the variant's picture.
Item {
    id: page

    property var node
    property var caption
    property var sizeCaption
    property string photo
    readonly property bool hasTiers: node.control("easyBtn").shown

    Photo {
        id: head
        width: parent.width
        height: parent.height - (page.hasTiers ? 1090 : 850)
        name: "chooser/" + page.photo + ".jpg"

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 28
            spacing: 24
            Repeater {
                model: [page.caption, page.sizeCaption]
                UiText {
                    required property var modelData
                    required property int index
                    height: 84
                    control: modelData
                    size: Theme.title + 4
                    bold: true
                    color: index === 0 ? Theme.text : Theme.gold
                    style: Text.Raised
                    styleColor: "#c0000000"
                }
            }
        }
    }
    Row {
        id: tiers
        anchors.top: head.bottom
        anchors.topMargin: 30
        width: parent.width
        visible: page.hasTiers
        spacing: 22

        Repeater {
            model: [["easyBtn", "easyBtntext"], ["mediumBtn", "mediumBtnText"], ["hardBtn", "hardBtnText"]]
            Item {
                id: tier
                required property var modelData
                required property int index
                readonly property var control: page.node.control(modelData[0])

                width: (tiers.width - 44) / 3
                height: 210

                Card {
                    anchors.fill: parent
                    chosen: tier.control.isOn
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 34
                    Repeater {
                        model: 3
                        Picture {
                            required property int index
                            width: 76
                            height: width
                            name: index <= tier.index ? "icons/star-gold.png" : "icons/star-grey.png"
                        }
                    }
                }
                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                    anchors.bottomMargin: 24
                    width: parent.width - 32
                    height: 60
                    horizontalAlignment: Text.AlignHCenter
                    control: page.node.control(tier.modelData[1])
                    size: Theme.body + 4
                    bold: true
                    color: tier.control.isOn ? Theme.gold : Theme.secondaryText
                }
                Touch { control: tier.control }
            }
        }
    }
    ChooserLooks {
        anchors.top: page.hasTiers ? tiers.bottom : head.bottom
        anchors.topMargin: 24
        height: 650
        width: parent.width
        panel: page.node
    }
    UiButton {
        id: start
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        width: Math.min(720, parent.width)
        height: 170
        size: Theme.title
        sign: "play"
        control: page.node.control("StartBtn")
        caption: page.node.control("StartText")

        Glint {
            delay: 900
            pause: 2600
            inset: 14
            corner: 40
            anchors.bottomMargin: 21 // the moving light must not cover the button's shadow
        }
    }
}
