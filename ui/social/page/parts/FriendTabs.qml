import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The tabs of the friends' page. Each tab has its own list of players.
//   `tabs`: the C++ `Friends::TabButton` objects, as a model.
//   `currentTab`: the name of the selected tab.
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
            width: bar.segmentWidth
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
