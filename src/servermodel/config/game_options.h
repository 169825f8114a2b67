/*
 * Gathers the ids, resource names and a few numbers by which code and content find each other, and
 * declares the one option that is read at run time, the cat scale. The strings are keys that have
 * to match the content letter for letter, so a changed spelling breaks the link without a compile
 * error. The names of the three option resources aren't listed here, but stand in readResources
 * itself.
 */
#pragma once

#include <array>
#include <string_view>

namespace quintfell {

// Names and numbers that the code shares with the content.
namespace GameOptions {

// The first part of a stats id gives its area: home, raid or boss. The rest can't be worked out
// from the constant's name, so use the constant and don't build the string.
inline constexpr std::string_view STATS_ID_FISH = "home/fish";
inline constexpr std::string_view STATS_ID_COINS = "home/coins";
// Where an area has several numbers, the plain constant stands for the one called amount, here and
// for the energy.
inline constexpr std::string_view STATS_ID_SOULS = "home/souls/amount";
inline constexpr std::string_view STATS_ID_SOULS_LEVEL = "home/souls/level";
inline constexpr std::string_view STATS_ID_SOULS_MAX = "home/souls/max";
// Ids that end in Next belong to the id without that ending. Not every id has such a partner: the
// energy has a maximum but no maxNext.
inline constexpr std::string_view STATS_ID_SOULS_MAX_NEXT = "home/souls/maxNext";
inline constexpr std::string_view STATS_ID_SOULS_SAFE = "home/souls/safe";
inline constexpr std::string_view STATS_ID_SOULS_SAFE_NEXT = "home/souls/safeNext";
inline constexpr std::string_view STATS_ID_ENERGY = "home/energy/amount";
inline constexpr std::string_view STATS_ID_ENERGY_MAX = "home/energy/max";
inline constexpr std::string_view STATS_ID_INCUBATOR_LEVEL = "home/incubator/level";
inline constexpr std::string_view STATS_ID_INCUBATOR_CAT_LEVEL = "home/incubator/catLevel";
inline constexpr std::string_view STATS_ID_INCUBATOR_CAT_LEVEL_NEXT = "home/incubator/catLevelNext";
inline constexpr std::string_view STATS_ID_INCUBATOR_CAT_PRICE = "home/incubator/catPrice";
inline constexpr std::string_view STATS_ID_INCUBATOR_CAT_PRICE_NEXT = "home/incubator/catPriceNext";
inline constexpr std::string_view STATS_ID_INCUBATOR_PRODUCTION_TIME = "home/incubator/productionTime";
inline constexpr std::string_view STATS_ID_INCUBATOR_PRODUCTION_TIME_NEXT = "home/incubator/productionTimeNext";
inline constexpr std::string_view STATS_ID_STARS = "home/stars";
// The player's ids are flat and written with underscores, unlike the nested ids of the souls and
// the incubator. So the partner of player_exp is player_exp_next.
inline constexpr std::string_view STATS_ID_PLAYER_LEVEL = "home/player_level";
inline constexpr std::string_view STATS_ID_PLAYER_EXP = "home/player_exp";
inline constexpr std::string_view STATS_ID_PLAYER_EXP_NEXT = "home/player_exp_next";
inline constexpr std::string_view STATS_ID_RAID_FAILS = "raid/fails";
inline constexpr std::string_view STATS_ID_RAID_KEYS_FOUND = "raid/keys_found";
inline constexpr std::string_view STATS_ID_RAID_KEYS_REQUIRED = "raid/keys_required";
inline constexpr std::string_view STATS_ID_BOSS_CURRENT_HP = "boss/current_hp";
inline constexpr std::string_view STATS_ID_BOSS_TOTAL_HP = "boss/total_hp";

// The prefix keeps these ids apart from the stats ids, none of which begins with process.
inline constexpr std::string_view PROCESS_ID_BOSS_COOLDOWN = "process/boss_cooldown";
inline constexpr std::string_view PROCESS_ID_LUCKY_BOX = "process/lucky_box";
inline constexpr std::string_view PROCESS_ID_ENERGY_RESTORE = "process/energy_restore";

// From here on the strings are names of resources and windows and no longer paths of values. The
// prefix conf_ marks most of the configurations, but icons, texts and effects are mixed in
// between.
inline constexpr std::string_view PROFIT_EFFECT_CONF = "conf_profit_effect";
inline constexpr std::string_view PROFIT_ICON_TOURNAMENT_POINTS = "ui_icon_star_yellow_x56";
inline constexpr std::string_view LOGON_ANIMATION = "ui_sync_fx_normal";
inline constexpr std::string_view PRELOADER_PROGRESS_TEXT = "texts_loader_progress";
inline constexpr std::string_view FIELD_SCROLL_CONFIG = "conf_field_scroll";
inline constexpr std::string_view FIELD_FOCUS_CONFIG = "conf_field_focus";
inline constexpr std::string_view HOME_FIELD_CONFIG = "conf_home_field";
inline constexpr std::string_view RAID_FIELD_CONFIG = "conf_raid_field";
inline constexpr std::string_view USER_DISPATCHER_CONFIG = "conf_users";
inline constexpr std::string_view VIEW_CONFIG = "conf_view";
inline constexpr std::string_view MERGE_STARTED_EFFECT = "conf_home_merge_start_effect";
inline constexpr std::string_view MATCHING_CONFIG = "conf_matching";
inline constexpr std::string_view BOSS_SCREEN_CONFIG = "conf_boss_screen";
inline constexpr std::string_view TOURNAMENT_SCREEN_CONFIG = "conf_tournament_screen";
inline constexpr std::string_view TOURNAMENT_NEIGHBORS_CONFIG = "conf_tournament_neighbors";
// The ending _config is part of this resource's name; the other configurations here do without it.
inline constexpr std::string_view HINT_ARROW_CONFIG = "conf_hint_arrow_config";
inline constexpr std::string_view HINT_FLARE_MASK = "tutorial_mask";
inline constexpr std::string_view INTRO_SCRIPT = "conf_intro_script";
inline constexpr std::string_view MOVIE_SCREEN_CONF = "conf_movie_screen";
inline constexpr std::string_view MAP_CONFIG = "conf_map_main";
inline constexpr std::string_view COLLECTION_MANAGER_CONF = "conf_collection_manager";
inline constexpr std::string_view LUCKY_BOX_CONF = "conf_lucky_box";
inline constexpr std::string_view LUCKY_BOX_ELEMENT_CONF = "conf_lucky_box_element";
inline constexpr std::string_view KEY_FLIGHT_FISH_CONF = "conf_effects_key_flight_fish";
inline constexpr std::string_view KEY_FLIGHT_CAT_CONF = "conf_effects_key_flight_cat";
// The array's size is written out, so a second window name also needs the size 2, or the code
// doesn't compile.
inline constexpr std::array<std::string_view, 1> HINT_DIALOG_WINDOWS{"window_hint_dialog"};

inline constexpr double AMBIENT_MUSIC_VOLUME = 1;
inline constexpr int HINT_FLARE_DIAMETER = 102;
// This is a number of frames and not a time: 15 frames last 0.25 seconds at 60 frames per second,
// and 0.5 seconds at 30.
inline constexpr int HINT_TRANSITION_FRAMES = 15;

// Reads the options; call this after the preload. Options of the platform override those of the region, which override
// the basic ones.
void readResources();

// Returns the scale at which a cat of this level is drawn. A level outside the list uses the nearest entry. Without a
// list the scale is 1.
double catScaleByLevel(int level);

} // namespace GameOptions

} // namespace quintfell
