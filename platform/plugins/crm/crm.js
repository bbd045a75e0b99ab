// The business's own profile fields come with the content. Whoever draws a profile reads them from the cache.
kesto_register_entity('localCache', 'crm_custom_fields', 'crm_custom_fields');

// A cook must not have to look for allergies among the customer's data.
kesto_register_station_rule_display('allergies', (allergies, data, _order, _block, newHeading) => {
  if (!allergies) return;
  // They may have been told with the order. An installed app may still have its last library.
  const chosen = vrel.rules.inWords?.('allergies', { ...data, allergies }) ?? allergies;
  const words = $('<span>').text(`${label('allergies')}: ${chosen}`);
  newHeading(words, '', 'ion-android-warning').addClass('kesto-rules-heed');
});
