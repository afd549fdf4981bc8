import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The first page for choosing a match: the number of players, and the three variants of the game. The
// variants fill the remaining height.
//   `node`: the C++ object of the page, see `ChooseModePopUp`.
Item {
    id: page

    property var node
    readonly property var tabs: node.control("togglesBtn")
    readonly property var options: tabs.control("teamOptions")

    component Discs: Item { // tokens that represent the players of a team
        id: team
        property int count
        property string kind
        width: 38 + 26 * count
        height: 60
        Repeater {
            model: team.count
            TokenFace {
                x: 32 + 26 * index
                y: 30
                diameter: 56
                kind: team.kind
            }
        }
    }

    Column {
        id: choices
        width: parent.width
        spacing: 20

        Segments {
            id: sizes
            readonly property int shown: page.tabs.control("Tab_1").shown ? 2 : 1
            readonly property bool isSecond: teamTab.chosen
            onIsSecondChanged: growAnimation.restart()
            NumberAnimation { id: growAnimation; target: sizes; property: "scale"; from: 0.5; to: 1; duration: 300; easing.type: Easing.OutExpo }
            width: parent.width
            visible: page.tabs.shown

            Segment {
                width: parent.width / sizes.shown
                height: parent.height
                control: page.tabs.control("Tab_1")
                caption: page.tabs.control("Btn_1_Text")
                Discs { count: 1; kind: "white" }
                Discs { count: 1; kind: "black" }
            }
            Segment {
                id: teamTab
                width: parent.width / sizes.shown
                height: parent.height
                control: page.tabs.control("Tab_2")
                caption: page.tabs.control("Btn_2_Text")
                Discs { count: 2; kind: "white" }
                Discs { count: 2; kind: "black" }
            }
        }
        Segments {
            width: parent.width
            visible: page.options.shown

            Repeater {
                model: [{ tick: "VSDUO", signs: ["person", "person", "|", "person", "person"] },
                        { tick: "DUO", signs: ["person", "person", "|", "robot", "robot"] },
                        { tick: "VSSOLO", signs: ["person", "robot", "|", "person", "robot"] }]
                Segment {
                    required property var modelData
                    width: parent.width / 3
                    height: parent.height
                    control: page.options.control(modelData.tick)
                    chosen: page.options.tick === modelData.tick
                    signs: modelData.signs
                    size: 48
                }
            }
        }
    }
    Card { // covers the second tab while matches of four aren't available yet
        readonly property var comingSoonText: page.tabs.control("_2Vs2ComingSoon")
        x: page.LayoutMirroring.enabled ? 0 : page.width / 2
        y: sizes.y
        width: page.width / 2
        height: sizes.height
        visible: comingSoonText.shown
        UiText {
            anchors.fill: parent
            anchors.margins: 16
            horizontalAlignment: Text.AlignHCenter
            control: parent.comingSoonText
            color: Theme.secondaryText
        }
    }
    Column {
        id: cards

        readonly property real cardHeight: (page.height - y - 2 * spacing) / 3

        y: choices.height + 30
        width: parent.width
        spacing: 24

        Repeater {
            model: [{ button: "CarromBWBtn", text: "BWText", hours: "BWMode", photo: "carrom" },
                    { button: "FreeStyleBtn", text: "FreestyleText", hours: "FreestyleMode", photo: "freestyle" },
                    { button: "DiscPoolBtn", text: "DiscpoolText", hours: "DiscpoolMode", photo: "discpool" }]
            ChooserVariant {
                required property var modelData
                required property int index
                width: cards.width
                height: cards.cardHeight
                control: page.node.control(modelData.button)
                caption: page.node.control(modelData.text)
                hours: page.node.control(modelData.hours)
                photo: modelData.photo
                delay: 70 * index
            }
        }
    }
}
