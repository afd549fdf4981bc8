import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The chests' page: three lit niches, and below them where the next chests come from. A longer page gives the niches
// more room, a wider one leaves it at the sides.
Item {
    id: page

    readonly property real wide: Math.min(width, 1240)
    readonly property real spare: Math.max(0, height - niches.height - cities.height)

    Row {
        id: niches
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(Math.min(60, page.spare * 0.3))
        spacing: Math.round((page.wide - 3 * 348) / 4)

        Repeater {
            model: screen.control("Slots_List").rows
            SlotNiche {
                required property var node
                required property int index
                slot: node
                leaving: screen.opened === index
                away: (page.width / 2 - (niches.x + x + width / 2)) / 1
            }
        }
    }
    CityShelf {
        id: cities
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round(niches.y + niches.height + Math.min(70, page.spare * 0.4))
        width: page.wide - 2 * 24
        node: screen.control("chestCities")
        title: screen.control("citiesTitle")
    }
}
