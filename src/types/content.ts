/** Ids arrive as numbers or as numeric text. */
export type Id = number | string;

/** A text by language code, the same as JSON text, or a key of the interface texts. */
export type Text = string | Partial<Record<string, string>>;

/** What all rows of the content cache have in common. */
export interface Row {
  disabled: number | string;
  deleted: number | string;
}

/** An offer: a menu, a place for reservations, a group of offers, an intro slide, or entries of the side menu. */
export interface OfferRow extends Row {
  id_menu_cart: Id;
  parent_id: Id;
  /** `default`, `reservation`, `group`, `info`, `sidebar`, or a kind that a plug-in brings. */
  cart_type: string;
  /** Ids of content texts. */
  cart_name: Id;
  cart_desc: Id;
  cart_pic: Id;
  desc_required: number | string;
  /** Comma list of `c:<category>` and `a:<article>`. */
  sort: string;
  /** Order rules, or the looks of a slide. */
  publicOpts: string | Record<string, any>;
  surcharge_per_order: number | string;
  /** Comma list. */
  id_station: string;
}

export interface CategoryRow extends Row {
  id_category: Id;
  id_menu_cart: Id;
  parent_id: Id;
  category_name: Id;
  /** In the cache of the owner's tools, in place of a text's id. */
  name?: Text;
  category_subtext: Id;
  category_pic: Id;
  category_opts: string;
  sort: string;
  id_station: string | null;
}

/** What the price of an article depends on. */
export interface PriceColumns {
  menu_price: number | string;
  menu_special_price: number | string;
  article_promo_enable: number | string | boolean | null;
  /** Unix seconds; 0 leaves that side open. */
  article_promo_start: number | string;
  article_promo_end: number | string;
}

export interface ArticleRow extends Row, PriceColumns {
  id_menu: Id;
  id_menu_cart: Id;
  /** 0 when the article lies directly in its offer. */
  id_category: Id;
  article_type: string;
  article_opts: string;
  otherOpts: string;
  /** What counts for orders in place of the three above. */
  set_article_type?: string;
  set_article_opts?: string;
  set_otherOpts?: string;
  menu_name: Id;
  menu_short_desc: Id;
  menu_desc: Id;
  menu_pics: Id;
  /** In minutes. */
  article_duration: number | string;
  rating_results: string;
  rating_public?: number | string | boolean | null;
  id_station: string | null;
  /** Comma list of what has to be free for an appointment. */
  resources?: string;
}

/** The rows of the content cache by table. Plug-ins add tables of their own. */
export interface ContentTables {
  offers: OfferRow;
  cats: CategoryRow;
  articles: ArticleRow;
  [table: string]: any;
}

/** The content cache: rows by id. A table is missing until content has come. */
export interface LocalCache {
  offers?: Record<Id, OfferRow>;
  cats?: Record<Id, CategoryRow>;
  articles?: Record<Id, ArticleRow>;
  [table: string]: any;
}

/** Where one member of a content reply goes. Plug-ins add their own tables in this way. */
export interface ContentEntity {
  /** Page global that receives the data. */
  scope: string;
  /** Member of that global; the global itself when empty. */
  entity?: string;
  /** Member of the reply, where it is named differently. */
  alias?: string;
  condition?: () => unknown;
  /** Runs when the entity was written or restored. */
  callback?: () => void;
  /** The data is kept on the device as it is, not as JSON text. */
  not_json: boolean;
}
