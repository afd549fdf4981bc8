#include "server/records/PlainRequest.h"

std::string PlainRequest::parameter(std::string_view name) const {
    auto all = "&" + query, begins = "&" + std::string(name) + "=";
    auto from = all.find(begins);
    if (from == all.npos) return {};
    from += begins.size();
    return all.substr(from, all.find('&', from) - from);
}

Json PlainRequest::json() const {
    auto tree = Tree::parse(body);
    if (!tree.is_object()) throw Refusal("the body is no JSON object");
    return tree;
}
