import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// Home: the player above, the pages in the middle, and their tabs below where there is more than one.
DesignSpace {
    id: home

    readonly property var pager: screen.control("tabViewScroll")

    Backdrop { name: "back/lamp.jpg" }
    HomePages {
        anchors.top: bar.bottom
        anchors.bottom: tabs.visible ? tabs.top : parent.bottom
        width: parent.width
        z: screen.locked ? 1 : 0 // the home page's shade lies over bar and tabs too
        node: home.pager
    }
    ProfileBar {
        id: bar
        width: parent.width
        node: screen.control("topBar")

        HomeNote {
            anchors.left: parent.left
            y: -height / 2
            dot: true
            control: bar.node.control("totalOnlineUser")
        }
    }
    HomeTabs {
        id: tabs
        anchors.bottom: parent.bottom
        width: parent.width
        node: home.pager
    }
    Spinner {
        anchors.centerIn: parent
        z: 1
        visible: screen.control("loading").shown
    }
}
