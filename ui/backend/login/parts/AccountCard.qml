import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card for an account that can be chosen: the player's name and progress.
//   `account`: a C++ `StatsComparisonPopup::Accounts`.
//   `popup`: the C++ `StatsComparisonPopup`.
Card {
    id: card

    property var account
    property var popup

    height: lines.height + 56
    chosen: account.Selected

    Column {
        id: lines
        x: 26
        y: 28
        width: parent.width - 2 * x
        opacity: card.chosen ? 1 : 0.8
        Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

        Avatar {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 230
            portrait: card.account.control("ProfileImage").source
            frame: card.chosen ? "brass" : "silver"
            hasTurn: card.chosen
        }
        UiText {
            width: parent.width
            height: 76
            horizontalAlignment: Text.AlignHCenter
            control: card.account.control("ProfileName")
            size: Theme.heading
            bold: true
        }
        UiText {
            width: parent.width
            height: 52
            horizontalAlignment: Text.AlignHCenter
            control: card.account.control("AccountName")
            size: Theme.small + 2
            color: Theme.gold
        }
        Item { width: 1; height: 16 }
        Repeater {
            model: [["level", "star-gold"], ["coins", "coin"], ["gems", "gem"], ["matches", "cup"], ["campaign", "crown"]]
            Item {
                id: line
                required property var modelData
                width: lines.width
                height: 78

                Rectangle { width: parent.width; height: 2; color: Theme.border; opacity: 0.7 }
                Picture {
                    id: icon
                    anchors.left: parent.left
                    anchors.verticalCenter: parent.verticalCenter
                    width: 52
                    height: width
                    name: "icons/" + line.modelData[1] + ".png"
                }
                UiText {
                    anchors.left: icon.right
                    anchors.leftMargin: 10
                    anchors.right: amount.left
                    anchors.rightMargin: 6
                    height: parent.height
                    horizontalAlignment: Text.AlignLeft
                    control: card.popup.control(line.modelData[0] + "Label")
                    size: Theme.small
                    color: Theme.secondaryText
                }
                UiText {
                    id: amount
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    text: card.account.control(line.modelData[0]).text || "–"
                    size: Theme.body - 2
                    bold: true
                }
            }
        }
    }
    Picture {
        anchors.right: parent.right
        anchors.margins: 14
        y: 14
        width: 84
        height: width
        name: "ui/round-green.png"
        scale: card.chosen ? 1 : 0
        Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }

        Picture { anchors.centerIn: parent; width: 44; height: width; name: "signs/check.png" }
    }
    Touch { control: card.account.control("ProfileBtn") }
    IconButton {
        anchors.left: parent.left
        anchors.leftMargin: 14
        y: 14
        width: 84
        sign: "info"
        control: card.account.control("CardBtn")
    }
}
