import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Whom the list shows.
//   tabs: a model of the tabs' states    currentTab: the chosen one's name
Segments {
    id: bar

    property var tabs
    property string currentTab
    readonly property var names: ["Social", "Buddies", "Recent"]

    Repeater {
        model: bar.tabs
        Segment {
            id: tab
            required property var node
            required property int index
            visible: node.shown
            width: bar.share
            height: bar.height
            control: node.control("btn")
            caption: node.control("title")
            chosen: bar.names[index] === bar.currentTab
            signs: [["globe", "friends", "clock"][index]]
            size: 56

            Badge {
                parent: tab
                x: tab.width - width - 14
                y: -6
                count: tab.node.count
            }
        }
    }
}
