import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A player's statistics in three tabs: against the computer, in the campaign, and online.
//   `node`: a C++ `PlayerRecords`.
//   `tall`: the height of the area for the values.
Column {
    id: records

    property var node
    property real tall: 316
    readonly property var facts: ({
        Computer: [["CgameWon", "icons/cup.png"], ["CwinRate", "signs/dark/target.png"], ["totalPotted", "discs/queen.png"]],
        Challenge: [["C_level", "icons/crown.png"], ["C_starCollected", "icons/star-gold.png"], ["C_strikeRate", "signs/dark/target.png"],
                    ["awesome", ""]].slice(0, node.control("awesome").shown ? 4 : 3),
        Multiplayer: [["Total_Game_won", ""], ["Win_rate", ""], ["Total_winAmount", ""], ["Current_Streak", ""], ["Best_Streak", ""]]
    })[node.tab]
    readonly property bool many: facts.length > 3
    // Number of values in the first row.
    readonly property int above: many ? Math.ceil(facts.length / 2) : facts.length

    spacing: 16

    Segments {
        width: parent.width
        height: 116

        Repeater {
            model: [["Computer", "robot"], ["Challenge", "star"], ["Multiplayer", "globe"]]
            Segment {
                required property var modelData
                width: records.width / 3 - 3
                height: 116
                size: 52
                chosen: records.node.tab === modelData[0]
                control: records.node.control(modelData[0] + "Btn")
                caption: records.node.control(modelData[0] + "Text")
                signs: [modelData[1]]
            }
        }
    }
    Item {
        width: parent.width
        height: records.tall

        Repeater {
            model: records.facts

            NinePatch {
                id: tile
                required property int index
                required property var modelData
                readonly property var fact: records.node.control(modelData[0])
                readonly property bool below: index >= records.above
                readonly property int side: below ? records.facts.length - records.above : records.above
                readonly property int at: below ? index - records.above : index
                readonly property int place: LayoutMirroring.enabled ? side - 1 - at : at

                width: (records.width - (side - 1) * 14) / side
                height: records.many ? (records.tall - 14) / 2 : records.tall
                x: place * (width + 14)
                y: below ? height + 14 : 0
                name: "tray"
                slice: 44

                Column {
                    anchors.centerIn: parent
                    width: parent.width - 8
                    spacing: records.many ? 0 : 6

                    Picture {
                        anchors.horizontalCenter: parent.horizontalCenter
                        visible: !records.many
                        width: records.tall * 0.32
                        height: width
                        name: tile.modelData[1]
                    }
                    UiText {
                        x: 12
                        width: parent.width - 2 * x
                        height: records.many ? 64 : 72
                        horizontalAlignment: Text.AlignHCenter
                        text: tile.fact.text || "–"
                        size: records.many ? Theme.heading : Theme.heading + 6
                        bold: true
                        color: Theme.textOnGold
                    }
                    UiText {
                        x: 2
                        width: parent.width - 2 * x
                        height: 56
                        horizontalAlignment: Text.AlignHCenter
                        control: tile.fact.control("label")
                        size: Theme.small
                        color: Theme.secondaryTextOnWood
                    }
                }
            }
        }
    }
}
