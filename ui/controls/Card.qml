import QtQuick

// A raised surface on a panel, such as a row of a list, an offer or a choice. To make a card respond to taps,
// add a `Touch` to it.
//   `chosen`: draws a gold frame.
NinePatch {
    property bool chosen: false

    name: chosen ? "card-gold" : "card"
    slice: 66
    margin: 20
}
