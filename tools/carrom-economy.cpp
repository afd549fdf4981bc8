// Shows what the numbers of the economy mean for players. Writes the result to `economy.md` in the folder
// with the numbers, and prints it.
//
// To try other numbers, change them in a copy of the folder.

#include "economy/Table.h"

#include <fstream>
#include <iostream>

int main(int count, char** words) try {
    constexpr int Players = 100; // simulated players of each kind
    if (count != 2) throw std::runtime_error("use: carrom-economy FOLDER");
    auto data = EconomyTable::read(words[1]);
    // The four parts show prices and rewards, the players' first month, bets on the hot wheel, and leagues.
    auto text = EconomyTable::worth(data) + EconomyTable::months(data, Players) +
                EconomyTable::bets(data, Players) + EconomyTable::leagues(data, Players);
    auto file = words[1] + std::string("/economy.md");
    if (!(std::ofstream(file) << text << std::flush)) throw std::runtime_error("can't write " + file);
    std::cout << text;
} catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 2;
}
