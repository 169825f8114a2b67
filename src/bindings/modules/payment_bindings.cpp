/*
 * Shows the products of the shop and starts their purchase. A product is addressed by its group
 * and its row in the scroll state of that group. The row is turned into a position in the price
 * order, which runs backwards for players who have paid before. The link and the purchase share
 * this lookup, so both follow the same order.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "environment/environment.h"
#include "environment/shop/payments.h"
#include "game/modules/purchase_offers_manager.h"
#include "ui/state/list_scroll_state.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

namespace {

// A product together with its place in the price order, which can differ from the row where it is
// shown.
struct ShopRow {
    // Only the first entry of the content counts. A product without content gives a default
    // object, so the words need no check.
    PaymentProductContent content() const {
        return product->contentList.empty() ? PaymentProductContent() : product->contentList.front();
    }

    PaymentProductPtr product;
    int position; // 0 for the cheapest product
};

Payments& paymentsOf(const Query& q) {
    return q.world().environment().payments();
}

// Each group has a scroll state of its own, held in a global cache and not in the world.
ListScrollState& shopScroll(const Query& q) {
    return UIGlobalsCache::instance().getPaymentProductsScroll(q.text("group"));
}

// Returns the product in the row "visualIndex". Players who have paid before see the most expensive product first.
std::optional<ShopRow> shopRowAt(const Query& q) {
    const auto products = paymentsOf(q).productsOf(q.text("group"));
    const auto count = static_cast<int>(products.size());
    const int row = q.rowIn(shopScroll(q));
    // Also covers a group without products: with a count of 0 any row is rejected.
    if (row < 0 || row >= count)
        return std::nullopt;
    // With 5 products, row 0 gives position 4 to a paying player and position 0 to others; row 4
    // gives 0 and 4. The range check above keeps both results valid.
    const int position = q.world().purchaseOffers().isPayingUser() ? count - row - 1 : row;
    return ShopRow{products[position], position};
}

// The offers are watched because they know whether the player has paid, and that reverses the
// order of the rows.
void watchShopRow(Query& q) {
    q.watch(paymentsOf(q).productsChanged(), q.world().purchaseOffers().changed(), shopScroll(q).indexChanged());
}

// "image" and "text" are chosen by position and not by row, so a product keeps its picture when
// the order is reversed.
const LinkType<std::optional<ShopRow>, Query> UILinkPaymentProduct{
    .name = "link/paymentproduct",
    .logName = "UILinkPaymentProduct",
    .watch = watchShopRow,
    .subject = shopRowAt,
    .words{
        {"baseNum", [](auto& row, Query& q) { q.push(row.content().baseNum); }},
        {"hasExtraNum", [](auto& row, Query& q) { q.vote(row.content().extraNum != 0); }},
        {"extraNum", [](auto& row, Query& q) { q.push(row.content().extraNum); }},
        {"fullNum", [](auto& row, Query& q) { q.push(wrappedSum(row.content().baseNum, row.content().extraNum)); }},
        {"price", [](auto& row, Query& q) { q.push(row.product->priceString); }},
        {"hasTag", [](auto& row, Query& q) { q.vote(row.product->hasTag(q.text("tag"))); }},
        {"image", [](auto& row, Query& q) { q.push(UIOptions::paymentProductImage(row.position)); }},
        {"text", [](auto& row, Query& q) { q.push(UIOptions::paymentProductText(row.position)); }},
    },
};

const LinkType<void, Query> UILinkPaymentStatus{
    .name = "link/paymentstatus",
    .logName = "UILinkPaymentStatus",
    .watch = [](Query& q) { q.watch(paymentsOf(q).progressStatusChanged()); },
    .words{
        {"isInProgress", [](Query& q) { q.vote(paymentsOf(q).isInProgress()); }},
    },
};

// Logs both parameters, as a product can be absent because of a wrong group or a wrong row.
void warnOfMissingProduct(const Query& q) {
    q.warn(concat("product not found: group=", q.text("group"), " visualIndex=", q.integer("visualIndex")));
}

// Uses the lookup of UILinkPaymentProduct at the moment of the click, so "group" and "visualIndex"
// must be the same as in the item shown.
const ActionType<std::optional<ShopRow>, Query> BuyProduct{
    .name = "action/buyproduct",
    .logName = "BuyProduct",
    .subject = shopRowAt,
    .missing = warnOfMissingProduct,
    .run = [](auto& row, const Query& q) { paymentsOf(q).buy(row.product); },
};

// The new products reach the shop through productsChanged, which watchShopRow follows.
const ActionType<void, Query> UpdateProducts{
    .name = "action/updateproducts",
    .logName = "UpdateProducts",
    .run = [](const Query& q) { paymentsOf(q).updateInfo(); },
};

} // namespace

void registerPaymentBindings(TypeFactory& factory) {
    registerTables(factory, UILinkPaymentProduct, UILinkPaymentStatus, BuyProduct, UpdateProducts);
}

} // namespace quintfell
