import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card at the top of a screen, behind a phone's rectangular advert.
DesignSpace {
    Card {
        anchors.horizontalCenter: parent.horizontalCenter
        y: Theme.gap
        width: 600
        height: 500

        UiText {
            anchors.fill: parent
            anchors.margins: Theme.margin
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("label")
            color: Theme.secondaryText
        }
    }
}
