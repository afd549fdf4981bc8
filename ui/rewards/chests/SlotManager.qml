import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The page of the home screen for chests: three niches for chests, and below them the cities where chests can
// be won. Everything is loaded in the background, so that the swipe to this page doesn't stutter.
Item {
    id: page

    readonly property real wide: Math.min(width, 1240)
    readonly property real least: 672 // minimum height of the cities' panel
    readonly property real spare: Math.max(0, height - 640 - least)
    readonly property var soon: screen.control("comingSoon")

    Lettering {
        anchors.centerIn: parent
        visible: page.soon.shown
        text: page.soon.text
        size: Theme.huge
        maximumWidth: page.wide - 2 * Theme.gap
    }

    Row {
        id: niches
        visible: !page.soon.shown
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(page.spare * 0.2)
        z: 1 // a chest that is opened flies above all other items
        spacing: Math.round((page.wide - 3 * 348) / 4)

        Repeater {
            model: screen.control("Slots_List").rows
            Loader {
                id: place
                required property var node
                required property int index
                width: 348
                height: 640
                z: screen.opened === index ? 1 : 0 // a chest that is opened flies above the other niches
                asynchronous: true
                sourceComponent: SlotNiche {
                    slot: place.node
                    leaving: screen.opened === place.index
                }
            }
        }
    }
    Loader {
        active: !page.soon.shown
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(niches.y + 640 + page.spare * 0.24)
        width: page.wide - 2 * 24
        height: page.least + Math.round(page.spare * 0.36)
        asynchronous: true
        sourceComponent: CityShelf {
            least: page.least
            node: screen.control("chestCities")
            title: screen.control("citiesTitle")
        }
    }
}
