import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup that explains the leagues: first the rules of promotion and relegation, then the gems for each tier.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "trophy"
        panelWidth: 1000

        Carousel {
            width: parent.width
            pageHeight: 960
            pages: screen.control("pages")
            page: Component {
                Item {
                    id: page

                    readonly property var node: parent.node

                    WeekRules {
                        width: parent.width
                        visible: tiers.count === 0
                    }
                    Column {
                        width: parent.width
                        spacing: 20

                        Repeater {
                            id: tiers
                            model: page.node.control("tiers").rows
                            TierCard {
                                required property var node
                                tier: node
                                width: parent.width
                            }
                        }
                    }
                }
            }
        }
    }
}
