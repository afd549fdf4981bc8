import QtQuick
import "qrc:/ui"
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
        node: home.pager
    }
    HomeBar {
        id: bar
        width: parent.width
        node: screen.control("topBar")
    }
    HomeTabs {
        id: tabs
        anchors.bottom: parent.bottom
        width: parent.width
        node: home.pager
    }
    Spinner {
        anchors.centerIn: parent
        visible: screen.control("loading").shown
    }
}
