#include "core/serialization/json.h"
#include "environment/shop/payments.h"
#include "tests/environment/environment_fixture.h"

namespace quintfell {

class ShopTest : public EnvironmentFixture {
protected:
    void SetUp() override { enterShop(); }

    void enterShop() {
        ASSERT_EQ(logOnAnew(), "on");
        update();
    }

    Payments& shop() { return environment().payments(); }
    Store& store() { return services().store; }

    // Waits until the shop has nothing more to do, and returns the events until then.
    std::deque<std::string> settle() {
        runUntil([&] { return !shop().isInProgress(); });
        wait();
        return std::exchange(m_events, {});
    }

    void update() {
        shop().updateInfo();
        m_afterUpdate = settle();
    }

    std::deque<std::string> buy(std::string_view id, const std::string& answer = "Buy") {
        m_panel.answers = {answer};
        shop().buy(shop().findProductById(id));
        return settle();
    }

    std::vector<std::string> group(std::string_view name) {
        std::vector<std::string> ids;
        for (const PaymentProductPtr& product : shop().productsOf(name))
            ids.push_back(product->id);
        return ids;
    }

    std::int32_t coins() const { return m_sandbox.player().held("coins"); }
    std::int32_t coinsOf(std::string_view id) { return shop().findProductById(id)->coinsBaseNum(); }

    std::deque<std::string> m_afterUpdate;
};

TEST_F(ShopTest, TheStoreHasAPriceForEveryProductOfTheSandbox) {
    for (const rules::Numbers& described : rules::numbers("products").entries()) {
        const PaymentProductPtr product = shop().findProductById(described.key());
        ASSERT_TRUE(product) << described.key();
        EXPECT_DOUBLE_EQ(product->priceValue, described["price"].real());
        EXPECT_EQ(product->priceString, concat("$", product->priceValue));
    }
    EXPECT_TRUE(awaitCall("paymentGetDescription").isNone());
}

TEST_F(ShopTest, AnUpdateReplacesTheCatalogueWithWhatIsCompleteAndKnownToTheStore) {
    const std::string price = R"("price": {"value": 1, "currency": "EUR"})";
    answerWith("paymentGetDescription", concat(R"({"locale": "en", "products": [
        {"id": "coins_large", "group": "g", "tags": ["best"], "content": {"fish": {"base": 9}, "coins": {"base": 5, "extra": 2}}, )",
                                               price, R"(},
        {"id": "coins_small", "group": "g", )",
                                               price, R"(},
        {"id": "unknown", "group": "g", )",
                                               price, R"(},
        {"id": "coins_huge", "group": "g", "content": {"coins": null}, )",
                                               price, R"(},
        {"id": "coins_medium", "group": "g", "price": {"value": 1}}]})"));
    store().trouble.unaskedProducts = {"starter_pack"};
    int changes = 0;
    const Subscription changed = shop().productsChanged().addObserver([&] { ++changes; });
    update();
    ASSERT_THAT(group("g"), ElementsAre("coins_small", "coins_large"));
    EXPECT_FALSE(shop().findFirstProductInGroup("coins"));
    EXPECT_FALSE(shop().findFirstProductInGroup("g")->firstContentOrNull());
    const PaymentProductPtr large = shop().findProductById("coins_large");
    EXPECT_EQ(std::tuple(large->coinsBaseNum(), large->firstContentOrNull()->extraNum, large->priceCurrency),
              std::tuple(5, 2, "USD"));
    EXPECT_TRUE(large->hasTag("best"));
    EXPECT_THAT(m_reports.web,
                ElementsAre(StartsWith("PAYMENT_PRODUCT_PARSE_ERROR"), StartsWith("PAYMENT_PRODUCT_PARSE_ERROR"),
                            StartsWith("UNKNOWN_PAYMENT_PRODUCT")));

    shop().updateInfo();
    shop().cancelInfoUpdate();
    settle();
    EXPECT_EQ(changes, 1);

    store().trouble = {.informationError = "down"};
    update();
    EXPECT_EQ(m_reports.web.back(),
              "PAYMENT_PRODUCT_INFO_ERROR\nproductInfoError:\"down\"@coins_large,coins_small,unknown");
    store().trouble = {};
    for (const char* response : {R"({"locale": "en"})", R"({"locale": "", "products": []})", "garbage"}) {
        answerWith("paymentGetDescription", response);
        update();
    }
    EXPECT_EQ(group("g").size(), 2);
    EXPECT_EQ(changes, 1);
}

