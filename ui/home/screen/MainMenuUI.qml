import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// The home screen: the player's bar at the top, the current page in the middle, and tabs at the bottom. The
// tabs are hidden if there is only one page.
DesignSpace {
    id: home

    readonly property var pager: screen.control("tabViewScroll")

    Backdrop { name: "back/lamp.jpg" }
    HomePages {
        anchors.top: bar.bottom
        anchors.bottom: tabs.visible ? tabs.top : parent.bottom
        width: parent.width
        // While a new player may tap only one button, the home page also dims the bar and the tabs. So it
        // must be in front of them.
        z: screen.locked ? 1 : 0
        node: home.pager
    }
    ProfileBar {
        id: bar
        width: parent.width
        node: screen.control("topBar")

        HomeNote {
            anchors.left: parent.left
            y: -height / 2
            showsDot: true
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
