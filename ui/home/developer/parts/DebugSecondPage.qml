import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Second page of the scene with developer tools: switches, match options, shop catalogues, and buttons that
// report a test error.
//   `node`: the C++ object of the page.
Column {
    id: page

    property var node

    width: parent.width
    spacing: 14

    DebugSection {
        id: switches
        title: "Switches"

        Repeater {
            model: [["toggleFirebaseAnalyatics", "Analytics", "into the log"],
                    ["toggleBigQueryLogging", "Match rows", "into the log"],
                    ["toggleEnableTutorial", "Tutorials", "at the next start"],
                    ["toggleUnlockAssets", "Assets", "shown as owned"],
                    ["toggleBoardAids", "Board aids", "in local matches"]]
            DebugSwitch {
                required property var modelData
                width: switches.half
                node: page.node.control(modelData[0])
                text: modelData[1]
                note: modelData[2]
            }
        }
    }
    DebugSection {
        id: match
        title: "Match"

        Item {
            width: match.whole
            height: 96

            UiText {
                x: 8
                width: step.x - 28
                height: parent.height
                control: page.node.control("aiTierTXT")
                size: Theme.body - 4
            }
            DebugButton {
                id: step
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                width: match.third
                control: page.node.control("aiTierBtn")
                text: "Next tier"
            }
        }
        Repeater {
            model: [["localPattern", "Offline token pattern"], ["localPatternRot", "Its rotation (0: both by chance)"],
                    ["onlinePattern", "Online token pattern"], ["onlinePatternRot", "Its rotation"]]
            DebugEntry {
                required property var modelData
                width: match.half
                node: page.node.control(modelData[0])
                text: modelData[1]
            }
        }
    }
    DebugSection {
        id: catalogues
        readonly property var entries: page.node.control("catalogues")
        visible: entries.shown
        title: "Fetch a catalogue by its id"

        Repeater {
            model: [["limitedSale", "Limited sale"], ["ontTimeSale", "One-time sale"], ["shopCongifId", "Shop"]]
            DebugEntry {
                required property var modelData
                width: catalogues.third
                node: catalogues.entries.control(modelData[0])
                text: modelData[1]
            }
        }
    }
    DebugSection {
        id: tools
        title: "Tools and test errors"

        Repeater {
            model: [["internetBtn", "Ping"], ["remoteConfigBtn", "Log config"], ["updateBtn", "Update"],
                    ["CrashlyticsBtn", "Crash"], ["Crash", "Memory"], ["whileLoop", "Endless loop"]]
            DebugButton {
                required property var modelData
                width: tools.third
                control: page.node.control(modelData[0])
                text: modelData[1]
            }
        }
    }
}
