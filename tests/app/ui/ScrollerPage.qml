import QtQuick
import "controls"

// Twenty buttons in a vertical list. The item around the list counts horizontal swipes, like a pager.
DesignSpace {
    Item {
        objectName: "pager"
        property int swipes: 0
        anchors.fill: parent

        Scroller {
            objectName: "list"
            y: 200
            width: 1080
            height: 1000

            Column {
                Repeater {
                    model: screen.control("rows").rows
                    UiButton { width: 1000; height: 200; control: node.control("button") }
                }
            }
        }
        DragHandler {
            target: null
            yAxis.enabled: false
            onActiveChanged: if (active) ++parent.swipes
        }
    }
}
