/** Words that screens ask for and the dictionaries don't hold, by key and language. `label` reads them last. */
export const spareWords: Record<string, Record<string, string>> = {
  file_too_big: {
    en: 'The file is too large',
    de: 'Die Datei ist zu gross',
    es: 'El archivo es demasiado grande',
    fr: 'Le fichier est trop volumineux',
    it: 'Il file è troppo grande',
  },
  file_type_na: {
    en: 'This type of file is not allowed:',
    de: 'Dieser Dateityp ist nicht erlaubt:',
    es: 'Este tipo de archivo no está permitido:',
    fr: "Ce type de fichier n'est pas autorisé :",
    it: 'Questo tipo di file non è consentito:',
  },
  'max-width': {
    en: 'The picture is too wide:',
    de: 'Das Bild ist zu breit:',
    es: 'La imagen es demasiado ancha:',
    fr: "L'image est trop large :",
    it: "L'immagine è troppo larga:",
  },
  'max-height': {
    en: 'The picture is too high:',
    de: 'Das Bild ist zu hoch:',
    es: 'La imagen es demasiado alta:',
    fr: "L'image est trop haute :",
    it: "L'immagine è troppo alta:",
  },
  'min-width': {
    en: 'The picture is too narrow, it needs at least',
    de: 'Das Bild ist zu schmal, es braucht mindestens',
    es: 'La imagen es demasiado estrecha, necesita al menos',
    fr: "L'image est trop étroite, il faut au moins",
    it: "L'immagine è troppo stretta, servono almeno",
  },
  'min-height': {
    en: 'The picture is too low, it needs at least',
    de: 'Das Bild ist zu niedrig, es braucht mindestens',
    es: 'La imagen es demasiado baja, necesita al menos',
    fr: "L'image est trop basse, il faut au moins",
    it: "L'immagine è troppo bassa, servono almeno",
  },
  no_transparency: {
    en: 'The picture must not be transparent:',
    de: 'Das Bild darf nicht durchsichtig sein:',
    es: 'La imagen no puede ser transparente:',
    fr: "L'image ne doit pas être transparente :",
    it: "L'immagine non può essere trasparente:",
  },
};
