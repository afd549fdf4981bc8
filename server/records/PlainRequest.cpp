#include "server/records/PlainRequest.h"

std::string PlainRequest::parameter(std::string_view name) const {
    // With the "&" before it, the name can't match the end of a longer name.
    auto parameters = "&" + query, prefix = "&" + std::string(name) + "=";
    auto start = parameters.find(prefix);
    if (start == parameters.npos) return {};
    start += prefix.size();
    return parameters.substr(start, parameters.find('&', start) - start);
}

Json PlainRequest::json() const {
    auto tree = Tree::parse(body);
    if (!tree.is_object()) throw Refusal("the body is no JSON object");
    return tree;
}
