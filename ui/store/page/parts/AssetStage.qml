import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// An asset in the light, as it is met in a match.
//   offer: an AssetOffer's state
Item {
    id: stage

    property var offer
    readonly property var tint: [["#2f4a92", "#101c42"], ["#1296ac", "#062c44"]][offer.category] || ["#8a34c4", "#260c4c"]

    height: 760

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        border { color: Theme.brass; width: 4 }
        gradient: Gradient {
            GradientStop { position: 0; color: stage.tint[0] }
            GradientStop { position: 1; color: stage.tint[1] }
        }
    }
    Radiance {
        anchors.centerIn: parent
        width: 740
        beaming: stage.offer.category > 0
    }
    AssetLook {
        anchors.centerIn: parent
        width: 560
        offer: stage.offer
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 20
        width: parent.width - 80
        height: 50
        horizontalAlignment: Text.AlignHCenter
        control: screen.control("txtCategory")
        color: Theme.gold
    }
    Loader {
        anchors.fill: parent
        active: stage.offer.fresh
        sourceComponent: AssetFeast { burst: true }
    }
}
