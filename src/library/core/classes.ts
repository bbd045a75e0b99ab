/** The colour classes that a business can choose for buttons and tiles, and their names. The order is part of them. */
const colors = {
  'no-color': 'Empty',
  'button-grey': 'Grey',
  'button-dark': 'Dark',
  'button-new-dark': 'New Dark',
  'alert-kesto-2': 'Kestova Green',
  'button-green': 'Green',
  'button-new-green': 'New Green',
  'button-accept': 'Accept',
  'button-tripadvisor': 'Tripadvisor',
  'button-flow': 'Flow',
  'button-blue': 'Blue',
  'button-new-blue': 'New Blue',
  'alert-kesto-1': 'Kestova Blue',
  'button-gallery': 'Gallery',
  'button-statistics': 'Statistic',
  'button-visibility': 'Visibility',
  'button-wbya': 'SBA',
  'button-facebook': 'Facebook',
  'button-twitter': 'Twitter',
  'button-paypal': 'PayPal',
  'button-parameter': 'Parameter',
  'button-kestova': 'Kestova',
  'button-rules': 'Rules',
  'button-gradient': 'Gradient',
  'button-core': 'Enterprise',
  'button-red': 'Red',
  'button-google': 'Google',
  'button-hot': 'Hot',
  'button-fire': 'Fire',
  'button-try': 'Try',
  'button-touch': 'Touch',
  'button-query': 'Query',
  'button-table': 'Table',
  'button-orange': 'Orange',
  'button-orange-blue': 'Orange Blue',
  'button-yellow': 'Yellow',
  'button-new-yellow': 'New Yellow',
  'alert-warning': 'Warning',
  'button-qrcode': 'QR-Code',
  'button-magenta': 'Magenta',
  'button-new-magenta': 'New Magenta',
  'button-stripe': 'Stripe',
  'button-design': 'Design',
  'button-code': 'Code',
  'button-direction': 'Direction',
  'button-purple-blue': 'Purple Blue',
  'button-link': 'Link',
  'button-red-blue': 'Red Blue',
  'button-popup': 'Popup',
  'button-push': 'Push',
  'button-rainbow': 'Rainbow',
};

export const classes = {
  colors: colors as Record<string, string>,

  /** Place in `colors` by first letter: a has the third, z the 28th. */
  charMapper: Object.fromEntries(
    [...'abcdefghijklmnopqrstuvwxyz'].map((letter, place) => [letter, place + 2]),
  ) as Record<string, number>,

  /** A colour that always belongs to the name. Names that begin with no plain letter have none. For plug-ins. */
  nameToClass(name: unknown): string | undefined {
    const first = String(name || '')
      .charAt(0)
      .toLowerCase();
    return Object.keys(classes.colors)[classes.charMapper[first]];
  },
};
