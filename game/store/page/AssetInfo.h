#pragma once

#include "shell/popups/PagedPopup.h"

/// Popup that explains how to get items, and how they are used.
class AssetInfo : public PagedPopup {
public:
    AssetInfo();

    Text title{*this, "title", "INFO"};
    List<PhotoPage> pages{*this, "pages"};
    Button closeBtn{*this, "closeBtn"};

private:
    int pageCount() const override { return int(pages.size()); }
};
