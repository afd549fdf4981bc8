#include "store/purchases/TestStorePage.h"

#include "shared/Formatter.h"

namespace {

/// Maps the server's names for kinds of goods to translation keys.
const TextMap<std::string> goodsTerms{{"coins", "account_coins"},
                                      {"gems", "account_gems"},
                                      {"booster", "test_store_booster"},
                                      {"voice", "test_store_voice"},
                                      {"buddy", "test_store_buddy"},
                                      {"recent", "test_store_recent"},
                                      {"bumperspin", "test_store_bumperspin"},
                                      {"bumpershot", "test_store_bumpershot"},
                                      {"asset", "test_store_asset"},
                                      {"deal", "Deals"},
                                      {"piggy", "money_box"}};

} // namespace

TestStorePage::TestStorePage(const TestStore::Article& article, Reply<Choice> onChoice)
    : PopupAnimation("TestStorePage", Show_Time, Layer::Advert), onChoice(std::move(onChoice)) {
    for (auto& [kind, amount] : article.contents) {
        auto& good = goods.add();
        auto* name = goodsTerms.find(kind);
        if (name)
            good.nameTxt.term(*name);
        else
            good.nameTxt = kind;
        bool isId = kind == "asset" || kind == "deal" || kind == "piggy"; // `amount` is an id then
        if (!isId) good.amountTxt = Formatter::FullNumber(amount);
    }
    priceTxt = article.price;
    buyBtn.onClick = [this] { choose(Choice::Buy); };
    cancelBtn.onClick = [this] { choose(Choice::Cancel); };
    failBtn.onClick = [this] { choose(Choice::Fail); }; // simulates a payment that fails
    app().pauseTime(this);
}

/// Stores the player's choice and closes the page. `destroyed` then reports the choice.
void TestStorePage::choose(Choice newChoice) {
    choice = newChoice;
    HideAnim();
}

void TestStorePage::destroyed() {
    PopupAnimation::destroyed();
    onChoice(choice);
}
