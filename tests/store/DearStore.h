#pragma once

#include "ReplaceService.h"
#include "store/purchases/DeviceStore.h"

/// A fake store that sells all products. Its prices are long texts, to test whether they fit on the screen.
struct DearStore : Object, DeviceStore {
    DearStore() { replaceService<DeviceStore>(*this); }
    void lookUp(std::vector<std::string>, Reply<bool> done) override { done(true); }
    std::string price(const std::string& product) const override {
        return product.starts_with("sale") ? "Rp 79.000,00" : "Rp 159.000,00";
    }
    void buy(const std::string&, Reply<bool>) override {}
    void confirm(const StoreReceipt&) override {}
};
