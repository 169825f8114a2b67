#pragma once

#include "core/events/subscription.h"
#include "core/math/geometry.h"
#include "core/serialization/archive.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class BitmapLabelFont;

// The settings of the interface: the ids of the windows that the code opens, and the settings for all windows and
// buttons. Those come from three option resources, of which a later one overrides the earlier ones.
class UIOptions {
public:
    using Id = std::string_view;

    static constexpr Id ERROR_WINDOW = "window_error_simple";
    static constexpr Id ERROR_CONTENT = "conf_error_content";
    static constexpr Id TOOLTIPS_WINDOW = "window_tooltips_popups";
    static constexpr Id NOT_ENOUGH_FISH_WINDOW = "window_message_not_enough_fish";
    static constexpr Id NOT_ENOUGH_COINS_WINDOW = "window_message_not_enough_coins";
    static constexpr Id NOT_ENOUGH_SOULS_WINDOW = "window_message_not_enough_souls";
    static constexpr Id NOT_ENOUGH_STARS_WINDOW = "window_message_not_enough_stars";
    static constexpr Id NOT_ENOUGH_ENERGY_WINDOW = "window_message_not_enough_energy";
    static constexpr Id TOO_FEW_CATS_TO_MERGE_WINDOW = "window_message_too_few_cats_to_merge";
    static constexpr Id TOO_MANY_CATS_TO_INCUBATE_WINDOW = "window_message_too_many_cats_to_incubate";
    static constexpr Id NO_ARMY_WINDOW = "window_message_no_army";
    static constexpr Id LOCKED_FEATURE_WINDOW = "window_message_locked_feature";
    static constexpr Id BOOST_PRODUCTION_WINDOW = "window_buy_production_boost";
    static constexpr Id SKILLS_WINDOW = "window_skills_learn_and_upgrade";
    static constexpr Id SKILLS_CONFIG = "conf_skills_config";
    static constexpr Id RAID_RESULT_WINDOW = "window_raid_result";
    static constexpr Id DAILY_BONUS_WINDOW = "window_daily_bonus_main";
    static constexpr Id PAYMENT_SUCCESS_WINDOW = "window_payments_success";
    static constexpr Id PAYMENT_ERROR_WINDOW = "window_payments_error";
    static constexpr Id REMAP_TRANSACTION_SYNC_WINDOW = "window_remap_transaction_sync";
    static constexpr Id REMAP_SELECTION_WINDOW = "window_remap_selection";
    static constexpr Id EXIT_CONFIRMATION_WINDOW = "window_message_exit_confirmation";
    static constexpr Id GIFTS_INBOX_WINDOW = "window_gifts_inbox";
    static constexpr Id GIFTS_SEND_WINDOW = "window_gifts_send";
    static constexpr Id TOUCH_SCROLL_CONFIG = "conf_ui_touch_scroll";
    static constexpr Id MAP_PLAYER_PIN_WINDOW = "window_map_player_pin";
    static constexpr Id MAP_BOSS_PIN_WINDOW = "window_map_boss_pin";
    static constexpr Id MAP_ENEMY_PIN_WINDOW = "window_map_enemy_pin";
    static constexpr Id MOVIE_SCREEN_BAR_SIZE_NAME = "movie/bars";
    static constexpr int TOOLTIPS_DELAY_MS = 800;

    // The default sound and movements of a button.
    struct Button {
        std::string sound;
        std::string push;
        std::string pop;
        std::string hover;
    };

    struct Window {
        std::string openSound;
        double faderAlphaLight = 0;
        double faderAlphaNormal = 0;
        Color faderColor = 0;
    };

    // Return the ids of the picture and of the text for the shop's product with this index. There are six of each; an
    // index beyond them counts as the nearest one.
    static std::string paymentProductImage(int index);
    static std::string paymentProductText(int index);

    // Reads the options that are loaded, and follows their reloads. Called when the program starts, and again when the
    // packs have been preloaded.
    void readResources();

    // Returns the context with the values that all layouts can use.
    Archive writeSkinTo(const Archive& context) const { return context.with(m_skin); }

    const Button& button() const { return m_button; }
    const Window& window() const { return m_window; }

    // Returns the font with this name. An unknown name is logged and gives the font "dummy", or null if that doesn't
    // exist.
    std::shared_ptr<BitmapLabelFont> getFont(std::string_view name) const;

private:
    static constexpr std::array<Id, 3> RESOURCES{"conf_base_ui_options", "conf_region_ui_options",
                                                 "conf_platform_ui_options"};

    void mergeAll();
    void merge(const Archive& archive);

    ValueMap m_skin;
    Button m_button;
    Window m_window;
    std::map<std::string, std::shared_ptr<BitmapLabelFont>, std::less<>> m_fonts;
    std::array<Subscription, RESOURCES.size()> m_listeners;
};

} // namespace quintfell
