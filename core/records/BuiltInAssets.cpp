#include "records/BuiltInAssets.h"

namespace {

using enum AssetType;
using enum AssetCategory;

struct Row {
    int id;
    AssetType type;
    AssetCategory category;
    const char* name;
    const char* currency;
    int price;
    const char *betRoom, *priority;
    int pieces;
};

// clang-format off
constexpr Row rows[] = {
    {1, STRIKER, STANDARD, "Casino", "c", 15000, "-", "-", 25},
    {10, STRIKER, EPIC, "Crown", "c", 135000, "2,3,4", "-", 100},
    {12, STRIKER, EPIC, "Vega", "g", 300, "3,4", "-", 65},
    {13, THEME, STANDARD, "Teal", "c", 20000, "-", "0", 20},
    {14, THEME, STANDARD, "Aina", "c", 25000, "-", "1", 20},
    {15, THEME, STANDARD, "Asena", "c", 30000, "-", "2", 30},
    {17, THEME, RARE, "Colorido", "c", 40000, "1,2,3,4", "5", 50},
    {19, THEME, RARE, "Arnar", "c", 70000, "1,2,3,4", "7", 70},
    {2, STRIKER, STANDARD, "Maze", "c", 25000, "-", "-", 25},
    {20, THEME, RARE, "Anish", "c", 90000, "3,4", "8", 70},
    {22, THEME, EPIC, "Mandala", "c", 150000, "2,3,4", "10", 100},
    {23, THEME, EPIC, "Sherwood", "g", 270, "3,4", "11", 70},
    {25, PUCK, STANDARD, "Azure", "c", 12000, "-", "-", 25},
    {26, PUCK, STANDARD, "Viola", "c", 20000, "-", "-", 30},
    {28, PUCK, STANDARD, "Blaine", "c", 30000, "-", "-", 40},
    {29, PUCK, RARE, "Tricolor", "c", 40000, "1,2,3,4", "-", 40},
    {3, STRIKER, STANDARD, "Doughnut", "c", 30000, "-", "-", 25},
    {31, PUCK, RARE, "Soccer", "c", 50000, "1,2,3,4", "-", 50},
    {32, PUCK, RARE, "Neon", "c", 60000, "1,2,3,4", "-", 70},
    {35, PUCK, EPIC, "Hart", "g", 150, "2,3,4", "-", 90},
    {36, PUCK, EPIC, "Aster", "g", 200, "3,4", "-", 60},
    {37, FRAME, STANDARD, "Neon", "c", 12000, "-", "-", 25},
    {38, FRAME, STANDARD, "Lambent", "c", 25000, "-", "-", 25},
    {39, FRAME, STANDARD, "Shimmer", "c", 30000, "-", "-", 30},
    {41, FRAME, RARE, "Dessert", "c", 70000, "1,2,3,4", "-", 35},
    {43, FRAME, RARE, "Football", "c", 85000, "1,2,3,4", "-", 50},
    {44, FRAME, RARE, "Roost", "c", 80000, "1,2,3,4", "-", 50},
    {47, FRAME, EPIC, "Dazzle", "g", 180, "2,3,4", "-", 90},
    {48, FRAME, EPIC, "Flare", "g", 250, "3,4", "-", 50},
    {49, AVATAR, STANDARD, "Luke", "c", 15000, "-", "-", 5},
    {50, AVATAR, STANDARD, "Chloe", "c", 15000, "-", "-", 5},
    {56, AVATAR, STANDARD, "Jabbar", "c", 36000, "-", "-", 5},
    {57, AVATAR, STANDARD, "Ileana", "c", 36000, "-", "-", 5},
    {58, AVATAR, STANDARD, "Eder", "c", 54000, "-", "-", 5},
    {6, STRIKER, RARE, "Rangoli", "c", 50000, "1,2,3,4", "-", 60},
    {60, AVATAR, STANDARD, "Fred", "c", 60000, "-", "-", 5},
    {63, AVATAR, STANDARD, "Axel", "c", 90000, "-", "-", 5},
    {65, AVATAR, STANDARD, "Scarlett", "c", 90000, "-", "-", 5},
    {67, AVATAR, STANDARD, "Luca", "c", 120000, "-", "-", 5},
    {7, STRIKER, RARE, "Peacock", "c", 60000, "1,2,3,4", "-", 70},
    {70, AVATAR, STANDARD, "Aqil", "c", 240000, "-", "-", 5},
    {71, AVATAR, STANDARD, "Medusa", "c", 270000, "-", "-", 5},
    {72, AVATAR, STANDARD, "Alexander", "c", 270000, "-", "-", 5},
    {79, STRIKER, WELCOME_REWARD, "Blaze", "w", 70, "-", "-", 1},
    {8, STRIKER, RARE, "Champion", "c", 70000, "1,2,3,4", "-", 85},
    {80, THEME, WELCOME_REWARD, "Glitz", "w", 65, "-", "4", 1},
    {81, PUCK, WELCOME_REWARD, "NeonGreen", "w", 50, "-", "-", 1},
    {82, PUCK, WELCOME_REWARD, "NeonRed", "w", 50, "-", "-", 1},
    {83, AVATAR, WELCOME_REWARD, "Nick", "w", 60, "-", "-", 1},
    {84, AVATAR, WELCOME_REWARD, "Amelia", "w", 55, "-", "-", 1},
    {85, FRAME, WELCOME_REWARD, "Radiant", "w", 50, "-", "-", 1},
    {86, THEME, IAP, "Aiman", "w", 5, "-", "-", 1},
    {87, STRIKER, IAP, "Chand", "w", 7, "-", "-", 1},
    {88, FRAME, IAP, "Zahi", "w", 7, "-", "-", 1},
};
// clang-format on

/// Returns the first version of the app that has the item. The catalogue has grown twice since its first
/// version.
int firstVersionWith(int id) {
    constexpr int FirstOfSecondVersion = 79, FirstOfThirdVersion = 86;
    if (id >= FirstOfThirdVersion) return 715;
    return id >= FirstOfSecondVersion ? 690 : 675;
}

Assets makeCatalogue() {
    Assets catalogue;
    for (auto& row : rows) {
        int version = firstVersionWith(row.id);
        AssetConfig asset{.id = row.id,
                          .assetCost = {.type = row.currency, .value = row.price},
                          .betRoom = row.betRoom,
                          .category = row.category,
                          .AssetName = row.name,
                          .priority = row.priority,
                          .pieces = row.pieces,
                          .type = row.type,
                          .version = {version, version}}; // the same for Android and iOS

        // These items are sold for money until this day. The server's data can set a later one.
        if (row.category == IAP) {
            asset.saleEndDate = "2022-06-05";
            asset.isOnSale = 1;
        }
        catalogue[std::to_string(row.id)] = std::move(asset);
    }
    return catalogue;
}

} // namespace

const Assets& builtInAssets() {
    static const Assets catalogue = makeCatalogue();
    return catalogue;
}
