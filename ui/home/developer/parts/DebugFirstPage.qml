import QtQuick

// First page of the scene with developer tools: the switch for developer mode, the app's current settings,
// and tests.
//   `node`: the C++ object of the page.
Column {
    id: page

    property var node

    visible: node.shown
    width: parent.width
    spacing: 16

    DebugSection {
        id: mode
        title: "Mode"

        DebugSwitch {
            width: mode.whole
            node: page.node.control("DevModeOnOff")
            text: "DevMode"
            note: "Prints analytics, and lets you set the computer's tier"
        }
        DebugFact {
            visible: node.shown
            width: mode.whole
            node: page.node.control("LevelFileName")
            text: "Level file"
        }
        DebugEntry {
            width: mode.whole
            node: page.node.control("databasefield")
            text: "Database id"
        }
    }
    DebugSection {
        id: ads
        readonly property var ids: page.node.control("adIds")
        visible: ids.shown
        title: "Ad units"

        Repeater {
            model: [["BannerId", "Banner"], ["InterstitialId", "Interstitial"], ["RectangleId", "Rectangle"],
                    ["RewardId", "Rewarded"], ["RewardId3", "Timeline"]]
            DebugFact {
                required property var modelData
                width: ads.whole
                node: ads.ids.control(modelData[0])
                text: modelData[1]
            }
        }
    }
    DebugSection {
        id: notifications
        title: "Notifications"

        DebugButton {
            width: notifications.half
            control: page.node.control("TestNotificationBtn")
            sign: "bell"
            text: "Test notification"
        }
    }
    DebugSection {
        id: errors
        title: "Report a test error"

        Repeater {
            model: [["ThrowCrash", "Exception"], ["CrashNativeCode", "Native code"], ["ProcessCrash", "Process"],
                    ["NullPointerException", "Null pointer"]]
            DebugButton {
                required property var modelData
                width: page.node.control("CrashNativeCode").shown ? errors.half : errors.third
                control: page.node.control(modelData[0])
                text: modelData[1]
            }
        }
    }
}
