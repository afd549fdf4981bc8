import QtQuick
import "qrc:/ui/controls"
import "parts"

// Popup in which the player chooses a match. The first page has the variants, the second page the computer's
// strength and the look of the board.
DesignSpace {
    PopupFrame {
        id: popup
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: screen.emblem
        panelWidth: 1000
        panelHeight: Math.max(1200, Math.min(height - 200, 1900))

        Item {
            id: pages

            readonly property var variants: screen.control("panel1")
            readonly property var strength: screen.control("dificultyPopup")

            anchors.fill: parent
            // When the page changes, the old page shrinks and fades out. Then the new page appears.
            scale: screen.turning ? 0.9 : 1
            opacity: screen.turning ? 0 : 1
            Behavior on scale { NumberAnimation { duration: 100 } }
            Behavior on opacity { NumberAnimation { duration: 100 } }

            ChooserVariants {
                anchors.fill: parent
                visible: pages.variants.shown
                node: pages.variants
            }
            ChooserStrength {
                anchors.fill: parent
                visible: pages.strength.shown
                node: pages.strength
                caption: screen.control("TXT_ComputerAlt")
                sizeCaption: screen.control("sizeText")
                photo: ({ BW: "carrom", FREESTYLE: "freestyle", DISCPOOL: "discpool" })[screen.variant]
            }
        }
        IconButton {
            x: popup.LayoutMirroring.enabled ? parent.width - width + 6 : -6
            y: -120
            width: 96
            sign: "info"
            control: screen.control("infoBtn")
        }
    }
}
