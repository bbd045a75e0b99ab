/** Which columns name rows of which table. A value may be a comma list. */
export const REFERENCES: Record<string, Record<string, string>> = {
  views: { id_menu_carts: 'offers' },
  offers: { parent_id: 'offers', cart_name: 'locales', cart_desc: 'locales', cart_pic: 'pics', id_station: 'stations' },
  cats: {
    id_menu_cart: 'offers',
    parent_id: 'cats',
    category_name: 'locales',
    category_subtext: 'locales',
    category_pic: 'pics',
    id_station: 'stations',
  },
  articles: {
    id_menu_cart: 'offers',
    id_category: 'cats',
    menu_name: 'locales',
    menu_short_desc: 'locales',
    menu_desc: 'locales',
    menu_btn_title: 'locales',
    menu_pics: 'pics',
    article_download: 'docs',
    resources: 'resources',
    id_station: 'stations',
  },
  resources: { id_menu_cart: 'offers' },
  app_forms: { form_name: 'locales' },
};
