#pragma once

#include "shell/popups/PagedPopup.h"

/// The store's information: how its things are come by, and what they are for.
class AssetInfo : public PagedPopup {
public:
    AssetInfo();

    Text title{*this, "title", "INFO"};
    List<PhotoPage> pages{*this, "pages"};
    Button closeBtn{*this, "closeBtn"};

private:
    int pageCount() const override { return int(pages.size()); }
};
