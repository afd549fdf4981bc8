import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// All that was in the chest, side by side. Whoever has hurried sees it here.
Item {
    Lettering {
        id: title
        anchors.horizontalCenter: parent.horizontalCenter
        y: shelf.y - height - 60
        text: screen.control("collectAllAssets").text
        size: Theme.huge * 1.2
        widest: 980
    }
    Grid {
        id: shelf
        anchors.centerIn: parent
        columns: all.count === 4 ? 2 : Math.min(3, all.count)
        spacing: 26

        Repeater {
            id: all
            model: screen.control("cards").rows

            Item {
                id: place
                required property var modelData
                required property int index
                width: 318
                height: 444
                CardFace {
                    scale: 0.53
                    transformOrigin: Item.TopLeft
                    card: place.modelData
                }
                NumberAnimation on scale {
                    from: 0.3
                    to: 1
                    duration: Theme.swift + place.index * 50
                    easing.type: Theme.spring
                }
            }
        }
    }
}
