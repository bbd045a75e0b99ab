/** What the main servers say of an app at every start. Each member may be missing. */
export interface WhiteLabelReply {
  app_version?: string;
  plugins?: PluginLists;
  qk_startLang?: string;
  data?: {
    qk_onesignal_app_id?: string;
    qk_register_domain?: string;
    $links?: { station?: string };
    qk_app_icon?: string;
  };
}

/** The plug-ins of an app: paths below the main servers, the names that are installed, and each file's digest. */
export interface PluginLists {
  js?: string[];
  css?: string[];
  installed?: string[];
  integrity?: Record<string, string>;
}
