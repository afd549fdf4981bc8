import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Test page that replaces the payment page of a phone's store. It shows the product and its price. The tester
// can buy, cancel, or let the payment fail.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        emblem: "shop"

        Column {
            width: parent.width
            spacing: Theme.gap

            UiText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                control: screen.control("message")
                size: Theme.body - 2
                color: Theme.secondaryText
            }
            Card {
                width: parent.width
                height: bill.height + 2 * Theme.gap

                Column {
                    id: bill
                    x: 36
                    width: parent.width - 2 * x
                    anchors.verticalCenter: parent.verticalCenter

                    Repeater {
                        model: screen.control("goods").rows

                        Item {
                            required property var node

                            width: bill.width
                            height: 96

                            UiText {
                                anchors.left: parent.left
                                anchors.right: amount.left
                                anchors.rightMargin: Theme.gap
                                height: parent.height
                                horizontalAlignment: Text.AlignLeft
                                control: node.control("nameTxt")
                                size: Theme.body
                            }
                            UiText {
                                id: amount
                                anchors.right: parent.right
                                width: Math.min(implicitWidth, parent.width / 2)
                                height: parent.height
                                control: node.control("amountTxt")
                                size: Theme.heading
                                bold: true
                                color: Theme.gold
                            }
                        }
                    }
                }
            }
            UiText {
                width: parent.width
                height: 130
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("priceTxt")
                size: Theme.title + 20
                bold: true
            }
            UiButton {
                width: parent.width
                style: Theme.positive
                control: screen.control("buyBtn")
                caption: screen.control("buyTxt")
            }
            Row {
                width: parent.width
                spacing: Theme.gap

                Repeater {
                    model: ["cancel", "fail"]

                    UiButton {
                        width: (parent.width - Theme.gap) / 2
                        style: Theme.secondary
                        size: Theme.body
                        control: screen.control(modelData + "Btn")
                        caption: screen.control(modelData + "Txt")
                    }
                }
            }
        }
    }
}
