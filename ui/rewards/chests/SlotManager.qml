import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The page of the home screen for chests: three niches for chests, and below them the cities where chests can
// be won. Everything is loaded in the background, so that the swipe to this page doesn't stutter.
Item {
    id: page

    readonly property real contentWidth: Math.min(width, 1240)
    readonly property real minimumCitiesHeight: 672
    readonly property real extraHeight: Math.max(0, height - 640 - minimumCitiesHeight)
    readonly property var comingSoon: screen.control("comingSoon")

    Lettering {
        anchors.centerIn: parent
        visible: page.comingSoon.shown
        text: page.comingSoon.text
        size: Theme.huge
        maximumWidth: page.contentWidth - 2 * Theme.gap
    }

    Row {
        id: niches
        visible: !page.comingSoon.shown
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(page.extraHeight * 0.2)
        z: 1 // a chest that is opened flies above all other items
        spacing: Math.round((page.contentWidth - 3 * 348) / 4)

        Repeater {
            model: screen.control("Slots_List").rows
            Loader {
                id: nicheLoader
                required property var node
                required property int index
                width: 348
                height: 640
                z: screen.opened === index ? 1 : 0 // a chest that is opened flies above the other niches
                asynchronous: true
                sourceComponent: SlotNiche {
                    slot: nicheLoader.node
                    leaving: screen.opened === nicheLoader.index
                }
            }
        }
    }
    Loader {
        active: !page.comingSoon.shown
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(niches.y + 640 + page.extraHeight * 0.24)
        width: page.contentWidth - 2 * 24
        height: page.minimumCitiesHeight + Math.round(page.extraHeight * 0.36)
        asynchronous: true
        sourceComponent: CityShelf {
            minimumHeight: page.minimumCitiesHeight
            node: screen.control("chestCities")
            title: screen.control("citiesTitle")
        }
    }
}
