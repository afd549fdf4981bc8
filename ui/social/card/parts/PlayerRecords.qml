import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A player's statistics in three tabs: against the computer, in the campaign, and online.
//   `node`: a C++ `PlayerRecords`.
//   `valuesHeight`: the height of the area for the values.
Column {
    id: records

    property var node
    property real valuesHeight: 316
    readonly property var facts: ({
        Computer: [["CgameWon", "icons/cup.png"], ["CwinRate", "signs/dark/target.png"], ["totalPotted", "discs/queen.png"]],
        Challenge: [["C_level", "icons/crown.png"], ["C_starCollected", "icons/star-gold.png"], ["C_strikeRate", "signs/dark/target.png"],
                    ["awesome", ""]].slice(0, node.control("awesome").shown ? 4 : 3),
        Multiplayer: [["Total_Game_won", ""], ["Win_rate", ""], ["Total_winAmount", ""], ["Current_Streak", ""], ["Best_Streak", ""]]
    })[node.tab]
    readonly property bool hasTwoRows: facts.length > 3
    // Number of values in the first row.
    readonly property int firstRowCount: hasTwoRows ? Math.ceil(facts.length / 2) : facts.length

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
        height: records.valuesHeight

        Repeater {
            model: records.facts

            NinePatch {
                id: tile
                required property int index
                required property var modelData
                readonly property var fact: records.node.control(modelData[0])
                readonly property bool isInSecondRow: index >= records.firstRowCount
                readonly property int columnCount: isInSecondRow ? records.facts.length - records.firstRowCount : records.firstRowCount
                readonly property int indexInRow: isInSecondRow ? index - records.firstRowCount : index
                readonly property int column: LayoutMirroring.enabled ? columnCount - 1 - indexInRow : indexInRow

                width: (records.width - (columnCount - 1) * 14) / columnCount
                height: records.hasTwoRows ? (records.valuesHeight - 14) / 2 : records.valuesHeight
                x: column * (width + 14)
                y: isInSecondRow ? height + 14 : 0
                name: "tray"
                slice: 44

                Column {
                    anchors.centerIn: parent
                    width: parent.width - 8
                    spacing: records.hasTwoRows ? 0 : 6

                    Picture {
                        anchors.horizontalCenter: parent.horizontalCenter
                        visible: !records.hasTwoRows
                        width: records.valuesHeight * 0.32
                        height: width
                        name: tile.modelData[1]
                    }
                    UiText {
                        x: 12
                        width: parent.width - 2 * x
                        height: records.hasTwoRows ? 64 : 72
                        horizontalAlignment: Text.AlignHCenter
                        text: tile.fact.text || "–"
                        size: records.hasTwoRows ? Theme.heading : Theme.heading + 6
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
