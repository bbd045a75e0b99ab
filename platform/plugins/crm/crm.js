// The business's own profile fields come with the content. Whoever draws a profile reads them from the cache.
kesto_register_entity('localCache', 'crm_custom_fields', 'crm_custom_fields');
