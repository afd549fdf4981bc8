import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "../page/parts"

// Popup for store items on sale, such as boards. Each item has a page with a large view and a button with its
// price.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        panelWidth: 960

        UiText {
            width: parent.width
            height: 50
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("remainingTime")
            color: Theme.secondaryText
        }
        Carousel {
            y: 50
            width: parent.width
            pageHeight: 1130
            pages: screen.control("panels")
            page: Component {
                Column {
                    id: panel

                    readonly property var offer: parent.node.control("offer")

                    spacing: 20

                    AssetStage {
                        width: parent.width
                        height: width
                        offer: panel.offer
                        qualities: panel.parent.node.control("qualities")
                    }
                    UiText {
                        width: parent.width
                        height: 72
                        horizontalAlignment: Text.AlignHCenter
                        control: panel.offer.control("txtName")
                        size: Theme.title
                        bold: true
                    }
                    Repeater {
                        model: [["iapBtn", "iapAmountTxt"], ["use", "useText"], ["purchase", "price"], ["adsWatchBtn", "totalAds"]]
                        UiButton {
                            required property var modelData
                            anchors.horizontalCenter: parent ? parent.horizontalCenter : undefined
                            width: 560
                            size: Theme.title
                            style: Theme.positive
                            control: panel.offer.control(modelData[0])
                            caption: panel.offer.control(modelData[1])
                        }
                    }
                }
            }

            UiButton {
                anchors.centerIn: parent
                width: parent.width
                style: Theme.secondary
                control: screen.control("shopBtn")
                caption: screen.control("shopTxt")
            }
        }
    }
}
