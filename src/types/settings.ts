import type { Flag } from '../pure/flag';
import type { Text } from './content';

/**
 * What an owner sets for the app: all names that our own code knows in `global_settings`. A missing one is off, or as
 * usual. Plug-ins keep theirs in the same record: where a name comes from one, or holds one's name (as
 * `rules_<rule>_title` does), the record is read as `Record<string, any>`.
 */
export interface Settings {
  // Colours, as style sheets write them. A name that ends in `-f` is for the words on the one before it
  /** The business's own. Most others are made of it (`library/ui/tokens.ts`). */
  mobile_color?: string;
  /** Words on that. */
  mobile_done_color?: string;
  /** What must stand out, such as the basket's count. */
  mobile_basket_color?: string;
  /** The ground of all pages. */
  background?: string;
  /** What the browser shows around the page. */
  colors_background?: string;
  /** The bottom bar. */
  'social-head'?: string;
  /** Words and icons on that. */
  'social-head-icons'?: string;
  /** Icons in the account's dialog. */
  bottom_bar_modal_color?: string;
  /** Buttons, by their usual colour. */
  'button-green'?: string;
  'button-green-f'?: string;
  'button-blue'?: string;
  'button-blue-f'?: string;
  'button-red'?: string;
  'button-red-f'?: string;
  'button-dark'?: string;
  'button-dark-f'?: string;
  'button-grey'?: string;
  'button-grey-f'?: string;
  'button-yellow'?: string;
  'button-yellow-f'?: string;
  /** Newer names of the first four, which win. */
  button_green_background?: string;
  button_green_font_color?: string;
  button_blue_background?: string;
  button_blue_font_color?: string;
  /** The account's buttons for login and registration. */
  'button-social_login_btn'?: string;
  'button-social_login_btn-f'?: string;
  'button-social_register_btn'?: string;
  'button-social_register_btn-f'?: string;
  /** What closes the account's dialog. */
  'social-splash-bg-mobile-close'?: string;
  /** The title of a popup. */
  'color-popup-title'?: string;
  'color-popup-title-f'?: string;
  /** What closes a popup. */
  'color-popup-close'?: string;
  /** The login popup: two colours with a colon between them. */
  'popup-login'?: string;
  'popup-login-f'?: string;
  /** Whatever has the class `gradient-bg`: two colours, too. */
  'gradient-bg'?: string;
  'gradient-bg-f'?: string;
  /** The line around a field. */
  'color-input-border'?: string;
  /** A box that is ticked. */
  'color-checkbox-checked'?: string;
  /** The stars of ratings. */
  'icon-star-c'?: string;
  /** Crosses. */
  'icon-times-c'?: string;
  /** Ticks. */
  'icon-check-c'?: string;
  /** The ring that turns while something loads. */
  'icon-load-c'?: string;

  // Other looks
  /** The logo's address. */
  qk_logo?: string;
  /** JSON text, with the font's name as `family`. */
  mobile_font?: string;
  /** Takes the class `INVERTED_BUTTONS` from the page. */
  invert_buttons?: Flag;
  /** A class for the page. */
  header_style?: string;
  /** How one page follows another: `slide` or `fade`. */
  'swipe-effect'?: string;
  /** Lets guests zoom pictures, with the plug-in `imgZoom`. */
  enable_imgZoom?: Flag;
  /** Name of the plug-in's loading indicator that stands in for ours. */
  loading_indicators_active?: string;
  /** Its options, as JSON text. */
  loading_indicators_opts?: string;

  // The bottom bar and the header
  /** Hides the bottom bar. */
  disable_bottom_bar?: Flag;
  /** Shows words below its icons. */
  bottom_bar_show_text?: Flag;
  /** Comma list of its entries. */
  bottom_bar_sort?: string;
  /** Takes away its entries for the login of guests, and for the way back out. */
  mod_social_checkin?: Flag;
  /** JSON text, whose `type` tells in which bar the basket is. */
  mobile_basket_mobile_access_type?: string;
  /** Comma list of the header's entries. */
  top_bar_sort?: string;
  /** Comma list of its parts: `menu`, `logo`, `icon`. */
  top_bar_container_sort?: string;
  /** Their widths, in percent. */
  top_bar_left_size?: number | string;
  top_bar_middle_size?: number | string;
  top_bar_right_size?: number | string;
  /** Hides the logo. */
  top_bar_disable_logo?: Flag;
  /** A class for the header. */
  top_bar_style?: string;

