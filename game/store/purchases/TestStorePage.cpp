#include "store/purchases/TestStorePage.h"

#include "shared/Formatter.h"

namespace {

/// Maps the server's names for kinds of goods to translation keys.
const TextMap<std::string> names{{"coins", "account_coins"},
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

TestStorePage::TestStorePage(const TestStore::Article& article, Reply<Choice> chosen)
    : PopupAnimation("TestStorePage", Show_Time, Layer::Advert), chosen(std::move(chosen)) {
    for (auto& [kind, amount] : article.gives) {
        auto& good = goods.add();
        auto* name = names.find(kind);
        name ? good.nameTxt.term(*name) : void(good.nameTxt = kind);
        bool isNumbered = kind == "asset" || kind == "deal" || kind == "piggy"; // `amount` is an id then
        if (!isNumbered) good.amountTxt = Formatter::FullNumber(amount);
    }
    priceTxt = article.price;
    buyBtn.onClick = [this] { choose(Choice::Buy); };
    cancelBtn.onClick = [this] { choose(Choice::Cancel); };
    failBtn.onClick = [this] { choose(Choice::Fail); };
    app().hold(this);
}

void TestStorePage::choose(Choice what) {
    choice = what;
    HideAnim();
}

void TestStorePage::destroyed() {
    PopupAnimation::destroyed();
    chosen(choice);
}
