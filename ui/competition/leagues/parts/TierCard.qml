import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card for a league tier: its badge, and the gems for the best ranks.
//   `tier`: a C++ `LeagueInfoPages::Tier`.
Card {
    id: card

    property var tier
    readonly property var ranks: [
        { gems: "Rank1Gem", name: "1" }, { gems: "Rank2Gem", name: "2–5" }, { gems: "Rank6Gem", name: "6–10" }
    ]

    height: 470
    chosen: tier.isOwn

    Picture {
        anchors.centerIn: badge
        width: badge.width * 1.5
        height: width
        opacity: 0.6
        name: "ui/rays.png"
    }
    Picture {
        id: badge
        anchors.left: parent.left
        anchors.leftMargin: 40
        y: 30
        width: 300
        height: width
        name: "league/" + card.tier.tier + ".png"
    }
    UiText {
        anchors.horizontalCenter: badge.horizontalCenter
        y: badge.y + badge.height + 6
        width: 350
        height: 84
        horizontalAlignment: Text.AlignHCenter
        control: card.tier.control("name")
        size: Theme.heading + 4
        bold: true
        color: Theme.gold
    }
    Column {
        id: rankColumn
        anchors.left: badge.right
        anchors.leftMargin: 50
        anchors.right: parent.right
        anchors.rightMargin: 36
        y: stayText.visible ? 30 : (parent.height - height) / 2
        spacing: 12

        Repeater {
            model: card.ranks

            Rectangle {
                id: rankRow
                required property var modelData
                width: parent.width
                height: 104
                radius: 20
                color: "#50000000"

                UiText {
                    anchors.left: parent.left
                    anchors.leftMargin: 28
                    width: 150
                    height: parent.height
                    horizontalAlignment: Text.AlignLeft
                    text: rankRow.modelData.name
                    size: Theme.body + 8
                    color: Theme.secondaryText
                    bold: true
                }
                Picture {
                    anchors.right: number.left
                    anchors.rightMargin: 16
                    anchors.verticalCenter: parent.verticalCenter
                    width: 64
                    height: width
                    name: "icons/gem.png"
                }
                UiText {
                    id: number
                    anchors.right: parent.right
                    anchors.rightMargin: 30
                    width: 110
                    height: parent.height
                    horizontalAlignment: Text.AlignLeft
                    control: card.tier.control(rankRow.modelData.gems)
                    size: Theme.heading
                    bold: true
                }
            }
        }
    }
    UiText {
        id: stayText
        anchors.left: rankColumn.left
        anchors.right: rankColumn.right
        y: 376
        height: 70
        horizontalAlignment: Text.AlignHCenter
        control: card.tier.control("StayInTopText")
        color: Theme.secondaryText
    }
}
