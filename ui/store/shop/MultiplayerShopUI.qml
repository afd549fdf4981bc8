import QtQuick

// The shop with only its gem packs.
ShopManager {}