  // Articles, the basket and orders
  /** The words on an article's button. */
  ecommerce_default_btn_text?: Text;
  /** How often an article fits into one line of the basket. */
  ecommerce_max_articles?: number | string;
  /** The basket's title. */
  ecommerce_basket_title?: Text;
  /** What it says beside its lines. */
  ecommerce_basket_text?: Text;
  /** What it says while it is empty. */
  ecommerce_no_basket_text?: Text;
  /** The word for its total. */
  ecommerce_basket_total_txt?: Text;
  /** The words on its button. */
  ecommerce_basket_btn_txt?: Text;
  /** Comma list of the steps before an article gets into the basket. */
  article_step_sort?: string;
  /** Comma list of the plug-ins' steps before the basket is sent. */
  sales_basket_flow?: string;
  /** How many stars an article can have. */
  rating_max_value?: number | string;
  /** Their icons and colours, as JSON text. */
  rating_design?: string;

  // The customer's account
  /** Words and picture of the login. */
  appflow_login_title?: Text;
  appflow_login_text?: Text;
  appflow_login_background_img?: string;
  /** Words and picture of the registration. */
  appflow_register_title?: Text;
  appflow_register_text?: Text;
  appflow_register_background_img?: string;
  /** The picture behind the form for a forgotten password. */
  appflow_forgot_background_img?: string;
  /** Nobody can register. */
  appflow_disable_register?: Flag;
  /** The registration comes before the login. */
  appflow_focus_register?: Flag;
  /** What the registration asks for: 1 must be filled in, 2 may stay empty. */
  appflow_register_phoneNumber?: number | string;
  appflow_register_address?: number | string;
  appflow_register_plz?: number | string;
  appflow_register_city?: number | string;
  appflow_register_country?: number | string;
  /** What neither the registration nor the profile asks for. The profile's other columns can be named so, too. */
  appflow_disable_phoneNumber?: Flag;
  appflow_disable_address?: Flag;
  appflow_disable_plz?: Flag;
  appflow_disable_city?: Flag;
  appflow_disable_country?: Flag;
  /** JSON list of the columns that the business has added to the profile. */
  crm_custom_sort?: string;
  /** Code of the country of whoever has chosen none. */
  appflow_default_country?: string;
  /** Address of the photo of whoever has none. */
  appflow_default_profile_pic?: string;
  /** Asks customers to confirm their e-mail address. */
  appflow_register_confirm_email?: Flag;
  /** Nobody can change their profile. */
  appflow_disable_profile_changes?: Flag;
  /** Nobody can change their password, or ask for a new one. */
  appflow_disable_password_change?: Flag;
  /** Customers can delete their account in a browser, too. */
  appflow_allow_delete_account?: Flag;
  /** The account stays closed after a login. */
  appflow_home_after_login?: Flag;
  /** Customers can keep cards for payment. */
  mod_manage_cc?: Flag;
  /** Customers sign in with their telephone number, with the plug-in `phone_auth`. */
  phone_auth_enabled?: Flag;
  /** Nobody can sign in through another service. */
  appflow_disable_social?: Flag;
  /** Nobody can sign in with Apple. */
  social_auth_apple_disable?: Flag;
  /** Lets customers sign in with Twitter. */
  twitter_app_id?: number | string;

  // Languages, money and services
  /** The language that stands in where a text lacks the wanted one. */
  qk_startLang?: string;
  /** Further currencies, as JSON text. */
  qk_currency_cats?: string;
  /** The business's own key for lists of videos. */
  google_api_key?: string;
  /** Tells that the servers have a key for the second translation service. */
  deepl_api_key?: number | string;
  /** `deepl_api_key` chooses that service. */
  languages_default_service?: string;

  // Without a line, with the plug-in `offline_capability`
  /** Either switches it off as a whole. */
  disable_offline_cap?: Flag;
  disable_offline_cap_mobile?: Flag;
  /** No earlier answer stands in. */
  disable_offline_cap_cache?: Flag;
  /** No work is kept for later. */
  disable_offline_cap_tasks?: Flag;
  /** Work is kept without a question. */
  disable_offline_cap_tasks_question?: Flag;

  // Groups: the group's own settings count
  /** What its list says of a member. */
  qk_hotelgroup_useFullName?: Flag;
  qk_hotelgroup_showCountry?: Flag;
  qk_hotelgroup_showCity?: Flag;
  /** An open member has its own look and settings. */
  qk_hotelgroup_useSubAppCD?: Flag;
  /** Guests who are checked in keep the group's. */
  qk_hotelgroup_checkedInCD?: Flag;

  // Not set by owners
  /** What a store has in place of all these, by its id. */
  __STORES__?: Record<string, Settings>;
  /** The settings are a stranger's (`library/core/closed-value.ts`). */
  __CLOSED_VALUES__?: Flag;
}
