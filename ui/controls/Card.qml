import QtQuick

// A raised surface on a panel: a list's row, an offer, a choice.
//   chosen: gold frame    Touchable cards hold a Touch.
NinePatch {
    property bool chosen: false

    name: chosen ? "card-gold" : "card"
    slice: 66
    margin: 20
}