TEST_F(ShopTest, ACatalogueThatDidNotComeIsAskedForAgain) {
    ASSERT_EQ(logOnAnew(), "on");
    m_web.mishaps["paymentGetDescription"] = {.status = 503, .times = 1};
    update();
    EXPECT_FALSE(shop().findFirstProductInGroup("coins"));
    wait(30'000);
    settle();
    EXPECT_TRUE(shop().findFirstProductInGroup("coins"));

    ASSERT_EQ(logOnAnew(), "on");
    store().trouble.informationError = "down";
    update();
    store().trouble = {};
    wait(300'000);
    settle();
    EXPECT_TRUE(shop().findFirstProductInGroup("coins"));
}

TEST(PaymentProduct, TheOrderIsByPriceThenByContentThenByIdAsPeopleReadIt) {
    const std::vector<PaymentProduct> ordered{
        {.id = "z", .contentList = {{"a", 900}}, .priceValue = 1},
        {.id = "y", .contentList = {{"a", -2'000'000'000}}, .priceValue = 2},
        {.id = "x", .contentList = {{"a", 2'000'000'000}}, .priceValue = 2},
        {.id = "a", .contentList = {{"a", 2'000'000'000}, {"b", 5}}, .priceValue = 2},
        {.id = "B", .contentList = {{"a", 2'000'000'000}, {"b", 5}}, .priceValue = 2},
    };
    for (std::size_t left = 0; left < ordered.size(); ++left)
        for (std::size_t right = 0; right < ordered.size(); ++right)
            EXPECT_EQ(ordered[left].comesBefore(ordered[right]), left < right) << left << " " << right;
}

TEST_F(ShopTest, APurchaseIsCreditedAndLeavesTheStoreWhileOtherRequestsWait) {
    const std::int32_t before = coins();
    m_panel.answers = {"Buy"};
    shop().buy(shop().findProductById("coins_small"));
    shop().buy(shop().findProductById("coins_large"));
    shop().updateInfo();
    shop().updateInfo();
    EXPECT_THAT(settle(), ElementsAre("buying coins_small", "bought coins_small"));
    EXPECT_THAT(m_panel.asked, ElementsAre(testing::AllOf(HasSubstr("$0.99"), HasSubstr("no money is paid"))));
    EXPECT_EQ(coins(), before + coinsOf("coins_small"));
    EXPECT_THAT(store().records(), IsEmpty());
    // The update of SetUp(), one update for both calls of updateInfo(), which had to wait, and one after the purchase.
    EXPECT_EQ(m_web.callsOf("paymentGetDescription").size(), 3);
    EXPECT_THAT(m_reports.backend,
                ElementsAre("PAYMENT_STARTED coins_small", StartsWith("PAYMENT_TRANSACTION_FINISHED"),
                            HasSubstr(R"("success":true)")));
}

TEST_F(ShopTest, APurchaseThatComesToNothingFailsUnlessThePlayerCancelled) {
    EXPECT_THAT(buy("coins_small", "Cancel"), ElementsAre("buying coins_small"));
    EXPECT_EQ(m_reports.backend.back(), "PAYMENT_CANCELED purchaseError:\"RESULT_USER_CANCELED\"");
    store().trouble = {.purchaseError = "down"};
    EXPECT_THAT(buy("coins_small"), ElementsAre("buying coins_small", "failed coins_small"));
    EXPECT_THAT(m_reports.web, ElementsAre("PAYMENT_ERROR\npurchaseError:\"down\"@coins_small"));
    store().trouble = {.givesNoReceipt = true};
    EXPECT_THAT(buy("coins_small"), ElementsAre("buying coins_small", "failed coins_small"));
    EXPECT_THAT(store().records(), IsEmpty());

    m_web.methods.otherDescriptors = {{"paymentHandleReceipt", {}}};
    enterShop();
    EXPECT_THAT(buy("coins_small"), ElementsAre("buying coins_small", "failed coins_small"));
    EXPECT_EQ(m_panel.asked.size(), 2);
    EXPECT_THAT(m_web.callsOf("paymentHandleReceipt"), IsEmpty());
}

TEST_F(ShopTest, TheStoreHasSavedAPurchaseWhenItAnswersAndTheNextRunAnnouncesIt) {
    const std::int32_t before = coins();
    m_panel.answers = {"Buy"};
    std::optional<std::size_t> saved;
    const Subscription purchase = store().buy("coins_small", [&](const Store::Purchase&) {
        saved = PhoneServices(m_panel, CONTENT_FOLDER, m_folder.path() / "device").store.records().size();
    });
    runUntil([&] { return saved.has_value(); });
    EXPECT_EQ(saved, 1);

    ASSERT_EQ(logOnAnew(), "on");
    store().trouble = {.informationError = "down"};
    update();
    EXPECT_THAT(m_afterUpdate, IsEmpty());
    store().trouble = {};
    update();
    EXPECT_THAT(m_afterUpdate, ElementsAre("bought coins_small"));
    enterShop();
    EXPECT_THAT(m_afterUpdate, IsEmpty());
    EXPECT_EQ(coins(), before + coinsOf("coins_small"));
}

TEST_F(ShopTest, AReceiptStaysUntilTheServiceHasAcceptedItAndIsCreditedOnce) {
    const WebService::Mishap mishaps[] = {
        {.result = "E_ERROR"},
        {.result = "E_OK"},
        {.body = R"({"result": "E_ERROR", "response": {}})"},
        {.body = "garbage", .afterWork = true},
        {.status = 500, .afterWork = true},
    };
    for (const WebService::Mishap& mishap : mishaps) {
        SCOPED_TRACE(mishap.result + mishap.body);
        const std::int32_t before = coins();
        m_web.mishaps = {{"paymentHandleReceipt", mishap}};
        EXPECT_THAT(buy("coins_small"), ElementsAre("buying coins_small", "failed coins_small"));
        ASSERT_EQ(store().records().size(), 1);
        const Value record = store().records()[0];
        EXPECT_THAT(m_reports.web.back(), HasSubstr(record["id"].text()));

        m_web.mishaps = {};
        update();
        EXPECT_EQ(store().records().size(), 1); // only the first update of a run sends the receipt
        enterShop();
        EXPECT_THAT(m_afterUpdate, ElementsAre("bought coins_small"));
        EXPECT_THAT(store().records(), IsEmpty());
        EXPECT_EQ(coins(), before + coinsOf("coins_small"));

        const std::string receiptId = tryParseJSON(record["receipt"].text())["id"].text();
        EXPECT_THAT(m_reports.web, Not(Contains(HasSubstr(receiptId))));
        EXPECT_THAT(m_log.take(), Not(Contains(HasSubstr(receiptId))));
    }
}

TEST_F(ShopTest, TheNextPurchaseTakesAFailedReceiptAlongAndOneOfThemIsAnnounced) {
    const std::int32_t before = coins();
    for (const char* outcome : {"failed coins_small", "bought coins_small"}) { // one of two receipts is credited
        m_web.mishaps["paymentHandleReceipt"] = {.status = 500, .times = 1};
        EXPECT_THAT(buy("coins_small"), ElementsAre("buying coins_small", outcome));
    }
    EXPECT_THAT(buy("upsell_small"), ElementsAre("buying upsell_small", StartsWith("bought ")));
    EXPECT_EQ(coins(), before + 2 * coinsOf("coins_small") + coinsOf("upsell_small"));
    EXPECT_THAT(store().records(), IsEmpty());
}

TEST_F(ShopTest, WithoutAStorePricesAreMadeUpAndNothingCanBeBought) {
    store().trouble.isUnsupported = true;
    shop().updateInfo();
    runUntil([&] {
        m_clock.advance(100);
        return !shop().isInProgress();
    });
    const PaymentProductPtr product = shop().findFirstProductInGroup("coins");
    EXPECT_EQ(std::tuple(product->id, product->priceValue, product->priceCurrency),
              std::tuple("coins_small", 0.99, "USD"));
    EXPECT_THAT(product->priceString, testing::MatchesRegex(R"(\$[0-9]+0\.00)"));

    shop().buy(product);
    wait(1999);
    EXPECT_THAT(m_events, ElementsAre("buying coins_small"));
    wait(1);
    EXPECT_THAT(m_events, ElementsAre("buying coins_small", "failed coins_small"));
}

} // namespace quintfell
