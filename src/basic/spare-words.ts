/** Words that screens ask for and the dictionaries don't hold, by key and language. `label` reads them last. */
export const spareWords: Record<string, Record<string, string>> = {
  get_current_pos: {
    en: 'Find my location',
    de: 'Meinen Standort ermitteln',
    es: 'Buscar mi ubicación',
    fr: 'Trouver ma position',
    it: 'Trova la mia posizione',
  },
  no_geolocation: {
    en: 'This device cannot find its location.',
    de: 'Dieses Gerät kann seinen Standort nicht ermitteln.',
    es: 'Este dispositivo no puede determinar su ubicación.',
    fr: 'Cet appareil ne peut pas déterminer sa position.',
    it: 'Questo dispositivo non può determinare la sua posizione.',
  },
  PERMISSION_DENIED: {
    en: 'Please allow the app to access your location.',
    de: 'Bitte erlaube der App den Zugriff auf deinen Standort.',
    es: 'Por favor, permita que la aplicación acceda a su ubicación.',
    fr: "Veuillez autoriser l'application à accéder à votre position.",
    it: "Consenti all'app di accedere alla tua posizione.",
  },
  POSITION_UNAVAILABLE: {
    en: 'Your location could not be found. Please try again.',
    de: 'Dein Standort konnte nicht ermittelt werden. Bitte versuche es noch einmal.',
    es: 'No se ha podido determinar su ubicación. Por favor, inténtelo de nuevo.',
    fr: "Votre position n'a pas pu être déterminée. Veuillez réessayer.",
    it: 'Non è stato possibile determinare la tua posizione. Riprova.',
  },
};
