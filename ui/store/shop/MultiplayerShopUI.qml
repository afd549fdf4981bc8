import QtQuick

// The shop with only its gem packs. The C++ class `MultiplayerShopUI` selects them.
ShopManager {}
