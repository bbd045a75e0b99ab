const TAG = '<img src=x onerror="window.hit=1">';

/** What the servers would keep of a customer whose every word is an attack. Screens must show it as it was written. */
export const HOSTILE = {
  profile: {
    displayName: TAG,
    email: '"<svg onload=window.hit=1>"@example.org',
    phoneNumber: '+41 41 000 00 00<script>window.hit=1</script>',
    address: '</div><script>window.hit=1</script>',
    plz: '" onmouseover="window.hit=1',
    city: '{{window.hit=1}}',
    country: '<b>XX</b>',
    photoURL: 'javascript:window.hit=1//http://x',
    allergies: "{{constructor.constructor('window.hit=1')()}}",
    table_wish: '__proto__',
  },
  origin: {
    LANGUAGE: '<i>en</i>',
    timezone: TAG,
    IP_ORIGIN: '"><b>1',
    USER_AGENT: '<svg onload=window.hit=1>',
  },
};
